import { getServer } from '@/core/site/site-store';
import { openSocket } from '@/core/socket/open-socket';

/** What was emitted last still leaves. */
const CLOSING_MS = 2000;

/** A recording's own connection to the site. A lost one is asked for again by its owner. */
export type RecordingLine = {
  readonly connected: boolean;
  /** For good. */
  readonly closed: boolean;
  /** Asks for a connection, unless there is one, one is under way or the line was closed. */
  connect: () => void;
  close: () => void;
  emit: (event: string, payload?: unknown) => void;
  /** Resolves with the site's answer, and rejects without one. */
  request: (event: string, payload: object, timeoutMs: number) => Promise<unknown>;
  onConnect: (listener: () => void) => () => void;
  onDisconnect: (listener: () => void) => () => void;
};

export function openRecordingLine(): RecordingLine {
  const socket = openSocket(getServer().apiUrl, {
    // It must not share the fate of the app's own connection, which ends behind other apps.
    forceNew: true,
    // The client would wait for its next try by a timer, and those may stand still while the phone lies dark.
    reconnection: false,
  });
  let isClosed = false;
  const on = (event: string, listener: () => void) => {
    socket.on(event, listener);
    return () => void socket.off(event, listener);
  };
  return {
    get connected() {
      return socket.connected;
    },
    get closed() {
      return isClosed;
    },
    connect() {
      if (!isClosed) socket.connect();
    },
    close() {
      if (isClosed) return;
      isClosed = true;
      setTimeout(() => socket.off().disconnect(), CLOSING_MS);
    },
    emit: (event, payload) => void (payload === undefined ? socket.emit(event) : socket.emit(event, payload)),
    request: (event, payload, timeoutMs) => socket.timeout(timeoutMs).emitWithAck(event, payload),
    onConnect: (listener) => on('connect', listener),
    onDisconnect: (listener) => on('disconnect', listener),
  };
}

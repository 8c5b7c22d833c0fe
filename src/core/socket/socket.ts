import type { Socket } from 'socket.io-client';
import { createStore } from 'zustand/vanilla';
import { type ClientEvent, ServerEvent } from '@/contracts/realtime';
import { CLIENT_EVENT, SERVER_EVENT } from '@/contracts/socket';
import { createListeners } from '@/core/listeners';
import { getServer } from '@/core/site/site-store';
import { openRoomJoins } from './open-rooms';
import { openSocket, RECONNECT_MAX_MS } from './open-socket';

export type SocketStatus = 'connected' | 'connecting' | 'failed';

/** How long a connection may be missing before people are told. */
export const SOCKET_FAILED_AFTER_MS = 15_000;

let current: { socket: Socket; origin: string } | null = null;
let failureClock: ReturnType<typeof setTimeout> | undefined;
let retry: ReturnType<typeof setTimeout> | undefined;

/** What was fetched before this time may lack what events have told nobody. */
let hearsSince = Date.now();
export const getHearsSince = (): number => hearsSince;

const serverEvents = createListeners<ServerEvent>();
const connects = createListeners();
const refusals = createListeners();
const replacements = createListeners();

export const socketStatus = createStore<SocketStatus>(() => 'connecting');

/** Hears every valid event of the site, whichever socket brings it. */
export const onServerEvent = serverEvents.add;
/** Runs at every connect, when the rooms are joined again and the status reads "connected". */
export const onSocketConnect = connects.add;
/** Runs when the site itself turns a connection away, as it does without a valid sign-in. */
export const onSocketRefused = refusals.add;
export const onSocketReplaced = replacements.add;

/** The socket of the current site, made when first asked for; asking never connects it. */
export function getSocket(): Socket {
  const origin = getServer().apiUrl;
  if (current && current.origin !== origin) resetSocket();
  current ??= { origin, socket: prepare(openSocket(origin)) };
  return current.socket;
}

/** Drops the socket, for the next one to belong to the site that is current then. */
export function resetSocket(): void {
  const old = current?.socket;
  current = null;
  // Its listeners go first, so that its end does not count as a lost connection.
  old?.off().disconnect();
  stopWaiting('connecting');
  replacements.call();
}

export function connectSocket(): void {
  const socket = getSocket();
  if (socket.connected) return;
  startFailureClock();
  if (!socket.active) socket.connect();
}

/** Ends the connection on purpose: nobody is told that it is missing. */
export function disconnectSocket(): void {
  current?.socket.disconnect();
  stopWaiting('connecting');
}

/** Sends while connected only: what piled up would arrive when it no longer holds. */
export function emitClientEvent(event: ClientEvent): void {
  const socket = getSocket();
  if (socket.connected) socket.emit(CLIENT_EVENT, event);
}

function prepare(socket: Socket): Socket {
  socket.on('connect', () => {
    hearsSince = Date.now();
    for (const join of openRoomJoins()) socket.emit(CLIENT_EVENT, join);
    stopWaiting('connected');
    connects.call();
  });
  socket.on('disconnect', (reason) => {
    if (reason === 'io client disconnect') return;
    startFailureClock();
    retryUnlessActive(socket);
  });
  socket.on('connect_error', () => {
    // After a mere failure the socket goes on trying.
    if (!socket.active) refusals.call();
    retryUnlessActive(socket);
  });
  // Parsed here, once for everybody who listens.
  socket.on(SERVER_EVENT, (payload: unknown) => {
    const parsed = ServerEvent.safeParse(payload);
    if (parsed.success) serverEvents.call(parsed.data);
  });
  return socket;
}

/** The socket gives up by itself when the site ends or refuses a connection, as one that restarts does. */
function retryUnlessActive(socket: Socket) {
  if (socket.active) return;
  clearTimeout(retry);
  retry = setTimeout(connectSocket, RECONNECT_MAX_MS);
}

/** A clock that runs, or has run out, goes on: what counts is the first loss. */
function startFailureClock() {
  if (failureClock || socketStatus.getState() === 'failed') return;
  hearsSince = Date.now();
  socketStatus.setState('connecting');
  failureClock = setTimeout(() => {
    failureClock = undefined;
    socketStatus.setState('failed');
  }, SOCKET_FAILED_AFTER_MS);
}

function stopWaiting(status: SocketStatus) {
  clearTimeout(failureClock);
  clearTimeout(retry);
  failureClock = undefined;
  socketStatus.setState(status);
}

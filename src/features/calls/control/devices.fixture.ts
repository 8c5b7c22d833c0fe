import { createStore } from 'zustand/vanilla';
import type { ServerEvent } from '@/contracts/realtime';
import { IDLE_PHONE_CALL, type PhoneCallState } from '@/core/busy/phone-call';
import { ApiError, apiOver, type Method } from '@/core/http/client';
import { createListeners } from '@/core/listeners';
import type { DisconnectCause, TransportEvent } from '@/core/media-room/transport';
import { Calls } from '../../../../local-site/calls/calls';
import type { Person } from '../../../../local-site/enterprise';
import { Problem } from '../../../../local-site/http';
import { InProcessSite } from '../../../../local-site/in-process';
import { callsApiOver } from '../calls-api';
import { CallSync } from './call-sync.data';
import { DeviceCalls } from './device-calls.data';

/** The local site's calls inside this process, with several people's devices. */
export class CallingSite extends InProcessSite {
  readonly devices: Device[] = [];
  readonly calls = this.of(Calls);

  constructor() {
    super((event, employeeIds) => {
      for (const device of this.devices) if (employeeIds?.includes(device.me.id)) device.hear(event);
    });
    // Whoever vanishes must be told of by the devices themselves.
    this.calls.awayMs = Number.POSITIVE_INFINITY;
  }
}

/** One person's phone. Its calls to the site and its events travel as a test wants them to. */
export class Device {
  isOnline = true;
  travel = async (answer: () => unknown): Promise<unknown> => answer();
  hear = (event: ServerEvent) => this.receive(event);
  readonly store = createStore<PhoneCallState>(() => IDLE_PHONE_CALL);
  readonly requests: string[] = [];
  private readonly call = async (method: Method, path: string, body?: unknown) => {
    this.requests.push(`${method} ${path.replace(/[0-9a-f-]{36}/, ':id')}`);
    try {
      if (!this.isOnline) throw new Error('offline');
      return await this.travel(() => this.site.ask(this.me, method, path, body));
    } catch (error) {
      if (error instanceof Problem) throw new ApiError(error.code, error.message, error.status, error.details);
      throw new ApiError('NETWORK', 'no answer', 0);
    }
  };
  readonly api = callsApiOver(apiOver(this.call));
  readonly phone = new DeviceCalls({
    api: this.api,
    store: this.store,
    newTransport: () => new Line(this),
    showScreen: () => {},
  });
  readonly sync = new CallSync(this.phone, this.api);

  constructor(
    readonly site: CallingSite,
    readonly me: Person,
  ) {
    site.devices.push(this);
    this.sync.setPhoneCallViewer(me.id);
  }

  receive(event: ServerEvent) {
    if (this.isOnline && event.type === 'call.updated') this.sync.handleCallUpdate(event.call);
  }

  ring({ me: { id: employeeId, name } }: Device) {
    return this.phone.startPhoneCall({ peer: { employeeId, name }, conversationId: null });
  }

  get phase() {
    return this.store.getState().phase;
  }

  get callId() {
    return this.store.getState().callId;
  }

  /** The line goes, and with it the room. */
  goOffline() {
    this.isOnline = false;
    for (const line of lines) if (line.device === this) line.drop('lost');
  }

  goOnline() {
    this.isOnline = true;
    void this.sync.syncCalls();
  }
}

const lines = new Set<Line>();

/** Stands in for the media server: knows who is in which room. */
class Line {
  readonly room = {};
  private readonly events = createListeners<TransportEvent>();
  readonly subscribe = this.events.add;
  private roomName = '';
  private attempt: object | null = null;

  constructor(readonly device: Device) {}

  get connected() {
    return lines.has(this);
  }

  async connect(_url: string, token: string) {
    const attempt = {};
    this.attempt = attempt;
    await this.device.travel(() => {
      if (!this.device.isOnline) throw new Error('offline');
    });
    if (this.attempt !== attempt) throw new Error('given up');
    this.roomName = JSON.parse(Buffer.from(token.split('.')[1]!, 'base64url').toString()).room;
    for (const line of lines)
      if (line.roomName === this.roomName && line.device.me === this.device.me) line.drop('replaced');
    lines.add(this);
    this.tellAll();
  }

  async disconnect() {
    this.attempt = null;
    if (!lines.delete(this)) return;
    this.tellAll();
    this.events.call({ type: 'disconnected', cause: null });
  }

  setMicrophoneEnabled = async () => this.connected;

  drop(cause: DisconnectCause) {
    lines.delete(this);
    this.tellAll();
    this.events.call({ type: 'disconnected', cause });
  }

  private tellAll() {
    const there = [...lines].filter(({ roomName }) => roomName === this.roomName);
    for (const one of there) {
      const identities = there.filter((other) => other !== one).map(({ device }) => device.me.id);
      one.events.call({ type: 'participants', identities });
    }
  }
}

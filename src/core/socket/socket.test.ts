import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { Server as SocketServer } from 'socket.io';
import type { ServerEvent } from '@/contracts/realtime';
import { usePhoneCallStore } from '@/core/busy/phone-call';
import type { Server } from '@/core/site/site-model';
import { setServer } from '@/core/site/site-store';
import { setToken } from '@/core/site/token';
import { connectInForeground } from './foreground';
import { holdConversation } from './rooms';
import {
  connectSocket,
  disconnectSocket,
  emitClientEvent,
  getSocket,
  onServerEvent,
  onSocketConnect,
  onSocketRefused,
  resetSocket,
  SOCKET_FAILED_AFTER_MS,
  socketStatus,
} from './socket';

let changeActivity = (_: 'active' | 'background') => {};
jest.mock('@/platform/app-state', () => ({
  onAppActivity: (listener: typeof changeActivity) => {
    changeActivity = listener;
    return () => {};
  },
}));

/** A site's realtime side that notes what it hears. */
async function startSite(id: string) {
  const http = createServer();
  const io = new SocketServer(http);
  const heard: unknown[] = [];
  const handshakes: unknown[] = [];
  const state = { refuses: false };
  io.of('/rt').use((socket, next) => {
    handshakes.push(socket.handshake.auth);
    next(state.refuses ? new Error('refused') : undefined);
  });
  io.of('/rt').on('connection', (socket) => socket.on('client', (event) => heard.push(event)));
  await new Promise<void>((done) => http.listen(0, done));
  const origin = `http://localhost:${(http.address() as AddressInfo).port}`;
  const server: Server = { id, kind: 'on_prem', region: 'hk', displayName: id, webUrl: origin, apiUrl: origin };
  return { io, heard, handshakes, state, server };
}

type Site = Awaited<ReturnType<typeof startSite>>;

/** The network takes real time; only the waits of the app are played. */
const realTimeout = setTimeout;
async function until(holds: () => boolean) {
  for (let round = 0; !holds(); round++) {
    if (round > 10_000) throw new Error(`Never came true: ${holds}`);
    await new Promise<void>((done) => void realTimeout(done, 1));
  }
}

const status = () => socketStatus.getState();
const isConnected = () => status() === 'connected';
const join = (conversationId: string) => ({ type: 'conversation.join', conversationId });
const leave = (conversationId: string) => ({ type: 'conversation.leave', conversationId });

let here: Site;
let there: Site;

beforeAll(async () => {
  here = await startSite('here');
  there = await startSite('there');
});
beforeEach(async () => {
  jest.useFakeTimers({ doNotFake: ['nextTick', 'setImmediate', 'queueMicrotask'] });
  for (const site of [here, there]) {
    site.heard.length = 0;
    site.handshakes.length = 0;
    site.state.refuses = false;
  }
  await setServer(here.server);
  await setToken('first');
});
afterEach(() => {
  resetSocket();
  jest.useRealTimers();
});
afterAll(async () => {
  await Promise.all([here.io.close(), there.io.close()]);
});

test('asks for the token at every attempt, and gives one site’s token to no other', async () => {
  connectSocket();
  await until(isConnected);
  expect(here.handshakes).toEqual([{ token: 'first', client: 'android', clientVersion: expect.any(String) }]);
  disconnectSocket();
  await setToken('second');
  connectSocket();
  await until(isConnected);
  expect(here.handshakes[1]).toMatchObject({ token: 'second' });

  // The old socket tries again just after the choice of another site, before it is dropped.
  const old = getSocket();
  old.disconnect();
  await setServer(there.server);
  await setToken('secret of there');
  old.connect();
  await until(() => here.handshakes.length === 3);
  expect(here.handshakes[2]).toMatchObject({ token: null });
});

test('joins a room once for all its screens, and again at every connect before anybody else hears of it', async () => {
  const leaveFirst = holdConversation('a');
  const leaveSecond = holdConversation('a');
  holdConversation('b')();
  const roomsAtConnect = jest.fn();
  const stop = onSocketConnect(() => {
    emitClientEvent({ type: 'meeting.join', meetingId: 'probe' });
    roomsAtConnect(status());
  });
  connectSocket();
  await until(() => here.heard.length === 2);
  expect(here.heard).toEqual([join('a'), { type: 'meeting.join', meetingId: 'probe' }]);
  expect(roomsAtConnect).toHaveBeenCalledWith('connected');

  // The connection is lost and comes back by itself.
  here.heard.length = 0;
  here.io.of('/rt').disconnectSockets(true);
  await until(() => !isConnected());
  await jest.advanceTimersByTimeAsync(10_000);
  await until(() => here.heard.length === 2);
  expect(here.heard[0]).toEqual(join('a'));

  stop();
  leaveFirst();
  leaveSecond();
  await until(() => here.heard.length === 3);
  expect(here.heard[2]).toEqual(leave('a'));
});

test('says that the connection is missing after a while, and only when it was not ended on purpose', async () => {
  connectSocket();
  await until(isConnected);
  const refused = jest.fn();
  const stop = onSocketRefused(refused);
  here.state.refuses = true;
  here.io.of('/rt').disconnectSockets(true);
  await until(() => status() === 'connecting');
  expect(refused).not.toHaveBeenCalled();
  await jest.advanceTimersByTimeAsync(SOCKET_FAILED_AFTER_MS - 1);
  expect(status()).toBe('connecting');
  await jest.advanceTimersByTimeAsync(1);
  expect(status()).toBe('failed');

  await until(() => refused.mock.calls.length === 1);
  stop();
  here.state.refuses = false;
  await jest.advanceTimersByTimeAsync(10_000);
  await until(isConnected);

  disconnectSocket();
  await jest.advanceTimersByTimeAsync(SOCKET_FAILED_AFTER_MS);
  expect(status()).toBe('connecting');
});

test('comes back when the site itself has ended the connection', async () => {
  connectSocket();
  await until(isConnected);
  here.io.of('/rt').disconnectSockets();
  await until(() => !isConnected());
  await jest.advanceTimersByTimeAsync(10_000);
  await until(isConnected);
});

test('parses each event once for everybody, and drops what is none', async () => {
  const first: ServerEvent[] = [];
  const second: ServerEvent[] = [];
  const stops = [onServerEvent((event) => first.push(event)), onServerEvent((event) => second.push(event))];
  connectSocket();
  await until(isConnected);
  here.io.of('/rt').emit('event', { type: 'presence.changed', employeeId: 'x' });
  here.io.of('/rt').emit('event', { type: 'presence.changed', employeeId: 'x', online: true });
  await until(() => second.length > 0);
  expect(first).toEqual([{ type: 'presence.changed', employeeId: 'x', online: true }]);
  expect(second[0]).toBe(first[0]);
  for (const stop of stops) stop();
});

test('is connected in the foreground, behind it only during a voice call, and follows a change of site', async () => {
  const stop = connectInForeground();
  const leaveRoom = holdConversation('a');
  await until(isConnected);
  usePhoneCallStore.setState({ phase: 'connected' });
  changeActivity('background');
  expect(getSocket().connected).toBe(true);
  usePhoneCallStore.setState({ phase: 'ended' });
  changeActivity('background');
  expect(getSocket().connected).toBe(false);
  changeActivity('active');
  await until(isConnected);

  await setServer(there.server);
  resetSocket();
  await until(() => there.heard.length === 1);
  expect(there.heard).toEqual([join('a')]);
  expect(here.io.of('/rt').sockets.size).toBe(0);
  leaveRoom();
  stop();
});

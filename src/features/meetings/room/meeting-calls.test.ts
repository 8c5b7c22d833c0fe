import type { MeetingDto } from '@/contracts/meetings';
import { meeting } from '@/contracts/meetings.fixture';
import { IDLE_MEETING_CALL, useMeetingCallStore } from '@/core/busy/meeting-call';
import { fakeSite, type Route } from '@/core/http/fake-site.fixture';
import { createListeners } from '@/core/listeners';
import type { TransportEvent } from '@/core/media-room/transport';
import { queryClient } from '@/core/query/query-client';
import { useToast } from '@/ui';
import { MeetingCalls } from './meeting-calls.data';

jest.mock('expo-router', () => ({ router: {} }));

const held = meeting({ isHost: true, status: 'in_progress', mode: 'online', provider: 'velmora' });
const options = { sharedAccount: false, output: 'speaker', microphone: true, muted: false } as const;
const participant = { identity: 'host', isHost: true, sharedAccount: false };
const access = { body: { url: 'ws://room', token: 'x', roomName: 'm_m1', participant, expiresAt: '' } };

function roomOf(routes: Record<string, Route> = {}) {
  const room = createListeners<TransportEvent>();
  fakeSite({ 'POST /meetings/m1/room/token': access, ...routes });
  const told: string[] = [];
  const stop = useToast.subscribe(({ message, tone }) => message && told.push(`${tone}: ${message}`));
  onEnd.push(stop);
  const done = async () => {};
  const transport = {
    subscribe: room.add,
    connect: done,
    disconnect: done,
    setMicrophoneEnabled: jest.fn(async () => true),
  };
  const calls = new MeetingCalls(() => ({ ...transport, connected: true, room: {} as never }));
  return { calls, transport, told, hear: room.call, close: () => room.call({ type: 'disconnected', cause: 'ended' }) };
}

const onEnd: (() => void)[] = [];
afterEach(() => {
  for (const stop of onEnd.splice(0)) stop();
  useMeetingCallStore.setState(IDLE_MEETING_CALL, true);
  queryClient.clear();
});

test('who leaves while the room is still asked for stays outside, without a word', async () => {
  const { calls, told } = roomOf({
    'POST /meetings/m1/room/token': () => {
      calls.leave();
      return access;
    },
  });
  await expect(calls.join(held, options)).resolves.toBeUndefined();
  expect(useMeetingCallStore.getState()).toEqual(IDLE_MEETING_CALL);
  expect(told).toEqual([]);
});

test('a line that goes before one could speak keeps nobody waiting at the door', async () => {
  const { calls, transport, hear } = roomOf();
  transport.setMicrophoneEnabled.mockImplementationOnce(() => {
    setTimeout(() => hear({ type: 'disconnected', cause: 'lost' }));
    return new Promise(() => {});
  });
  await calls.join(held, options);
  expect(useMeetingCallStore.getState().status).toBe('rejoining');
  calls.leave();
});

test('whom the site keeps out reads why, and may try again', async () => {
  const { calls } = roomOf({ 'POST /meetings/m1/room/token': { status: 403, body: { message: '你不在会议中' } } });
  await expect(calls.join(held, options)).rejects.toThrow('你不在会议中');
  await expect(calls.join(held, options)).rejects.toThrow('你不在会议中');
});

test.each<[string, Route]>([
  ['answers', { status: 200 }],
  ['is lost', 'offline'],
])(
  'a host who ends the meeting hears that once, also when its room closes first and the answer %s',
  async (_, answer) => {
    const { calls, told, close } = roomOf({
      'GET /meetings/m1': { body: held },
      'POST /meetings/m1/actions': () => {
        close();
        return answer as { status: number };
      },
    });
    queryClient.setQueryData(['meetings', 'm1'], held);
    await calls.join(held, options);
    await calls.end();
    expect(told).toEqual(['success: 会议已结束']);
    expect(useMeetingCallStore.getState()).toEqual(IDLE_MEETING_CALL);
  },
);

test('whoever is in the room of a meeting that is called off reads that, though its news comes later', async () => {
  const { calls, told, close } = roomOf({ 'GET /meetings/m1': { body: { ...held, status: 'cancelled' } } });
  queryClient.setQueryData(['meetings', 'm1'], held);
  await calls.join(held, options);
  close();
  await new Promise((done) => void setTimeout(done));
  expect(told).toEqual(['info: 会议已取消']);
});

test('a meeting ends though another device has changed it since it was shown', async () => {
  let now: MeetingDto = { ...held, revision: held.revision + 1 };
  const { calls } = roomOf({
    'GET /meetings/m1': () => ({ body: now }),
    'POST /meetings/m1/actions': ({ body }) => {
      const isStale = (body as { expectedRevision: number }).expectedRevision !== now.revision;
      if (isStale) return { status: 409, body: { code: 'REVISION_CONFLICT', message: '会议已更新' } };
      now = { ...now, status: 'completed' };
      return { status: 200 };
    },
  });
  await calls.join(held, options);
  queryClient.setQueryData(['meetings', 'm1'], held);
  await calls.end();
  expect(now.status).toBe('completed');
});

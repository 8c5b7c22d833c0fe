import { QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook } from '@testing-library/react-native';
import { useEffect } from 'react';
import type { MeetingDto } from '@/contracts/meetings';
import { meeting } from '@/contracts/meetings.fixture';
import type { ServerEvent } from '@/contracts/realtime';
import { queryClient } from '@/core/query/query-client';
import { getSocket } from '@/core/socket/socket';
import { meetingKeys } from '@/features/work/cache-keys';
import { useMeetingRealtime } from './meeting-live.data';

const mockUseEffect = useEffect;
let mockComeBack = () => {};
jest.mock('expo-router', () => ({
  useFocusEffect: (run: () => void) => {
    mockComeBack = run;
    mockUseEffect(run, [run]);
  },
}));

const sent: unknown[] = [];
const socket = getSocket();

beforeEach(() => {
  sent.length = 0;
  socket.connected = true;
  jest.spyOn(socket, 'emit').mockImplementation((_, event) => {
    sent.push([event.type, event.meetingId].join(' '));
    return socket;
  });
});
afterEach(() => queryClient.clear());

const follow = (first: string) =>
  renderHook(({ id }: { id: string }) => useMeetingRealtime(id), {
    initialProps: { id: first },
    wrapper: ({ children }) => <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>,
  });

const hear = (event: ServerEvent) =>
  act(() => {
    for (const listener of socket.listeners('event')) listener(event);
  });
const say = (seq: number, text: string, meetingId = 'a', final = false) =>
  hear({ type: 'meeting.transcript', meetingId, segment: { seq, text, speaker: null, final } });
const record = (status: 'recording' | 'stopped') =>
  hear({ type: 'meeting.recording', meetingId: 'a', status, seconds: 9 });

test('lines grow in their places, belong to one meeting, and give way to the stored ones', () => {
  const { result, rerender } = follow('a');
  const texts = () => result.current.live.map(({ text }) => text);
  say(5, '大');
  say(4, '先说');
  say(5, '大家好');
  say(6, '别处', 'b');
  record('recording');
  expect(texts()).toEqual(['先说', '大家好']);
  expect(result.current.recordingEvent).toMatchObject({ status: 'recording', seconds: 9 });

  rerender({ id: 'b' });
  expect(result.current).toEqual({ recordingEvent: null, live: [] });
  rerender({ id: 'a' });
  expect(texts()).toEqual([]);

  queryClient.setQueryData(meetingKeys.transcript('a'), []);
  say(7, '散会');
  record('stopped');
  expect(texts()).toEqual([]);
  expect(queryClient.getQueryState(meetingKeys.transcript('a'))?.isInvalidated).toBe(true);
});

test('what was said is still there for whoever comes back', () => {
  const { unmount } = follow('a');
  say(1, '大家好');
  unmount();
  expect(follow('a').result.current.live).toHaveLength(1);
  expect(follow('b').result.current.live).toEqual([]);
});

test('two screens of a meeting are in its room once, and one that comes back makes sure of it', () => {
  const page = follow('a');
  const call = follow('a');
  act(mockComeBack);
  call.unmount();
  page.unmount();
  expect(sent).toEqual(['meeting.join a', 'meeting.join a', 'meeting.leave a']);
});

test('news of the room changes what is known of the meeting, and only that', () => {
  follow('a');
  const opened: ServerEvent = { type: 'meeting.room', meetingId: 'a', live: true, participantCount: 2 };
  hear(opened);
  expect(queryClient.getQueryData(meetingKeys.meeting('a'))).toBeUndefined();
  queryClient.setQueryData(meetingKeys.meeting('a'), meeting({ id: 'a' }));
  hear(opened);
  expect(queryClient.getQueryData<MeetingDto>(meetingKeys.meeting('a'))).toEqual(
    meeting({ id: 'a', room: { live: true, participantCount: 2 } }),
  );
});

const room = { mode: 'online', provider: 'velmora' } as const;
test.each<[string, Partial<MeetingDto>, Partial<MeetingDto>]>([
  ['a recording that is deleted', { recordingStatus: 'recording' }, { recordingStatus: 'idle' }],
  ['a room that was only tried', room, { ...room, status: 'scheduled' }],
])('%s takes its words with it', async (_, during, after) => {
  const know = (given: Partial<MeetingDto>) =>
    act(async () => {
      queryClient.setQueryData(meetingKeys.meeting('a'), meeting({ id: 'a', status: 'in_progress', ...given }));
      await new Promise((done) => void setTimeout(done));
    });
  const { result } = follow('a');
  await know(during);
  say(1, '大家好');
  expect(result.current.live).toHaveLength(1);
  await know(after);
  expect(result.current.live).toEqual([]);
  say(1, '大家好，开始吧', 'a', true);
  expect(result.current.live).toEqual([]);
  say(1, '重新');
  say(1, '重新开始', 'a', true);
  expect(result.current.live).toMatchObject([{ text: '重新开始' }]);
});

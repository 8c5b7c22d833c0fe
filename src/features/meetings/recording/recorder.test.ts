/*
 * Runs `MeetingRecorder` against a fake line, a fake site and a microphone that gives no sound of
 * its own, and checks what reaches the line, the site, the store and the toast. Most tests begin
 * with `recordingPhone()`, which leaves meeting "a" recording, and then drop the line, start again
 * or sign out. Retries, ticks and patience run on fake timers, so a promise that waits for one
 * settles only while the test moves the clock. Store, toast, query cache and app socket are shared
 * by the tests, which is why each must end its recording and the hooks reset the rest.
 */
import type { MeetingDto } from '@/contracts/meetings';
import { meeting } from '@/contracts/meetings.fixture';
import { MEETING_REC_MAX_SECONDS, type ServerEvent } from '@/contracts/realtime';
import { IDLE_RECORDING, noteRecorded, useRecorderStore, withRecordingLeft } from '@/core/busy/meeting-recording';
import { fakeSite, routesOf } from '@/core/http/fake-site.fixture';
import { queryClient } from '@/core/query/query-client';
import { getSocket } from '@/core/socket/socket';
import { meetingQuery } from '@/features/work/meetings/meetings.data';
import { openMicrophone } from '@/platform/microphone';
import { useToast } from '@/ui';
import { MeetingRecorder } from './recorder.data';
import { FakeLine, HELD, OK } from './recording-line.fixture';

/**
 * The "mock" prefix is required: Jest lifts `jest.mock` above these lines and lets its factories
 * use only outer variables that are named so.
 */
const mockMicrophone = { start: jest.fn(async () => {}), close: jest.fn() };
const mockSleep = jest.fn();
jest.mock('@/platform/microphone', () => ({
  askMicrophonePermission: async () => ({ granted: true, canAskAgain: true }),
  openMicrophone: jest.fn(() => mockMicrophone),
}));
jest.mock('@/platform/keep-awake', () => ({ keepAwake: () => mockSleep }));

const onSite = (id: string) => meeting({ id, title: id, isHost: true, status: 'in_progress' });

/** A phone that records meeting "a"; further lines are those of later recordings. */
async function recordingPhone() {
  const lines: FakeLine[] = [];
  const recorder = new MeetingRecorder(() => {
    const line = new FakeLine();
    lines.push(line);
    // `nextLine` is read when a line is opened, so a test has to set it before the `start()` that
    // it is meant for.
    return Object.assign(line, nextLine);
  });
  // May stand below the closure that reads it, because the recorder opens its first line in
  // `start()`, not in its constructor.
  const nextLine: Partial<FakeLine> = {};
  await recorder.start(onSite('a'));
  return { recorder, lines, nextLine };
}

const store = () => useRecorderStore.getState();
/**
 * Calls the listeners directly and in turn, so what they do to the store can be checked on the
 * next line.
 */
const hear = (event: ServerEvent) => {
  for (const listener of getSocket().listeners('event')) listener(event);
};

beforeEach(() => {
  fakeSite();
  jest.useFakeTimers();
  mockSleep.mockClear();
});
afterEach(() => {
  jest.useRealTimers();
  // A `meetingId` left in the store would make the next `start()` of "a" return at once, and a
  // leftover `left` would make it count as this phone's own.
  useRecorderStore.setState({ ...IDLE_RECORDING, left: null, cut: null, recorded: [] });
  useToast.getState().hide();
  queryClient.clear();
});

test('another meeting takes over when its host says so, but never by itself', async () => {
  const { recorder, lines } = await recordingPhone();
  await recorder.start(onSite('b'), { auto: true });
  expect(store()).toMatchObject({ meetingId: 'a', phase: 'recording' });
  await recorder.start(onSite('b'));
  // Only emitted events are in `sent`. The request to start goes through `request`, which keeps no
  // record there.
  expect(lines[0]!.sent).toEqual(['mrec.pause']);
  expect(store()).toMatchObject({ meetingId: 'b', phase: 'recording' });
  // The old recording ends when `current` is already the new one, so `release()` is skipped and
  // `keepGoing()` keeps the wake lock that it finds.
  expect(mockSleep).not.toHaveBeenCalled();
  recorder.pause();
});

test('a takeover that fails leaves nothing on', async () => {
  const { recorder, nextLine } = await recordingPhone();
  // These words lack the phrase for a recording that goes on already, so the refusal counts as
  // final and not as a lost line to wait for.
  nextLine.answer = () => ({ ok: false, message: '请先开始会议再录音' });
  await recorder.start(onSite('b'));
  expect(store()).toMatchObject(IDLE_RECORDING);
  // The lock dates from meeting "a". The failed start of "b" has to let it go, since nothing
  // records any more.
  expect(mockSleep).toHaveBeenCalled();
  expect(useToast.getState().message).toBe('请先开始会议再录音');
});

test('a recording that is left here does not seem to go on elsewhere, until the site says otherwise', async () => {
  let recordingStatus: MeetingDto['recordingStatus'] = 'recording';
  fakeSite({ 'GET /meetings/a': () => ({ body: { ...onSite('a'), recordingStatus } }) });
  const { recorder, lines } = await recordingPhone();
  const seen = async () => {
    const meeting = await queryClient.fetchQuery({ ...meetingQuery('a'), staleTime: 0 });
    return withRecordingLeft(meeting, store().left).recordingStatus;
  };
  // Dropped before the pause, so the site can't hear of it and goes on saying "recording".
  lines[0]!.drop();
  recorder.pause();
  expect(await seen()).toBe('paused');
  recordingStatus = 'paused';
  expect(await seen()).toBe('paused');
  // The site has said "paused" in between and so has caught up. A "recording" after that is news
  // and is no longer covered by what this phone left.
  recordingStatus = 'recording';
  expect(await seen()).toBe('recording');
});

test('a recording that this phone has left is taken up again as soon as the site lets go of the lost line', async () => {
  const { recorder, lines, nextLine } = await recordingPhone();
  lines[0]!.drop();
  recorder.pause();
  let asked = 0;
  // Requests 1 to 4 are refused and the fifth is accepted. With a second between them that takes
  // about 4 s, within the 5 s below.
  nextLine.answer = () => (++asked < 5 ? HELD : OK);
  const started = recorder.start(onSite('a'));
  await jest.advanceTimersByTimeAsync(5000);
  await started;
  expect(store()).toMatchObject({ phase: 'recording', left: null });
  recorder.pause();
});

test('a recording that is taken up from an old record goes on at the time that the site knows', async () => {
  const read = () => new Promise<{ body: MeetingDto }>((done) => void setTimeout(() => done({ body: known }), 2000));
  const known = { ...onSite('a'), recordedSeconds: 600 };
  fakeSite({ 'GET /meetings/a': read });
  const { recorder } = await recordingPhone();
  // The site's answer comes after 2 s, and the next tick copies it to the store. No sound is fed,
  // so nothing is added to the 600.
  await jest.advanceTimersByTimeAsync(3000);
  expect(store().seconds).toBe(600);
  hear({ type: 'meeting.recording', meetingId: 'a', status: 'recording', seconds: MEETING_REC_MAX_SECONDS });
  // The event reaches the recording at once, but the store shows its seconds only from the next
  // tick.
  await jest.advanceTimersByTimeAsync(1000);
  expect(store().seconds).toBe(MEETING_REC_MAX_SECONDS);
  recorder.pause();
});

test('after a recording is thrown away the next one begins at zero, whatever an answer from before still says', async () => {
  let known = { ...onSite('a'), recordedSeconds: 40, recordingStatus: 'recording' as MeetingDto['recordingStatus'] };
  const read = () => {
    // Taken when the request is made, not when it is answered, so a read from before the cancel
    // still brings 40 seconds two seconds later.
    const body = known;
    return new Promise<{ body: MeetingDto }>((done) => void setTimeout(() => done({ body }), 2000));
  };
  fakeSite({ 'GET /meetings/a': read });
  const { recorder } = await recordingPhone();
  await jest.advanceTimersByTimeAsync(3000);
  expect(store().seconds).toBe(40);
  void queryClient.fetchQuery({ ...meetingQuery('a'), staleTime: 0 });
  known = { ...known, recordedSeconds: 0, recordingStatus: 'idle' };
  recorder.cancel();
  // What a screen with the old answer would pass on. `start()` takes its base from
  // `recordedSeconds`, so the 40 has to be overruled by what was left here.
  const shown = withRecordingLeft({ ...known, recordedSeconds: 40, recordingStatus: 'recording' }, store().left);
  void recorder.start(shown);
  while (store().phase !== 'recording') await jest.advanceTimersByTimeAsync(100);
  // Longer than the 2 s of the old read, so its 40 seconds have arrived by now and must not count.
  await jest.advanceTimersByTimeAsync(3000);
  expect(store()).toMatchObject({ phase: 'recording', seconds: 0 });
  recorder.pause();
});

test.each([
  ['passes in silence when another device was faster', 'recording', null],
  ['is told of otherwise', 'idle', '录音启动失败'],
] as const)('a refusal to record by itself %s', async (_, recordingStatus, told) => {
  fakeSite({ 'GET /meetings/b': { body: { ...onSite('b'), recordingStatus } } });
  const line = Object.assign(new FakeLine(), { answer: () => ({ ok: false, message: '录音启动失败' }) });
  await new MeetingRecorder(() => line).start(onSite('b'), { auto: true });
  expect(useToast.getState().message || null).toBe(told);
});

test('a recording that is ended elsewhere ends here, without a word', async () => {
  const { lines } = await recordingPhone();
  // An event about another meeting must not end this one.
  hear({ type: 'meeting.recording', meetingId: 'b', status: 'stopped', seconds: 1 });
  expect(store().phase).toBe('recording');
  hear({ type: 'meeting.recording', meetingId: 'a', status: 'stopped', seconds: 1 });
  expect(store()).toMatchObject(IDLE_RECORDING);
  expect(lines[0]!.sent).toEqual([]);
  expect(useToast.getState().message).toBeFalsy();
});

test('without a line the end is told another way, and people hear when that fails', async () => {
  const calls = fakeSite({ 'POST /meetings/a/recording/finish': { status: 409, body: { message: '录音启动失败' } } });
  const { recorder, lines } = await recordingPhone();
  lines[0]!.drop();
  // The clock stands still here, so `stop()` can't resolve by its patience: the site's refusal has
  // to end the telling.
  await recorder.stop();
  expect(routesOf(calls)).toContain('POST /meetings/a/recording/finish');
  expect(useToast.getState().message).toBe('录音启动失败');
});

test.each([
  ['comes by the line', 'stopped', 0],
  ['is lost with it, and once more', 'recording', 2],
] as const)('an end whose word %s is known to the site after all', async (_, recordingStatus, times) => {
  const finishes = () => routesOf(calls).filter((route) => route === 'POST /meetings/a/recording/finish').length;
  const calls = fakeSite({
    'GET /meetings/a': { body: { ...onSite('a'), recordingStatus } },
    'POST /meetings/a/recording/finish': () => (finishes() > 1 ? { status: 204 } : 'offline'),
  });
  const { recorder } = await recordingPhone();
  void recorder.stop();
  await jest.advanceTimersByTimeAsync(60_000);
  expect(finishes()).toBe(times);
  expect(useToast.getState().message).toBeFalsy();
});

test('after a sign-out nothing more is told in the name of whoever comes next', async () => {
  const calls = fakeSite({ 'POST /meetings/a/recording/finish': 'offline' });
  const { recorder, lines } = await recordingPhone();
  lines[0]!.drop();
  void recorder.stop();
  await jest.advanceTimersByTimeAsync(4000);
  const told = calls.length;
  expect(routesOf(calls)).toContain('POST /meetings/a/recording/finish');
  recorder.leave();
  // Well within the two minutes for which an end is told, so without `forget()` the finish would
  // be tried again in this time.
  await jest.advanceTimersByTimeAsync(60_000);
  expect(routesOf(calls.slice(told)).filter((route) => route.startsWith('POST'))).toEqual([]);
});

test.each(['still going on', 'paused'])(
  'a sign-out without a line tells what is lost of a recording that is %s',
  async (state) => {
    const { recorder, lines } = await recordingPhone();
    // The mock may still hold calls of earlier tests, so the last one is taken. Its second
    // argument is the recorder's sound listener.
    const [[, hearSound]] = jest.mocked(openMicrophone).mock.calls.slice(-1) as [Parameters<typeof openMicrophone>];
    lines[0]!.drop();
    // 80,000 samples at 16,000 a second on one channel make the 5 seconds expected below.
    hearSound({ data: new Int16Array(5 * 16_000).buffer, sampleRate: 16_000, channels: 1 });
    if (state === 'paused') recorder.pause();
    // Once paused, the recording is in `ended` and no longer in `current`. `loss` looks at both
    // and takes the larger.
    expect(recorder.loss).toContain('00:05');
    recorder.leave();
    expect(useToast.getState().message).toBe('最后 00:05 的录音未能上传');
  },
);

test('a recording that ends with the sign-in says so where people sign in again', async () => {
  const { recorder } = await recordingPhone();
  // The title is read before the recording is abandoned, as its end resets the store.
  recorder.leave();
  expect(useToast.getState().message).toBe('「a」的录音已暂停');
});

test('a recording that has paused by itself is shown until the site says that it goes on or is over', async () => {
  const { recorder } = await recordingPhone();
  await jest.advanceTimersByTimeAsync(6000);
  expect(store()).toMatchObject({ phase: 'idle', cut: { meetingId: 'a', title: 'a' } });
  const tell = (recordingStatus: MeetingDto['recordingStatus']) => noteRecorded({ ...onSite('a'), recordingStatus });
  // The site hasn't heard of the pause yet.
  for (const status of ['recording', 'paused'] as const) tell(status);
  expect(store().cut).not.toBeNull();
  tell('recording');
  expect(store().cut).toBeNull();
  recorder.leave();
});

test('a recording that the site holds for longer than a lost line goes on elsewhere', async () => {
  const { recorder } = await recordingPhone();
  await jest.advanceTimersByTimeAsync(6000);
  const held = { ...onSite('a'), recordingStatus: 'recording' } as const;
  // Looks at 0, 60 and 120 s after the pause. The site never says "paused" here, so time alone has
  // to show that another device holds the recording.
  const shown = [0, 60, 60].map((seconds) => {
    jest.advanceTimersByTime(seconds * 1000);
    noteRecorded(held);
    return [withRecordingLeft(held, store().left).recordingStatus, store().cut !== null];
  });
  expect(shown).toEqual([
    ['paused', true],
    ['paused', true],
    ['recording', false],
  ]);
  recorder.leave();
});

test('a sign-out pauses the recording, also one that the site is only about to begin', async () => {
  const { recorder, lines, nextLine } = await recordingPhone();
  recorder.abandon();
  expect(lines[0]!.sent).toEqual(['mrec.pause']);
  // Leaves the recording while the site is still answering. The site then accepts it all the same,
  // so it must get a pause, or it would take the meeting as being recorded.
  nextLine.answer = () => {
    recorder.abandon();
    return { ok: true };
  };
  await recorder.start(onSite('a'));
  expect(lines[1]!.sent).toEqual(['mrec.pause']);
  expect(store()).toMatchObject(IDLE_RECORDING);
});

import { MeetingRecording, type MeetingRecordingOptions, type RecordingEnd } from './meeting-recording';
import { FakeLine, HELD, OK } from './recording-line.fixture';
import { endMessage } from './recording-texts';

async function begun(options: Partial<MeetingRecordingOptions> = {}) {
  const line = new FakeLine();
  const ends: RecordingEnd[] = [];
  const onEnded = (end: RecordingEnd) => ends.push(end);
  const recording = new MeetingRecording({ meetingId: 'm1', baseSeconds: 0, line, onEnded, ...options });
  await recording.begin();
  let fed = 0;
  /** A tenth of a second; its first sample tells which. */
  const feed = (length = 1600) => recording.feed(new Int16Array(length).fill(++fed));
  const pass = async (seconds: number, hears = true) => {
    for (let i = 0; i < seconds * 10; i++) {
      await jest.advanceTimersByTimeAsync(100);
      if (hears) feed();
      if (i % 10 === 9) recording.tick();
    }
  };
  return { recording, line, ends, feed, pass, fed: () => fed };
}

beforeEach(() => void jest.useFakeTimers());
afterEach(() => void jest.useRealTimers());

test('what waited during an outage follows: two seconds at once, then twice what comes in', async () => {
  const { recording, line, pass, feed } = await begun();
  line.drop();
  await pass(10);
  expect(recording.phase).toBe('reconnecting');
  line.sent.length = 0;
  await line.comeBack();
  expect(recording.phase).toBe('recording');
  expect(line.sent).toEqual(Array(20).fill('3200'));
  line.sent.length = 0;
  feed();
  expect(line.sent).toEqual(['3200', '3200']);
  await pass(8);
  expect(line.stored).toEqual(Array.from({ length: 181 }, (_, i) => i + 1));
});

test('a connection that the site ends again and again is asked for every three seconds, for 150 in all', async () => {
  const { line, pass, ends } = await begun();
  line.drop();
  expect(line.asked).toBe(1);
  await pass(7);
  expect(line.asked).toBe(3);
  line.answer = () => HELD;
  await line.comeBack();
  line.drop();
  expect(line.asked).toBe(4);
  await pass(142);
  expect(ends).toEqual([]);
  await pass(1);
  expect(ends).toEqual([{ kind: 'lost', unsentSeconds: 120 }]);
  await pass(320);
  expect(line.closed).toBe(true);
});

test('who was without a line when the recording was ended elsewhere learns what is missing from it', async () => {
  const { recording, line, pass, ends } = await begun();
  line.drop();
  await pass(5);
  recording.endExternally();
  expect(ends.map(endMessage)).toEqual([['最后 00:05 的录音未能上传', 'error']]);
});

test('while the phone lies dark the sound alone keeps the time', async () => {
  const { recording, line, feed } = await begun();
  line.drop();
  line.connect = () => void line.comeBack();
  line.answer = () => new Promise(() => {});
  const hear = async (seconds: number) => {
    for (let i = 0; i < seconds * 10; i++) {
      jest.setSystemTime(Date.now() + 100);
      feed();
      await Promise.resolve();
    }
  };
  await hear(5);
  line.answer = () => OK;
  await hear(10);
  expect(recording.phase).toBe('recording');
});

test('a recording ends when it is full, to the sample', async () => {
  const { recording, line, ends, feed } = await begun({ baseSeconds: 14_399 });
  feed(32_000);
  expect(line.sent).toEqual(['32000', 'mrec.stop']);
  expect(recording.seconds).toBe(14_400);
  expect(ends).toMatchObject([{ kind: 'stopped', isFull: true }]);
});

test('a phone that hears nothing for more than four seconds pauses, but not one that slept', async () => {
  const { recording, line, ends, feed, pass } = await begun();
  jest.setSystemTime(Date.now() + 60_000);
  recording.tick();
  feed();
  await pass(4, false);
  expect(ends).toEqual([]);
  await pass(1, false);
  expect(ends).toEqual([{ kind: 'interrupted' }]);
  expect(line.sent.at(-1)).toBe('mrec.pause');
});

test.each([
  ['pause', 'paused', 'mrec.pause'],
  ['stop', 'stopped', 'mrec.stop'],
] as const)('after a %s without a line all sound follows as soon as there is one', async (act, kind, word) => {
  const { recording, line, ends, pass, fed } = await begun();
  line.drop();
  await pass(30);
  recording[act]();
  expect(ends).toMatchObject([{ kind, unsentSeconds: 30 }]);
  line.answer = () => HELD;
  await line.comeBack();
  expect(line.stored).toEqual([]);
  line.answer = () => OK;
  await pass(4);
  expect(line.stored).toEqual(Array.from({ length: 300 }, (_, i) => i + 1));
  expect(line.sent.at(-1)).toBe(word);
  expect(line.closed).toBe(true);
  expect(fed()).toBeGreaterThan(300);
});

test('what is given up after an end without a line begins nothing anew', async () => {
  const { recording, line, pass } = await begun();
  line.drop();
  await pass(2);
  recording.pause();
  recording.forget();
  await line.comeBack();
  await pass(10);
  expect(line.sent).toEqual([]);
});

test.each([
  [{ ok: false, message: '当前连接已在录音中' }, 'recording', undefined],
  [HELD, 'reconnecting', undefined],
  ['none', 'reconnecting', undefined],
  [{ ok: false, message: '本场会议的录音已结束' }, 'ended', '本场会议的录音已结束'],
  [undefined, 'ended', ''],
])('a site that answers %j when the line is back', async (answer, phase, message) => {
  const { recording, line, ends } = await begun();
  line.drop();
  line.answer = () => answer;
  await line.comeBack();
  expect(recording.phase).toBe(phase);
  expect(ends[0]?.message).toBe(message);
});

test('a start that fails says why and closes its line', async () => {
  const start = (change: Partial<FakeLine>) => {
    const line = Object.assign(new FakeLine(), change);
    const begin = new MeetingRecording({ meetingId: 'm1', baseSeconds: 0, line }).begin();
    return expect(begin).rejects;
  };
  await start({ answer: () => HELD }).toMatchObject({ reason: 'refused', serverMessage: HELD.message });
  await start({ answer: () => 'none' }).toMatchObject({ reason: 'timeout' });
  const offline = start({ connected: false }).toMatchObject({ reason: 'offline' });
  await jest.advanceTimersByTimeAsync(8000);
  await offline;
});

const STORMS = Number(process.env.STORMS ?? 5);

test('in a storm the site gets everything once and in order, but for what no line could carry', async () => {
  for (let storm = 1; storm <= STORMS; storm++) {
    let seed = storm;
    const random = () => {
      seed = (seed * 48_271) % 2_147_483_647;
      return seed / 2_147_483_647;
    };
    const { recording, line, pass, fed } = await begun();
    const startedAt = Date.now();
    for (let i = 0; i < 8; i++) {
      // A refused or unanswered resume is repeated by then.
      await pass(5 + Math.floor(random() * 20));
      line.isDead = random() < 0.5;
      await pass(Math.floor(random() * 45));
      line.drop();
      line.answer = () => (random() < 0.5 ? OK : random() < 0.5 ? HELD : 'none');
      await pass(Math.floor(random() * 130));
      await line.comeBack();
      line.answer = () => OK;
    }
    await pass(5);
    recording.stop();
    const { stored, carriedAt } = line;
    expect(stored).toEqual([...new Set(stored)].sort((a, b) => a - b));
    expect(stored.at(-1)).toBe(fed());
    // What no line got had waited for two minutes before the next one was free.
    let freeAt = Date.now();
    for (let sample = fed(); sample > 0; sample--) {
      const carried = carriedAt.get(sample);
      if (carried) freeAt = carried;
      else expect(freeAt - (startedAt + sample * 100)).toBeGreaterThanOrEqual(119_900);
    }
  }
});

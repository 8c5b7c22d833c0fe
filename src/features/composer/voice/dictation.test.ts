import type { Socket } from 'socket.io-client';
import { Dictation, DONE_TIMEOUT_MS, LOOK_MS, START_ACK_TIMEOUT_MS } from './dictation';
import type { Unwritten } from './unwritten-sound';

/** A site that answers "voice.start" when the test says so, and remembers what it is sent. */
function fakeSocket() {
  const handlers = new Map<string, (payload?: unknown) => void>();
  const sent: unknown[] = [];
  let acknowledge: (answer: unknown) => void = () => {};
  const socket = {
    connected: true,
    on: (event: string, handler: () => void) => handlers.set(event, handler),
    off: (event: string) => handlers.delete(event),
    emit: (event: string, frame?: ArrayBuffer) => sent.push(frame ? new Int16Array(frame)[0] : event),
    timeout: (ms: number) => ({
      emitWithAck: () =>
        new Promise((resolve, reject) => {
          acknowledge = resolve;
          setTimeout(() => reject(new Error('no answer in time')), ms);
        }),
    }),
  };
  return {
    socket: socket as unknown as Socket,
    sent,
    handlers,
    acknowledge: (answer: unknown) => {
      acknowledge(answer);
      return jest.advanceTimersByTimeAsync(0);
    },
    send: (event: string, payload?: unknown) => handlers.get(event)?.(payload),
  };
}

type Upload = Required<Pick<RequestInit, 'body' | 'signal'>>;

/** A site that takes recordings in its own way, and answers everything else at once. */
function takeUploads(take: (upload: Upload) => Promise<Response>) {
  globalThis.fetch = async (_, init) => (init?.body ? take(init as Upload) : new Response('{}'));
}

const writtenDown = () => new Response('data: {"done":true,"text":"录下的话"}');

/** What reached the site of recordings: what the samples of each frame began with. */
const uploads: number[][] = [];
function takeRecordings() {
  uploads.length = 0;
  takeUploads(async ({ body }) => {
    const samples = new Int16Array((body as Uint8Array<ArrayBuffer>).buffer, 44);
    uploads.push([...samples.filter((_sample, i) => i % 1600 === 0)]);
    return writtenDown();
  });
}

const untilGivenUp = ({ signal }: Pick<Upload, 'signal'>) =>
  new Promise<Response>((_, fail) => signal!.addEventListener('abort', () => fail(new Error('given up'))));

function start(socket: Socket | null, unwritten?: unknown) {
  const calls: unknown[][] = [];
  const note =
    (name: string) =>
    (...values: unknown[]) =>
      calls.push([name, ...values]);
  const stopAudio = jest.fn();
  const dictation = new Dictation(
    socket,
    {
      onMode: note('mode'),
      onText: note('text'),
      onLevel: () => {},
      onElapsed: () => {},
      onFinishing: note('finishing'),
      onDone: note('done'),
      onError: note('error'),
    },
    stopAudio,
  );
  if (unwritten) dictation.resume(unwritten as Unwritten);
  else void dictation.begin();
  /** 100 ms of sound that the test can tell from others by its value. */
  const speak = (...values: number[]) => {
    for (const value of values) {
      dictation.onAudio({ data: new Int16Array(1600).fill(value).buffer, sampleRate: 16_000, channels: 1 });
    }
  };
  return { dictation, calls, speak, stopAudio };
}

beforeEach(() => {
  jest.useFakeTimers();
  takeRecordings();
});
afterEach(() => jest.useRealTimers());

const settle = () => jest.advanceTimersByTimeAsync(10);

test('what was said before the site was ready is sent first', async () => {
  const site = fakeSocket();
  const { dictation, speak, calls } = start(site.socket);
  speak(1001, 1002);
  expect(site.sent).toEqual([]);
  await site.acknowledge({ ok: true });
  speak(1003);
  dictation.stop();
  expect(site.sent).toEqual([1001, 1002, 1003, 'voice.stop']);
  site.send('voice.text', { text: '你好，', sentenceEnd: true });
  site.send('voice.text', { text: '世' });
  site.send('voice.text', { text: '世界' });
  site.send('voice.done', { text: '' });
  expect(calls).toEqual([
    ['mode', 'live'],
    ['finishing'],
    ['text', '你好，'],
    ['text', '你好，世'],
    ['text', '你好，世界'],
    ['done', '你好，世界'],
  ]);
  expect(site.handlers.size).toBe(0);
});

test.each([
  ['a refusal', { ok: false }],
  ['an answer that only looks like a yes', { ok: 'true' }],
  ['no answer in time', null],
])('after %s everything said is recorded and sent at the end', async (_, answer) => {
  const site = fakeSocket();
  const { dictation, speak, calls } = start(site.socket);
  speak(1001, 1002);
  await jest.advanceTimersByTimeAsync(START_ACK_TIMEOUT_MS / 2);
  speak(1003);
  if (answer) await site.acknowledge(answer);
  else await jest.advanceTimersByTimeAsync(START_ACK_TIMEOUT_MS / 2);
  speak(1004, 1005);
  dictation.stop();
  await settle();
  expect(uploads).toEqual([[1001, 1002, 1003, 1004, 1005]]);
  expect(site.sent).toEqual([]);
  expect(calls).toEqual([['mode', 'record'], ['finishing'], ['text', '录下的话'], ['done', '录下的话']]);
});

test('a stop before the site is ready takes effect once it is', async () => {
  const site = fakeSocket();
  const { dictation, speak, calls, stopAudio } = start(site.socket);
  speak(1001);
  dictation.stop();
  expect(stopAudio).toHaveBeenCalled();
  expect(calls).toEqual([['finishing']]);
  speak(1002);
  await site.acknowledge({ ok: true });
  expect(site.sent).toEqual([1001, 'voice.stop']);
});

test('after a cancel nothing is reported, and a site that is ready too late hears of it', async () => {
  const site = fakeSocket();
  const { dictation, speak, calls, stopAudio } = start(site.socket);
  speak(1001);
  dictation.cancel();
  await site.acknowledge({ ok: true });
  await jest.advanceTimersByTimeAsync(60_000);
  expect(site.sent).toEqual(['voice.cancel']);
  expect(calls).toEqual([]);
  expect(stopAudio).toHaveBeenCalled();
});

test.each([
  ['in the middle of a sentence', false, 'transport close'],
  ['after the stop', true, 'transport close'],
  ['by the app itself', false, 'io client disconnect'],
])(
  'when the connection ends %s, what the site has not written down is sent as a recording',
  async (_, isStopped, reason) => {
    const site = fakeSocket();
    const { dictation, speak, calls } = start(site.socket);
    await site.acknowledge({ ok: true });
    speak(...Array(30).fill(1001));
    site.send('voice.text', { text: '你好，', sentenceEnd: true });
    speak(1002, 1003);
    site.send('voice.text', { text: '录' });
    if (isStopped) dictation.stop();
    site.send('disconnect', reason);
    speak(1004);
    dictation.stop();
    await settle();
    const isHeard = !isStopped && reason === 'transport close';
    expect(uploads).toEqual([[...Array(10).fill(1001), 1002, 1003, ...(isHeard ? [1004] : [])]]);
    expect(calls.at(-1)).toEqual(['done', '你好，录下的话']);
  },
);

test('what was said without a line is written down at another try', async () => {
  const takeRecording = globalThis.fetch;
  globalThis.fetch = async () => {
    throw new TypeError('Network request failed');
  };
  const { dictation, speak, calls } = start(null);
  await settle();
  speak(...Array(310).fill(1001));
  dictation.stop();
  await settle();
  const [name, message, unwritten] = calls.at(-1)!;
  expect([name, message]).toEqual(['error', '网络连接失败，请检查网络后重试']);

  globalThis.fetch = takeRecording;
  const again = start(null, unwritten);
  await settle();
  expect(uploads.map(({ length }) => length)).toEqual([300, 10]);
  expect(again.calls.at(-1)).toEqual(['done', '录下的话录下的话']);
});

test('another try that fails, too, leaves everything as it was', async () => {
  globalThis.fetch = async () => {
    throw new TypeError('Network request failed');
  };
  const unwritten = { frames: Array(10).fill(new Int16Array(1600)), certain: '你好，', shown: '你好，世' };
  const { calls } = start(null, unwritten);
  await settle();
  expect(calls.at(-1)).toEqual(['error', expect.any(String), unwritten]);
});

test('a site that stays silent after the stop leaves the text so far', async () => {
  const site = fakeSocket();
  const { dictation, calls } = start(site.socket);
  await site.acknowledge({ ok: true });
  site.send('voice.text', { text: '你好' });
  dictation.stop();
  await jest.advanceTimersByTimeAsync(DONE_TIMEOUT_MS);
  expect(calls.at(-1)).toEqual(['done', '你好']);
});

test('a line that goes unnoticed after the stop takes nothing of what was said, also when that is noticed at last', async () => {
  const site = fakeSocket();
  const { dictation, speak, calls } = start(site.socket);
  await site.acknowledge({ ok: true });
  speak(...Array(10).fill(1001));
  dictation.stop();
  const inFiveSeconds = () => new Promise<Response>((answer) => setTimeout(() => answer(writtenDown()), 5000));
  takeUploads((upload) => Promise.race([untilGivenUp(upload), inFiveSeconds()]));
  await jest.advanceTimersByTimeAsync(DONE_TIMEOUT_MS);
  expect(dictation.unwritten?.frames).toHaveLength(10);
  site.send('disconnect', 'ping timeout');
  await jest.advanceTimersByTimeAsync(5000);
  expect(calls.at(-1)).toEqual(['done', '录下的话']);
});

test.each([
  ['goes on while the site answers everything else', () => takeUploads(untilGivenUp), null],
  [
    'ends when the site answers nothing else either, and the sound is kept',
    () => {
      globalThis.fetch = (_, init) => untilGivenUp(init as Upload);
    },
    10,
  ],
])('the wait for a text %s', async (_, fallSilent, kept) => {
  const { dictation, speak, calls } = start(null);
  await settle();
  speak(...Array(10).fill(1001));
  fallSilent();
  dictation.stop();
  await jest.advanceTimersByTimeAsync(LOOK_MS + 20_000);
  const [name, , unwritten] = calls.at(-1)!;
  expect([name, (unwritten as Unwritten | undefined)?.frames.length ?? null]).toEqual([
    kept ? 'error' : 'finishing',
    kept,
  ]);
});

test('less than half a second is not worth an upload', async () => {
  const { dictation, speak, calls } = start(null);
  await settle();
  speak(1001, 1002);
  dictation.stop();
  expect(calls.at(-1)).toEqual(['done', '']);
  expect(uploads).toEqual([]);
});

describe('it stops by itself', () => {
  /** Speaks or keeps silent for so many tenths of a second. */
  async function sound(speak: (value: number) => void, value: number, tenths: number) {
    for (let i = 0; i < tenths; i++) {
      speak(value);
      await jest.advanceTimersByTimeAsync(100);
    }
  }
  const hasStopped = (calls: unknown[][]) => calls.some(([name]) => name === 'finishing');

  test('in the pause after speech, however short the speech was', async () => {
    const { speak, calls } = start(null);
    await sound(speak, 3000, 5);
    await sound(speak, 5, 22);
    expect(hasStopped(calls)).toBe(false);
    await sound(speak, 5, 6);
    expect(hasStopped(calls)).toBe(true);
  });

  test('when nobody has spoken for ten seconds', async () => {
    const { speak, calls } = start(null);
    await sound(speak, 100, 98);
    expect(hasStopped(calls)).toBe(false);
    await sound(speak, 100, 6);
    expect(hasStopped(calls)).toBe(true);
  });

  test('when a recording is full', async () => {
    const { speak, calls } = start(null);
    for (let i = 0; i < 29; i++) {
      await sound(speak, 3000, 8);
      await sound(speak, 5, 2);
    }
    expect(hasStopped(calls)).toBe(false);
    await sound(speak, 3000, 14);
    expect(hasStopped(calls)).toBe(true);
    expect(uploads[0]!.length).toBeLessThanOrEqual(303);
  });
});

import { type ClipAction, clipReducer, INITIAL_CLIP } from './clip';
import { clipRatio, fitFrame, formatClipTime } from './clip-frame';

const after = (...actions: ClipAction[]) => actions.reduce(clipReducer, INITIAL_CLIP);
const play = { type: 'play' } as const;
const linked = { type: 'linked', source: { uri: 'https://storage/clip' } } as const;
const stop = { type: 'stop' } as const;
const error = (time: number, playing = true) => ({ type: 'error', time, playing }) as const;

test.each([
  ['begins at a press', [play], { phase: 'linking', resume: { time: 0, play: true } }],
  ['gets a player of its own with each link', [play, linked, error(3), linked], { phase: 'ready', attempt: 2 }],
  [
    'goes on by itself where it broke off',
    [play, linked, error(42.5)],
    { phase: 'linking', resume: { time: 42.5, play: true } },
  ],
  ['stays paused when it breaks off paused', [play, linked, error(4, false)], { resume: { time: 4, play: false } }],
  ['gives up at the second failure', [play, linked, error(4), linked, error(5)], { phase: 'failed', source: null }],
  [
    'is tried again from there',
    [play, linked, error(4), linked, error(5), play],
    { phase: 'linking', resume: { time: 5, play: true } },
  ],
  [
    'may break off again once it has played',
    [play, linked, error(4), linked, { type: 'loaded' }, error(9)],
    { phase: 'linking' },
  ],
  [
    'begins anew after a call',
    [play, linked, error(4), stop],
    { phase: 'idle', resume: { time: 0, play: false }, attempt: 1 },
  ],
  ['takes no link that comes after a call began', [play, stop, linked], { phase: 'idle', source: null }],
] satisfies [string, ClipAction[], object][])('a video %s', (_, actions, state) => {
  expect(after(...actions)).toMatchObject(state);
});

test.each([
  [1920, 1080, { width: 260, height: 146 }],
  [1080, 1920, { width: 169, height: 300 }],
  [100, 1000, { width: 75, height: 300 }],
  [0, 720, { width: 260, height: 146 }],
])('a video of %d by %d pixels fits into the chat', (width, height, frame) => {
  expect(fitFrame(clipRatio({ width, height }), { width: 260, height: 300 })).toEqual(frame);
});

test('times are whole seconds, with hours only where there are any', () => {
  expect([59.9, 61, 3600, 3725, -1, Number.NaN].map(formatClipTime)).toEqual([
    '0:59',
    '1:01',
    '1:00:00',
    '1:02:05',
    '0:00',
    '0:00',
  ]);
});

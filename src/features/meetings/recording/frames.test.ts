import { FrameQueue, splitFrames } from './frames';

const sizes = (frames: ArrayBuffer[]) => frames.map(({ byteLength }) => byteLength);
const frame = (bytes: number) => new ArrayBuffer(bytes);

test.each([
  [40_000, undefined, [32_000, 32_000, 16_000]],
  [40_000, 32_001, [32_000, 32_000, 16_000]],
  [3, 1, [2, 2, 2]],
  [0, undefined, []],
])('%d samples with a limit of %s bytes', (samples, limit, expected) => {
  expect(sizes(splitFrames(new Int16Array(samples), limit))).toEqual(expected);
});

test('a full queue drops its oldest frames, never the newest', () => {
  const queue = new FrameQueue(100);
  for (const bytes of [40, 42, 44]) queue.push(frame(bytes));
  expect(queue.bytes).toBe(86);
  queue.push(frame(150));
  expect(sizes(queue.takeAll())).toEqual([150]);
});

test('frames are taken whole, at least one at a time', () => {
  const queue = new FrameQueue(1000);
  for (const bytes of [30, 5, 30, 5, 1]) queue.push(frame(bytes));
  expect(sizes(queue.take(10))).toEqual([30]);
  expect(sizes(queue.take(35))).toEqual([5, 30]);
  expect(sizes(queue.takeAll())).toEqual([5, 1]);
  expect(queue.take(10)).toEqual([]);
});

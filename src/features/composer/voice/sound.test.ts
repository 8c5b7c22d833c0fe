import { levelOf, PcmChunker, toMono16k } from '@/core/microphone/pcm';
import { encodeWav } from './wav';

const ramp = (length: number, from = 0) => Int16Array.from({ length }, (_, i) => from + i);
const bytes = (...samples: number[]) => Int16Array.from(samples).buffer;

test.each([
  ['two channels are averaged, halves upwards', bytes(1, 2, -1, -2, 7), 16_000, 2, [2, -1]],
  ['a higher rate is thinned out', ramp(12).buffer, 48_000, 1, [0, 3, 6, 9]],
  ['samples between two others are interpolated', bytes(0, 100, 200, 300), 24_000, 1, [0, 150]],
  ['a lower rate repeats its last sample', bytes(0, 100), 8000, 1, [0, 50, 100, 100]],
  ['half a sample at the end is dropped', bytes(5, 6).slice(0, 3), 16_000, 1, [5]],
])('%s', (_, data, rate, channels, expected) => {
  expect([...toMono16k(data, rate, channels)]).toEqual(expected);
});

test('sound is cut into frames without losing or repeating a sample', () => {
  const chunker = new PcmChunker();
  const frames = [...chunker.push(ramp(1000)), ...chunker.push(ramp(4000, 1000))];
  expect(frames.map(({ length }) => length)).toEqual([1600, 1600, 1600]);
  const rest = chunker.flush()!;
  expect([...frames, rest].flatMap((frame) => [...frame])).toEqual([...ramp(5000)]);
  expect(chunker.flush()).toBeNull();
});

test('a recording becomes a WAV file that players know', () => {
  const file = Buffer.from(encodeWav([Int16Array.of(1, -2), Int16Array.of(258)]));
  expect(file.toString('hex')).toBe(
    [
      '52494646 2a000000 57415645', // RIFF, 42 bytes follow, WAVE
      '666d7420 10000000 0100 0100', // fmt, plain samples, one channel
      '803e0000 007d0000 0200 1000', // 16000 a second, 32000 bytes, 16 bits each
      '64617461 06000000 0100 feff 0201',
    ]
      .join('')
      .replaceAll(' ', ''),
  );
});

test.each([
  [0, 0],
  [0.001, 0],
  [0.01, 0.4],
  [1, 1],
])('loudness %d moves the meter to %d', (rms, level) => expect(levelOf(rms)).toBeCloseTo(level));

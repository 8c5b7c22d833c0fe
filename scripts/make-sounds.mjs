// Writes the two tones of calls, which the phone's own module plays: `node scripts/make-sounds.mjs` after a change here.
import { writeFileSync } from 'node:fs';

/** A mono WAV file of 16-bit samples; `at` gives the sound at a time, from -1 to 1. */
function wav(rate, seconds, at) {
  const length = rate * seconds * 2;
  const file = Buffer.alloc(44 + length);
  file.write('RIFF', 0);
  file.writeUInt32LE(36 + length, 4);
  file.write('WAVEfmt ', 8);
  file.writeUInt32LE(16, 16);
  file.writeUInt16LE(1, 20);
  file.writeUInt16LE(1, 22);
  file.writeUInt32LE(rate, 24);
  file.writeUInt32LE(rate * 2, 28);
  file.writeUInt16LE(2, 32);
  file.writeUInt16LE(16, 34);
  file.write('data', 36);
  file.writeUInt32LE(length, 40);
  for (let i = 0; i < rate * seconds; i++) file.writeInt16LE(Math.round(32_000 * at(i / rate)), 44 + 2 * i);
  return file;
}

const tone = (frequency, time) => Math.sin(2 * Math.PI * frequency * time);

/** What a caller is used to hear: a second of 450 Hz, then four of silence. Its edges are soft, or they would click. */
const ringback = (time) => 0.25 * tone(450, time) * Math.min(1, time / 0.02, Math.max(0, (1 - time) / 0.02));

/** Wooden bars, struck one after the other: when, and at which pitch. */
const MELODY = [
  [0, 659.3],
  [0.16, 784],
  [0.32, 1046.5],
  [0.64, 784],
  [0.8, 1046.5],
  [0.96, 1318.5],
];
const strike = (frequency, time) =>
  time < 0 ? 0 : Math.exp(-6 * time) * (tone(frequency, time) + 0.3 * Math.exp(-12 * time) * tone(4 * frequency, time));
const ringtone = (time) => 0.4 * MELODY.reduce((sum, [start, pitch]) => sum + strike(pitch, time - start), 0);

const folder = new URL('../modules/calls/android/src/main/res/raw/', import.meta.url);
const write = (name, sound) => writeFileSync(new URL(`${name}.wav`, folder), sound);
write('call_ringback', wav(8000, 5, ringback));
write('call_ringtone', wav(16_000, 3, ringtone));

import { TARGET_SAMPLE_RATE } from '@/core/microphone/pcm';

const HEADER_BYTES = 44;

/** Packs mono 16-bit samples as a WAV file. */
export function encodeWav(frames: Int16Array[], sampleRate = TARGET_SAMPLE_RATE): Uint8Array<ArrayBuffer> {
  const samples = frames.reduce((count, frame) => count + frame.length, 0);
  const file = new ArrayBuffer(HEADER_BYTES + samples * 2);
  writeHeader(new DataView(file), samples * 2, sampleRate);
  const body = new Int16Array(file, HEADER_BYTES);
  let at = 0;
  for (const frame of frames) {
    body.set(frame, at);
    at += frame.length;
  }
  return new Uint8Array(file);
}

function writeHeader(view: DataView, bytes: number, sampleRate: number) {
  const text = (at: number, value: string) => {
    for (let i = 0; i < value.length; i++) view.setUint8(at + i, value.charCodeAt(i));
  };
  text(0, 'RIFF');
  view.setUint32(4, 36 + bytes, true);
  text(8, 'WAVEfmt ');
  view.setUint32(16, 16, true); // length of the format's description
  view.setUint16(20, 1, true); // plain samples
  view.setUint16(22, 1, true); // channels
  view.setUint32(24, sampleRate, true);
  view.setUint32(28, sampleRate * 2, true); // bytes per second
  view.setUint16(32, 2, true); // bytes per sample
  view.setUint16(34, 16, true); // bits per sample
  text(36, 'data');
  view.setUint32(40, bytes, true);
}

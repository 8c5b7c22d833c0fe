/** All dictated sound is mono at this rate, in 16-bit samples. */
export const TARGET_SAMPLE_RATE = 16_000;
/** 100 ms. */
export const FRAME_SAMPLES = 1600;

/** Turns interleaved 16-bit samples into mono ones at 16 kHz; those that are so already are not copied. */
export function toMono16k(data: ArrayBuffer, sampleRate: number, channels: number): Int16Array<ArrayBuffer> {
  const samples = new Int16Array(data, 0, Math.floor(data.byteLength / 2));
  const mono = mixChannels(samples, Math.max(1, Math.floor(channels) || 1));
  const isOther = sampleRate > 0 && sampleRate !== TARGET_SAMPLE_RATE;
  return isOther ? resample(mono, sampleRate / TARGET_SAMPLE_RATE) : mono;
}

function mixChannels(samples: Int16Array<ArrayBuffer>, channels: number) {
  if (channels === 1) return samples;
  const mono = new Int16Array(Math.floor(samples.length / channels));
  for (let i = 0; i < mono.length; i++) {
    let sum = 0;
    for (let channel = 0; channel < channels; channel++) sum += samples[i * channels + channel]!;
    mono[i] = Math.round(sum / channels);
  }
  return mono;
}

function resample(samples: Int16Array, ratio: number) {
  const result = new Int16Array(Math.floor(samples.length / ratio));
  const last = samples.length - 1;
  for (let i = 0; i < result.length; i++) {
    const position = i * ratio;
    const before = Math.floor(position);
    const share = position - before;
    result[i] = Math.round(samples[before]! * (1 - share) + samples[Math.min(before + 1, last)]! * share);
  }
  return result;
}

/** The root mean square: how loud the samples are, from 0 to 1. */
export function rmsOf(samples: Int16Array): number {
  if (!samples.length) return 0;
  let sum = 0;
  for (const sample of samples) sum += sample * sample;
  return Math.sqrt(sum / samples.length) / 32768;
}

/** How far a meter stands out, from 0 at -60 dB to 1 at -10 dB. */
export function levelOf(rms: number): number {
  if (!(rms > 0)) return 0;
  return Math.min(1, Math.max(0, (20 * Math.log10(rms) + 60) / 50));
}

/** The bytes of one frame by themselves, to be sent as a message. */
export const frameBuffer = (frame: Int16Array<ArrayBuffer>): ArrayBuffer => frame.slice().buffer;

/** Cuts sound that comes in pieces of any length into frames of one length. */
export class PcmChunker {
  private buffer: Int16Array<ArrayBuffer>;
  private length = 0;

  constructor(private readonly frameSamples = FRAME_SAMPLES) {
    this.buffer = new Int16Array(frameSamples);
  }

  /** Gives the frames that these samples complete. */
  push(samples: Int16Array): Int16Array<ArrayBuffer>[] {
    const frames: Int16Array<ArrayBuffer>[] = [];
    let taken = 0;
    while (taken < samples.length) {
      const fitting = samples.subarray(taken, taken + this.frameSamples - this.length);
      this.buffer.set(fitting, this.length);
      this.length += fitting.length;
      taken += fitting.length;
      if (this.length === this.frameSamples) frames.push(this.startAnew());
    }
    return frames;
  }

  /** Gives what is left as a last, shorter frame. */
  flush(): Int16Array<ArrayBuffer> | null {
    const { length } = this;
    return length ? this.startAnew().slice(0, length) : null;
  }

  private startAnew() {
    const { buffer } = this;
    this.buffer = new Int16Array(this.frameSamples);
    this.length = 0;
    return buffer;
  }
}

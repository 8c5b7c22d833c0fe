import { TARGET_SAMPLE_RATE } from '@/core/microphone/pcm';

export const BYTES_PER_SECOND = 2 * TARGET_SAMPLE_RATE;

/** Cuts samples into messages of at most a second. Each is a copy by itself. */
export function splitFrames(samples: Int16Array<ArrayBuffer>, maxBytes = BYTES_PER_SECOND): ArrayBuffer[] {
  const length = Math.max(1, Math.floor(maxBytes / 2));
  const frames: ArrayBuffer[] = [];
  for (let at = 0; at < samples.length; at += length) frames.push(samples.slice(at, at + length).buffer);
  return frames;
}

/** Sound that waits to be sent. When there is too much of it, the oldest goes. */
export class FrameQueue {
  bytes = 0;
  private frames: ArrayBuffer[] = [];

  constructor(private readonly maxBytes: number) {}

  push(frame: ArrayBuffer): void {
    this.frames.push(frame);
    this.bytes += frame.byteLength;
    while (this.bytes > this.maxBytes && this.frames.length > 1) this.shift();
  }

  /** Gives whole frames up to a limit, but always one if there is any. */
  take(maxBytes: number): ArrayBuffer[] {
    const taken: ArrayBuffer[] = [];
    let rest = maxBytes;
    while (this.frames[0] && (!taken.length || this.frames[0].byteLength <= rest)) {
      const frame = this.shift();
      rest -= frame.byteLength;
      taken.push(frame);
    }
    return taken;
  }

  takeAll(): ArrayBuffer[] {
    return this.take(Number.POSITIVE_INFINITY);
  }

  private shift(): ArrayBuffer {
    const frame = this.frames.shift()!;
    this.bytes -= frame.byteLength;
    return frame;
  }
}

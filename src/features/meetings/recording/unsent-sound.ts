import { MREC_EVENT } from '@/contracts/realtime';
import { pause } from '@/core/write/insist';
import { BYTES_PER_SECOND, FrameQueue, splitFrames } from './frames';
import { ANSWER_MS, askForRecording, isAccepted, isHeldByLostLine, waitForConnection } from './recording-answers';
import type { RecordingLine } from './recording-line';

const MAX_SECONDS = 120;
const SLOW_LINE_BYTES_PER_MS = 64;
/** How long a line is sought for what was recorded without one. */
const LATE_MS = 300_000;
const RETRY_MS = 3000;

/** What a recording has heard and not sent yet. Of too much of it, the oldest goes. */
export class UnsentSound {
  private readonly frames = new FrameQueue(MAX_SECONDS * BYTES_PER_SECOND);

  constructor(
    private readonly line: RecordingLine,
    private readonly meetingId: string,
  ) {}

  get seconds(): number {
    return this.frames.bytes / BYTES_PER_SECOND;
  }

  add(samples: Int16Array<ArrayBuffer>): void {
    for (const frame of splitFrames(samples)) this.frames.push(frame);
  }

  drop(): void {
    this.frames.takeAll();
  }

  send(maxBytes: number): void {
    for (const frame of this.frames.take(maxBytes)) this.line.emit(MREC_EVENT.chunk, frame);
  }

  /** Sends all of it, and how the recording goes on. Gives the milliseconds in which that arrives. */
  finish(lastWord: string): number {
    const arrivesIn = ANSWER_MS + this.frames.bytes / SLOW_LINE_BYTES_PER_MS;
    this.send(Number.POSITIVE_INFINITY);
    this.line.emit(lastWord);
    return arrivesIn;
  }

  /** Does so as soon as there is a line again; gives 0 when it never could. */
  async finishLate(lastWord: string): Promise<number> {
    const { line, meetingId } = this;
    for (const giveUpAt = Date.now() + LATE_MS; Date.now() < giveUpAt; await pause(RETRY_MS)) {
      const answer = (await waitForConnection(line)) ? await askForRecording(line, meetingId) : 'none';
      if (line.closed) return 0;
      if (answer !== 'none' && !isHeldByLostLine(answer)) return isAccepted(answer) ? this.finish(lastWord) : 0;
    }
    return 0;
  }
}

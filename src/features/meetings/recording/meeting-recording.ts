import { MEETING_REC_MAX_SECONDS, MREC_EVENT } from '@/contracts/realtime';
import { BYTES_PER_SECOND, FrameQueue, splitFrames } from './frames';
import type { RecordingLine } from './recording-line';

const MAX_WAITING_SECONDS = 120;
const CONNECT_MS = 8000;
const ANSWER_MS = 6000;
const STALL_MS = 4000;
const RESUME_WINDOW_MS = 150_000;
const RETRY_MS = 3000;
const FIRST_RETRY_MS = 1000;
const TICK_MS = 1000;
/** Ticks that are further apart tell that the app slept between them. */
const ASLEEP_MS = 3000;
const AT_ONCE_BYTES = 2 * BYTES_PER_SECOND;
const SLOW_LINE_BYTES_PER_MS = 64;

/** The site's words for a recording that goes on already: by this very connection, or by a lost one or another device. */
const GOES_ON_HERE = '当前连接已在录音中';
const GOES_ON = '录音已在';

export type RecordingEnd = {
  /**
   * "interrupted": the phone gave no more sound. "lost": the way back to the site was not found. "refused": the site did
   * not want to go on. "external": it was ended elsewhere.
   */
  kind: 'paused' | 'stopped' | 'cancelled' | 'interrupted' | 'lost' | 'refused' | 'external';
  /** It was as long as a recording can be. */
  isFull?: boolean;
  /** The site's own words. */
  message?: string;
};

export class RecordingStartError extends Error {
  override name = 'RecordingStartError';

  constructor(
    readonly reason: 'microphone' | 'offline' | 'timeout' | 'refused',
    /** The site's own words. */
    readonly serverMessage = '',
  ) {
    super(reason);
  }
}

export type MeetingRecordingOptions = {
  meetingId: string;
  line: RecordingLine;
  /** How much of the meeting was recorded before. */
  baseSeconds: number;
  /**
   * See to it that the site knows of the end. The line may have carried the word, or lose it still: `arrivesIn` tells how
   * long to wait for it, and is 0 when there was no line. They never reject.
   */
  finish: (arrivesIn: number) => Promise<unknown>;
  discard: (arrivesIn: number) => Promise<unknown>;
  onPhase?: (phase: MeetingRecording['phase']) => void;
  /** Called once, but not after a `begin` that failed. */
  onEnded?: (end: RecordingEnd) => void;
};

type StartAnswer = { ok?: unknown; message?: unknown } | null | undefined;
const messageOf = (answer: StartAnswer): string => (typeof answer?.message === 'string' ? answer.message : '');
const isAccepted = (answer: StartAnswer): boolean => answer?.ok === true || messageOf(answer).includes(GOES_ON_HERE);

/**
 * Sends the sound of a meeting to the site while it is recorded. While the line is down the sound waits, and is sent
 * little by little once the site has taken the recording up again. The owner calls `tick` every second; behind other
 * apps, where timers may stand still, the sound itself keeps the time.
 */
export class MeetingRecording {
  phase: 'starting' | 'recording' | 'reconnecting' | 'ended' = 'starting';
  private capturedBytes = 0;
  private lastFeedAt = 0;
  private lastTickAt = 0;
  private wasAsleep = false;
  private resumeDeadline = 0;
  /** When to ask for the connection, or for the recording on it, again. */
  private nextTryAt = 0;
  /** The last question whether the recording may go on. */
  private question: object | null = null;
  private readonly waiting = new FrameQueue(MAX_WAITING_SECONDS * BYTES_PER_SECOND);
  private unsubscribe = () => {};

  constructor(private readonly options: MeetingRecordingOptions) {}

  /** How much of the meeting is recorded, earlier recordings included. */
  get seconds(): number {
    return this.options.baseSeconds + this.capturedBytes / BYTES_PER_SECOND;
  }

  get active(): boolean {
    return this.phase === 'recording' || this.phase === 'reconnecting';
  }

  private get isOver(): boolean {
    return this.phase === 'ended';
  }

  private get isLive(): boolean {
    return this.phase === 'recording' && this.options.line.connected;
  }

  /** Rejects with a `RecordingStartError`. Resolves also when it was ended meanwhile. */
  async begin(): Promise<void> {
    const { line } = this.options;
    const isConnected = await waitForConnection(line);
    if (this.isOver) return;
    if (!isConnected) this.fail('offline');
    const answer = await this.askToStart();
    if (this.isOver) {
      // The site has begun what nobody wants any more.
      if (answer !== 'none' && isAccepted(answer)) line.emit(MREC_EVENT.pause);
      return;
    }
    if (answer === 'none') this.fail('timeout');
    if (!isAccepted(answer)) this.fail('refused', messageOf(answer));
    this.lastFeedAt = this.lastTickAt = Date.now();
    const stops = [line.onDisconnect(() => this.loseLine()), line.onConnect(() => void this.resume())];
    this.unsubscribe = () => {
      for (const stop of stops) stop();
    };
    this.enter('recording');
    // The line may have gone while nobody listened.
    if (!line.connected) this.loseLine();
  }

  /** Takes what the microphone has heard. */
  feed(samples: Int16Array<ArrayBuffer>): void {
    if (!this.active || !samples.length) return;
    this.lastFeedAt = Date.now();
    const room = Math.max(0, Math.round((MEETING_REC_MAX_SECONDS - this.seconds) * BYTES_PER_SECOND));
    const fitting = samples.subarray(0, Math.floor(room / 2));
    this.capturedBytes += fitting.byteLength;
    for (const frame of splitFrames(fitting)) this.waiting.push(frame);
    // Twice as much, so that what has waited gets less, and no flood follows an outage.
    if (this.isLive) this.send(this.waiting.take(2 * fitting.byteLength));
    if (this.seconds >= MEETING_REC_MAX_SECONDS) void this.stop({ isFull: true });
    else if (this.lastFeedAt - this.lastTickAt >= TICK_MS) this.tick();
  }

  tick(): void {
    if (!this.active) return;
    const now = Date.now();
    const isAwakening = now - this.lastTickAt > ASLEEP_MS && !this.wasAsleep;
    this.lastTickAt = now;
    this.wasAsleep = isAwakening;
    // What the microphone has heard meanwhile comes right after this.
    if (isAwakening) return;
    if (now - this.lastFeedAt > STALL_MS) this.pause('interrupted');
    else if (this.phase === 'reconnecting') this.seekLine(now);
  }

  /** The recording can be taken up again later. */
  pause(kind: 'paused' | 'interrupted' = 'paused'): void {
    if (!this.active) return;
    this.tellLast(MREC_EVENT.pause);
    this.end({ kind });
  }

  /** Resolves when the site knows, or can't be told. */
  async stop({ isFull = false } = {}): Promise<void> {
    if (!this.active) return;
    const known = this.options.finish(this.tellLast(MREC_EVENT.stop));
    this.end({ kind: 'stopped', isFull });
    await known;
  }

  /** Deletes what was recorded. */
  cancel(): void {
    if (!this.active) return;
    const { isLive } = this;
    if (isLive) this.options.line.emit(MREC_EVENT.cancel);
    void this.options.discard(isLive ? ANSWER_MS : 0);
    this.end({ kind: 'cancelled' });
  }

  /** The site knows already that it is over. */
  endExternally(): void {
    this.end({ kind: 'external' });
  }

  /** Sends all that waits, and how it goes on. Gives the milliseconds in which that arrives, or 0 without a line. */
  private tellLast(event: string): number {
    if (!this.isLive) return 0;
    const arrivesIn = ANSWER_MS + this.waiting.bytes / SLOW_LINE_BYTES_PER_MS;
    this.send(this.waiting.takeAll());
    this.options.line.emit(event);
    return arrivesIn;
  }

  private seekLine(now: number) {
    if (now >= this.resumeDeadline) this.end({ kind: 'lost' });
    else if (now < this.nextTryAt) return;
    else if (this.options.line.connected) void this.resume();
    else this.reconnect();
  }

  private loseLine() {
    // A further loss, before the site has taken the recording up again, gives no more time.
    if (this.phase === 'recording') {
      this.resumeDeadline = Date.now() + RESUME_WINDOW_MS;
      this.enter('reconnecting');
    }
    if (this.phase === 'reconnecting') this.reconnect();
  }

  private reconnect() {
    this.nextTryAt = Date.now() + RETRY_MS;
    this.options.line.connect();
  }

  private async resume() {
    if (this.phase !== 'reconnecting') return;
    const question = {};
    this.question = question;
    this.nextTryAt = Date.now() + ANSWER_MS + RETRY_MS;
    const answer = await this.askToStart();
    if (this.question !== question || this.phase !== 'reconnecting') return;
    if (answer === 'none' || !this.options.line.connected || isHeldByLostLine(answer)) {
      this.nextTryAt = Date.now() + RETRY_MS;
      return;
    }
    if (!isAccepted(answer)) return this.end({ kind: 'refused', message: messageOf(answer) });
    this.lastFeedAt = Date.now();
    this.enter('recording');
    this.send(this.waiting.take(AT_ONCE_BYTES));
  }

  private askToStart(): Promise<StartAnswer | 'none'> {
    const { line, meetingId } = this.options;
    const answer = line.request(MREC_EVENT.start, { meetingId }, ANSWER_MS) as Promise<StartAnswer>;
    return answer.catch(() => 'none' as const);
  }

  private send(frames: ArrayBuffer[]) {
    for (const frame of frames) this.options.line.emit(MREC_EVENT.chunk, frame);
  }

  private enter(phase: MeetingRecording['phase']) {
    this.phase = phase;
    this.options.onPhase?.(phase);
  }

  private end(end: RecordingEnd) {
    if (this.phase === 'ended') return;
    this.close();
    this.options.onEnded?.(end);
  }

  private fail(...reason: ConstructorParameters<typeof RecordingStartError>): never {
    this.close();
    throw new RecordingStartError(...reason);
  }

  private close() {
    this.unsubscribe();
    this.enter('ended');
    this.options.line.close();
  }
}

const isHeldByLostLine = (answer: StartAnswer) => !isAccepted(answer) && messageOf(answer).includes(GOES_ON);

function waitForConnection(line: RecordingLine): Promise<boolean> {
  if (line.connected) return Promise.resolve(true);
  return new Promise((resolve) => {
    const answer = () => {
      stop();
      clearTimeout(timer);
      clearInterval(trying);
      resolve(line.connected);
    };
    const stop = line.onConnect(answer);
    const timer = setTimeout(answer, CONNECT_MS);
    const trying = setInterval(line.connect, FIRST_RETRY_MS);
    line.connect();
  });
}

import type { Socket } from 'socket.io-client';
import { VOICE_EVENT, VOICE_LIVE_MAX_SECONDS } from '@/contracts/realtime';
import {
  FRAME_SAMPLES,
  frameBuffer,
  levelOf,
  PcmChunker,
  rmsOf,
  TARGET_SAMPLE_RATE,
  toMono16k,
} from '@/core/microphone/pcm';
import { isSiteHeard } from '@/core/query/query-client';
import { t } from '@/i18n/locale';
import type { CapturedSound } from '@/platform/captured-sound';
import { SilenceDetector } from './silence-detector';
import { MAX_RECORDING_SECONDS } from './transcribe';
import { TranscribeError } from './transcript-events';
import { type Frame, MAX_RECORDED_SAMPLES, samplesIn, type Unwritten, writeDown } from './unwritten-sound';

export const START_ACK_TIMEOUT_MS = 4000;
export const DONE_TIMEOUT_MS = 8000;
/** Whoever presses again sooner than that after the end has only pressed twice. */
export const SOON_MS = 1500;
export const LOOK_MS = 3000;

const TICK_MS = 250;
const LEVEL_EVERY_MS = 80;
const MIN_UPLOAD_SAMPLES = TARGET_SAMPLE_RATE / 2;
/** A sentence has begun before the site tells that the last one is over. */
const FRAMES_PER_SECOND = TARGET_SAMPLE_RATE / FRAME_SAMPLES;

/** "live": the site writes along while somebody speaks. "record": it gets the whole recording afterwards. */
export type DictationMode = 'live' | 'record';

export type DictationCallbacks = {
  onMode: (mode: DictationMode) => void;
  onText: (text: string) => void;
  /** From 0 to 1. */
  onLevel: (level: number) => void;
  onElapsed: (seconds: number) => void;
  onFinishing: () => void;
  onDone: (text: string) => void;
  /** `unwritten` is what was said and can be written down later. */
  onError: (message: string, unwritten: Unwritten | null) => void;
};

type VoiceMessage = { text?: unknown; sentenceEnd?: unknown; message?: unknown } | undefined;

/**
 * One dictation, from the open microphone to the final text. Ends with exactly one call of `onDone` or `onError`,
 * or with none when it is cancelled.
 */
export class Dictation {
  private mode: DictationMode | null = null;
  private stoppedAt = Number.POSITIVE_INFINITY;
  /** Set first when it ends: whatever comes later is ignored. */
  private closed = false;
  private committed = '';
  private partial = '';
  /** What was said before the mode was known. */
  private preroll: Frame[] = [];
  /** What the site has not surely written down. */
  private recorded: Frame[] = [];
  private lastLevelAt = 0;
  private ticker: ReturnType<typeof setInterval> | undefined;
  private doneTimer: ReturnType<typeof setTimeout> | undefined;
  private lookTimer: ReturnType<typeof setTimeout> | undefined;
  private disposers: (() => void)[] = [];
  private readonly chunker = new PcmChunker();
  private readonly startedAt = Date.now();
  private recordingSince = this.startedAt;
  private readonly detector = new SilenceDetector(this.startedAt, VOICE_LIVE_MAX_SECONDS * 1000);

  constructor(
    private readonly socket: Socket | null,
    private readonly callbacks: DictationCallbacks,
    private readonly stopAudio: () => void,
  ) {}

  /** Finds out how the site will listen; until then the sound is kept. */
  async begin(): Promise<void> {
    this.ticker = setInterval(() => this.tick(), TICK_MS);
    const isLive = await this.requestLive();
    if (this.closed) {
      if (isLive) this.socket?.emit(VOICE_EVENT.cancel);
      return;
    }
    this.mode = isLive ? 'live' : 'record';
    if (isLive) this.listen();
    for (const frame of this.preroll.splice(0)) this.route(frame);
    this.callbacks.onMode(this.mode);
    if (this.stopping) this.finalize();
  }

  /** Has the site write down what an earlier dictation could not bring to it. */
  resume({ frames, certain, shown }: Unwritten): void {
    this.mode = 'record';
    this.committed = certain;
    this.partial = shown.slice(certain.length);
    this.recorded = [...frames];
    this.awaitText();
    this.upload();
  }

  onAudio({ data, sampleRate, channels }: CapturedSound): void {
    if (this.closed || this.stopping) return;
    const samples = toMono16k(data, sampleRate, channels);
    if (!samples.length) return;
    const now = Date.now();
    const rms = rmsOf(samples);
    this.detector.feed(rms, now);
    if (now - this.lastLevelAt >= LEVEL_EVERY_MS) {
      this.lastLevelAt = now;
      this.callbacks.onLevel(levelOf(rms));
    }
    for (const frame of this.chunker.push(samples)) this.route(frame);
  }

  /** Stops listening and asks for the final text. */
  stop(): void {
    if (this.closed || this.stopping) return;
    this.awaitText();
    this.stopAudio();
    this.callbacks.onLevel(0);
    const rest = this.chunker.flush();
    if (rest) this.route(rest);
    if (this.mode) this.finalize();
  }

  /** Whether people have waited for the final text for longer than it should take. */
  get isLate(): boolean {
    return Date.now() - this.stoppedAt > SOON_MS;
  }

  /** What would be lost with a cancel, unless the site writes along. */
  get unwritten(): Unwritten | null {
    return this.mode === 'live' && !this.isLate ? null : this.rest;
  }

  cancel(): void {
    if (this.closed) return;
    if (this.mode === 'live') this.socket?.emit(VOICE_EVENT.cancel);
    this.teardown();
  }

  private get stopping(): boolean {
    return this.stoppedAt < Number.POSITIVE_INFINITY;
  }

  private awaitText() {
    this.stoppedAt = Date.now();
    this.callbacks.onFinishing();
    this.watchSite();
  }

  /** A long recording takes its time, but a site that answers nothing else either won't write it down. */
  private watchSite() {
    this.lookTimer = setTimeout(async () => {
      if (!(await isSiteHeard())) this.fail(t('网络连接失败，请检查网络后重试'));
      if (!this.closed) this.watchSite();
    }, LOOK_MS);
  }

  /** Goes out as soon as there is a connection: the system's question for the microphone has paused the app and ended it. */
  private async requestLive(): Promise<boolean> {
    if (!this.socket) return false;
    try {
      const answer = await this.socket.timeout(START_ACK_TIMEOUT_MS).emitWithAck(VOICE_EVENT.start, {});
      return answer?.ok === true;
    } catch {
      return false;
    }
  }

  private listen() {
    this.on(VOICE_EVENT.text, (message: VoiceMessage) => this.takeText(message));
    this.on(VOICE_EVENT.done, (message: VoiceMessage) =>
      this.finish(typeof message?.text === 'string' && message.text ? message.text : this.text),
    );
    this.on(VOICE_EVENT.error, (message: VoiceMessage) => this.fail(new TranscribeError(message?.message).message));
    this.on('disconnect', (reason: string) => {
      this.goOnAlone();
      if (this.stopping) this.upload();
      // The app itself hangs up when it leaves the foreground, where it may not listen.
      else if (reason === 'io client disconnect') this.stop();
    });
  }

  /** The line has gone: what the site has not written down is sent as a recording, with all that is said from now on. */
  private goOnAlone() {
    this.mode = 'record';
    this.recordingSince = Date.now();
    clearTimeout(this.doneTimer);
    for (const dispose of this.disposers.splice(0)) dispose();
    this.callbacks.onMode('record');
  }

  private on<Payload>(event: string, handler: (payload: Payload) => void) {
    this.socket?.on(event, handler);
    this.disposers.push(() => this.socket?.off(event, handler));
  }

  private takeText(message: VoiceMessage) {
    if (typeof message?.text !== 'string') return;
    if (message.sentenceEnd === true) {
      this.committed += message.text;
      this.partial = '';
      this.recorded = this.recorded.slice(-FRAMES_PER_SECOND);
    } else {
      this.partial = message.text;
    }
    if (message.text) this.detector.noteText(Date.now());
    this.callbacks.onText(this.text);
  }

  private get text() {
    return this.committed + this.partial;
  }

  private route(frame: Frame) {
    if (!this.mode) {
      this.preroll.push(frame);
      return;
    }
    this.recorded.push(frame);
    if (this.mode === 'live') this.socket?.emit(VOICE_EVENT.chunk, frameBuffer(frame));
  }

  private tick() {
    if (this.closed || this.stopping) return;
    const now = Date.now();
    const elapsed = now - this.startedAt;
    this.callbacks.onElapsed(Math.floor(elapsed / 1000));
    const isFull =
      now - this.recordingSince > MAX_RECORDING_SECONDS * 1000 || samplesIn(this.recorded) >= MAX_RECORDED_SAMPLES;
    if (this.detector.check(now) !== 'continue' || (this.mode === 'record' && isFull)) this.stop();
  }

  private finalize() {
    if (this.mode === 'record') return this.upload();
    this.socket?.emit(VOICE_EVENT.stop);
    // The line may have gone unnoticed.
    this.doneTimer = setTimeout(() => {
      this.goOnAlone();
      this.upload();
    }, DONE_TIMEOUT_MS);
  }

  private upload() {
    const { rest, committed, partial } = this;
    if (!rest) return this.finish(this.text);
    const giveUp = new AbortController();
    this.disposers.push(() => giveUp.abort());
    const onText = (text: string) => {
      // What stands there already is only replaced by more.
      if (this.closed || text.length < partial.length) return;
      this.partial = text;
      this.callbacks.onText(this.text);
    };
    writeDown(rest.frames, { onText, signal: giveUp.signal }).then(
      (text) => this.finish(committed + (text || partial)),
      (error: Error) => this.fail(error.message),
    );
  }

  private get rest(): Unwritten | null {
    const frames = this.mode ? this.recorded : this.preroll;
    return samplesIn(frames) < MIN_UPLOAD_SAMPLES ? null : { frames, certain: this.committed, shown: this.text };
  }

  private finish(text: string) {
    if (this.closed) return;
    this.teardown();
    this.callbacks.onDone(text);
  }

  private fail(message: string) {
    if (this.closed) return;
    this.teardown();
    this.callbacks.onError(message, this.rest);
  }

  private teardown() {
    this.closed = true;
    clearInterval(this.ticker);
    clearTimeout(this.doneTimer);
    clearTimeout(this.lookTimer);
    this.stopAudio();
    for (const dispose of this.disposers.splice(0)) dispose();
  }
}

export const SILENCE_STOP_MS = 2400;
export const NO_SPEECH_STOP_MS = 10_000;

const LOWEST_FLOOR = 0.001;
const HIGHEST_FLOOR = 0.03;
/** Nothing quieter than this is speech, however quiet the room. */
const QUIETEST_SPEECH = 0.012;

/** Tells when somebody has finished speaking, by how far the sound stands out of the room's own noise. */
export class SilenceDetector {
  private noiseFloor = 0.004;
  private speechSeen = false;
  private lastVoiceAt: number;

  constructor(
    private readonly startedAt: number,
    private readonly maxMs = 300_000,
  ) {
    this.lastVoiceAt = startedAt;
  }

  /** Takes the loudness of the next piece of sound. */
  feed(rms: number, now: number): void {
    // Falls fast and rises slowly, or a long sentence would pass for noise.
    const { noiseFloor: floor } = this;
    this.noiseFloor =
      rms < floor
        ? Math.max(LOWEST_FLOOR, 0.8 * floor + 0.2 * rms)
        : Math.min(HIGHEST_FLOOR, 0.995 * floor + 0.005 * rms);
    if (rms > Math.max(QUIETEST_SPEECH, 3 * this.noiseFloor)) this.noteText(now);
  }

  /** Recognised words are speech, however quiet they were. */
  noteText(now: number): void {
    this.speechSeen = true;
    this.lastVoiceAt = now;
  }

  check(now: number): 'silence' | 'no-speech' | 'max' | 'continue' {
    if (this.speechSeen && now - this.lastVoiceAt > SILENCE_STOP_MS) return 'silence';
    if (!this.speechSeen && now - this.startedAt > NO_SPEECH_STOP_MS) return 'no-speech';
    return now - this.startedAt > this.maxMs ? 'max' : 'continue';
  }
}

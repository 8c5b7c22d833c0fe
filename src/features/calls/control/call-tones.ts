import { inAudioOrder } from '@/core/media-room/audio-order';
import { type CallTone, playTone, vibrateRinging } from '@/platform/call-tones';

type Sounding = { call: object; tone: CallTone; stops: (() => void)[] };

/** The one tone that the device plays. It belongs to the call that began it: an older one can't silence it. */
export class CallTones {
  private now: Sounding | null = null;

  get sounding(): CallTone | null {
    return this.now?.tone ?? null;
  }

  /** Null is silence, as far as the call has a say in it. */
  set(call: object, tone: CallTone | null): void {
    const isOwn = this.now?.call === call;
    if (isOwn ? this.now?.tone === tone : tone === null) return;
    for (const stop of this.now?.stops ?? []) stop();
    this.now = tone && { call, tone, stops: [] };
    if (this.now) this.start(this.now);
  }

  private start(sounding: Sounding) {
    const { tone, stops } = sounding;
    const isWanted = () => this.now === sounding;
    if (tone === 'ringtone') stops.push(vibrateRinging());
    inAudioOrder(async () => {
      if (isWanted()) stops.push(playTone(tone));
    }).catch((error) => console.warn(`call ${tone}:`, error));
  }
}

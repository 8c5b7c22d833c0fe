import { requireOptionalNativeModule } from 'expo';
import { Vibration } from 'react-native';

const RINGING = [0, 1000, 1500];

/** What a caller hears until the other phone is answered, and what that phone sounds like. */
export type CallTone = 'ringback' | 'ringtone';

type Player = Record<'ring' | 'ringBack' | 'stop', () => Promise<void>>;
const player = requireOptionalNativeModule<Player>('CallTone');

/** Plays a tone over and over; gives what stops it. */
export function playTone(tone: CallTone): () => void {
  const playing = tone === 'ringtone' ? player?.ring() : player?.ringBack();
  playing?.catch((error) => console.warn(`call ${tone}:`, error));
  return () => void player?.stop();
}

/** Vibrates as a phone that rings; gives what stops it. */
export function vibrateRinging(): () => void {
  Vibration.vibrate(RINGING, true);
  return () => Vibration.cancel();
}

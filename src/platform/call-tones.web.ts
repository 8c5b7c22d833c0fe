import { Asset } from 'expo-asset';

/** The phone's own module plays them from there. */
const SOUNDS = {
  ringback: () => require('../../modules/calls/android/src/main/res/raw/call_ringback.wav'),
  ringtone: () => require('../../modules/calls/android/src/main/res/raw/call_ringtone.wav'),
};

export type CallTone = keyof typeof SOUNDS;

/** Plays a tone over and over; gives what stops it. A page that nobody has touched yet stays silent. */
export function playTone(tone: CallTone): () => void {
  const sound = new Audio(Asset.fromModule(SOUNDS[tone]()).uri);
  sound.loop = true;
  sound.play().catch(() => {});
  return () => sound.pause();
}

export const vibrateRinging = () => () => {};

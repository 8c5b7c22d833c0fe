import { Asset } from 'expo-asset';

const SOUNDS = {
  ringback: () => require('../../assets/sounds/call-ringback.wav'),
  ringtone: () => require('../../assets/sounds/call-ringtone.wav'),
};

export type CallTone = keyof typeof SOUNDS;

export const prepareForTone = async (_tone: CallTone): Promise<void> => {};

/** Plays a tone over and over; gives what stops it. A page that nobody has touched yet stays silent. */
export function playTone(tone: CallTone): () => void {
  const sound = new Audio(Asset.fromModule(SOUNDS[tone]()).uri);
  sound.loop = true;
  sound.play().catch(() => {});
  return () => sound.pause();
}

export const vibrateRinging = () => () => {};

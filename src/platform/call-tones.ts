import { createAudioPlayer, setAudioModeAsync } from 'expo-audio';
import { Vibration } from 'react-native';

const SOUNDS = {
  ringback: require('../../assets/sounds/call-ringback.wav'),
  ringtone: require('../../assets/sounds/call-ringtone.wav'),
};
const RINGING = [0, 1000, 1500];

/** What a caller hears until the other phone is answered, and what that phone sounds like. */
export type CallTone = keyof typeof SOUNDS;

/** Makes the phone ready for a tone. During a call that would take the sound away from the call. */
export const prepareForTone = (tone: CallTone): Promise<void> =>
  setAudioModeAsync({
    playsInSilentMode: tone === 'ringback',
    interruptionMode: tone === 'ringback' ? 'mixWithOthers' : 'doNotMix',
    shouldPlayInBackground: tone === 'ringback',
    allowsRecording: false,
    shouldRouteThroughEarpiece: false,
  });

/** Plays a tone over and over; gives what stops it. */
export function playTone(tone: CallTone): () => void {
  const player = createAudioPlayer(SOUNDS[tone], { keepAudioSessionActive: tone === 'ringback' });
  player.loop = true;
  player.play();
  return () => {
    player.pause();
    player.release();
  };
}

/** Vibrates as a phone that rings; gives what stops it. */
export function vibrateRinging(): () => void {
  Vibration.vibrate(RINGING, true);
  return () => Vibration.cancel();
}

import { AudioModule, getRecordingPermissionsAsync, requestRecordingPermissionsAsync } from 'expo-audio';
import type { CapturedSound, Microphone, MicrophonePermission } from './captured-sound';

export const getMicrophonePermission = (): Promise<MicrophonePermission> => getRecordingPermissionsAsync();

export const askMicrophonePermission = (): Promise<MicrophonePermission> => requestRecordingPermissionsAsync();

/** Prepares the microphone. A device that can't record at the wanted rate gives another one. */
export function openMicrophone(sampleRate: number, onSound: (sound: CapturedSound) => void): Microphone {
  const stream = new AudioModule.AudioStream({ sampleRate, channels: 1, encoding: 'int16' });
  const listening = stream.addListener('audioStreamBuffer', onSound);
  let started = Promise.resolve();
  let isClosed = false;
  return {
    start() {
      started = stream.start();
      return started;
    },
    close() {
      if (isClosed) return;
      isClosed = true;
      listening.remove();
      stream.stop();
      // A start that is still under way would open the microphone again.
      const release = () => stream.release();
      started.then(release, release);
    },
  };
}

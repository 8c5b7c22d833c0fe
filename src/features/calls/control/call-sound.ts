import { isMeetingCallActive } from '@/core/busy/meeting-call';
import { inAudioOrder } from '@/core/media-room/audio-order';
import { type CallOutput, startCallAudio, stopCallAudio } from '@/platform/call-audio';
import type { CallDeps } from '../engine/call-engine';

type OutputStore = { getState: () => { output: CallOutput }; setState: (change: { output: CallOutput }) => void };

/** Switches the phone's sound for one call on, unless that is over by then, and off. */
export function callSound(
  isOver: () => boolean,
  { getState, setState }: OutputStore,
): Pick<CallDeps, 'startAudio' | 'stopAudio'> {
  let isOn = false;
  return {
    startAudio: () =>
      inAudioOrder(async () => {
        if (isOver()) return;
        isOn = true;
        await startCallAudio(getState().output, (output) => setState({ output }));
      }),
    stopAudio: () =>
      inAudioOrder(async () => {
        // A meeting goes on with the same sound.
        if (isOn && !isMeetingCallActive()) await stopCallAudio();
        isOn = false;
      }),
  };
}

import { useFocusEffect } from 'expo-router';
import { useCallback, useEffect, useEffectEvent, useState } from 'react';
import { useStore } from 'zustand';
import type { Unwritten } from './unwritten-sound';
import { VoiceInput, type VoiceListener } from './voice-input';

/** Dictation for as long as the calling view stands. Below another screen nobody sees that the microphone is open. */
export function useVoiceInput(listener: VoiceListener) {
  const [input] = useState(() => new VoiceInput());
  const status = useStore(input.status);
  const onText = useEffectEvent((text: string) => listener.onText?.(text));
  const onDone = useEffectEvent((text: string) => listener.onDone?.(text));
  const onError = useEffectEvent((message: string) => listener.onError?.(message));
  const onUnwritten = useEffectEvent((unwritten: Unwritten) => listener.onUnwritten?.(unwritten));
  useEffect(
    () =>
      input.attach({
        onText: (text) => onText(text),
        onDone: (text) => onDone(text),
        onError: (message) => onError(message),
        onUnwritten: (unwritten) => onUnwritten(unwritten),
      }),
    [input],
  );
  useFocusEffect(useCallback(() => input.stop, [input]));
  return { ...status, start: input.start, stop: input.stop, putAside: input.putAside, resume: input.resume };
}

import { useEffect, useEffectEvent, useState } from 'react';
import { useStore } from 'zustand';
import { VoiceInput, type VoiceListener } from './voice-input';

/** Dictation for as long as the calling view stands. */
export function useVoiceInput(listener: VoiceListener) {
  const [input] = useState(() => new VoiceInput());
  const status = useStore(input.status);
  const onText = useEffectEvent((text: string) => listener.onText?.(text));
  const onDone = useEffectEvent((text: string) => listener.onDone?.(text));
  const onError = useEffectEvent((message: string) => listener.onError?.(message));
  useEffect(
    () => input.attach({ onText: (text) => onText(text), onDone: (text) => onDone(text), onError: (m) => onError(m) }),
    [input],
  );
  return { ...status, start: input.start, stop: input.stop, cancel: input.cancel };
}

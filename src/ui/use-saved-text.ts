import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { TextInput } from 'react-native';
import { onKeyboardHidden } from '@/platform/keyboard';

/**
 * What a field needs that shows a stored text, and saves what was typed into it once it is left. `save` answers whether
 * that is settled; if not, it is tried anew the next time.
 */
export function useSavedText(stored: string, save: (typed: string) => Promise<boolean>) {
  const field = useRef<TextInput>(null);
  const [typed, setTyped] = useState<string | null>(null);
  /** Set by typing only: whoever just passes through the field must not send what it said before. */
  const isUnsaved = useRef(false);

  const leave = async () => {
    if (typed === null || !isUnsaved.current) return;
    isUnsaved.current = false;
    // From then on it shows again what becomes of the stored one.
    if (await save(typed)) setTyped((now) => (now === typed ? null : now));
    else isUnsaved.current = true;
  };

  // Whoever closes the keyboard with the back key leaves the screen with the next press.
  useEffect(() => onKeyboardHidden(() => field.current?.blur()), []);
  // The way back takes the screen away with the field still in use.
  const leaveLast = useEffectEvent(leave);
  useEffect(() => () => void leaveLast(), []);

  return {
    ref: field,
    value: typed ?? stored,
    onChangeText: (text: string) => {
      isUnsaved.current = true;
      setTyped(text);
    },
    onEndEditing: () => void leave(),
  };
}

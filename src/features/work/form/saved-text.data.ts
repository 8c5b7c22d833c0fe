import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { TextInput } from 'react-native';
import { onKeyboardHidden } from '@/platform/keyboard';
import { useLeftWords } from './left-words.data';

/**
 * What a field needs that shows a stored text, and saves what was typed into it once it is left. `save` answers whether
 * that is settled; if not, it is tried anew the next time, also after the screen was left. `subject` names the text.
 */
export function useSavedText(subject: string, stored: string, save: (typed: string) => Promise<boolean>) {
  const field = useRef<TextInput>(null);
  const { entered, keepIfLeft } = useLeftWords(subject);
  const { text: left = null }: { text?: string | null } = entered;
  const [typed, setTyped] = useState(left);
  const newest = useRef(left);
  /** Set by typing only: whoever just passes through the field must not send what it said before. */
  const isUnsaved = useRef(left !== null);

  const leave = async () => {
    if (typed === null || !isUnsaved.current) return;
    isUnsaved.current = false;
    // From then on it shows again what becomes of the stored one.
    if (await save(typed)) return setTyped((now) => (now === typed ? null : now));
    isUnsaved.current = true;
    if (typed === newest.current) keepIfLeft({ text: typed });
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
      newest.current = text;
      setTyped(text);
    },
    onEndEditing: () => void leave(),
  };
}

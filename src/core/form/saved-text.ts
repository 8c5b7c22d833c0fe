import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { TextInput } from 'react-native';
import { onKeyboardHidden } from '@/platform/keyboard';
import { useUnsentText } from './unsent';

/**
 * What a field needs that shows a stored text, and saves what was typed into it once it is left. `save` answers whether
 * that is settled; if not, it is tried anew the next time, also when the person comes back to the screen. `place` names
 * the text.
 */
export function useSavedText(place: string, stored: string, save: (typed: string) => Promise<boolean>) {
  const field = useRef<TextInput>(null);
  const [typedNow, setTyped] = useState<string | null>(null);
  const [replaced, setReplaced] = useState(stored);
  if (typedNow === null && replaced !== stored) setReplaced(stored);
  // It waits for the text that it was to replace: what another device has saved since is not written over.
  const ownPlace = `${place}/${replaced}`;
  const [left, keep] = useUnsentText(ownPlace);
  const typed = typedNow ?? (left || null);
  const isSent = useRef(false);

  const leave = async () => {
    if (typed === null || isSent.current) return;
    isSent.current = true;
    if (!(await save(typed))) {
      isSent.current = false;
      return;
    }
    // From then on it shows again what becomes of the stored one.
    setTyped((now) => (now === typed ? null : now));
    keep((now) => (now === typed ? '' : now));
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
      isSent.current = false;
      keep(text);
      setTyped(text);
    },
    onEndEditing: () => void leave(),
    /** For a `StrandedText` beside the field: what was to replace another text than what stands there now. */
    left: { at: place, open: [ownPlace] },
  };
}

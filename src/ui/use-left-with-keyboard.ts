import { type RefObject, useEffect, useRef } from 'react';
import type { TextInput } from 'react-native';
import { onKeyboardHidden } from '@/platform/keyboard';

/**
 * For a field that saves when it is left. Whoever closes the keyboard with the back key leaves the screen with the next
 * press, and what they typed would be lost.
 */
export function useLeftWithKeyboard(): RefObject<TextInput | null> {
  const field = useRef<TextInput>(null);
  useEffect(() => onKeyboardHidden(() => field.current?.blur()), []);
  return field;
}

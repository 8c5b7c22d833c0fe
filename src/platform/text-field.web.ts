import { type HostInstance, TextInput, type TextStyle } from 'react-native';

/** Lets a field of several lines grow with its text, which a phone does by itself. */
export const growsWithText = { fieldSizing: 'content' } as TextStyle;

/**
 * Spread on a view, it keeps the focused field focused while something else in the view is pressed,
 * as a phone does. Browsers would take the focus away before the press ends.
 */
export const keepsFocus = {
  onMouseDown: (event: MouseEvent) => {
    const { target } = event;
    if (!(target instanceof HTMLTextAreaElement || target instanceof HTMLInputElement)) event.preventDefault();
  },
};

/**
 * Spread on a list, it keeps the field beside it focused while something in the list is pressed. A field that
 * shrank meanwhile would move what is pressed away from under the finger.
 */
export const keepsWriting = {
  onMouseDown: (event: Pick<MouseEvent, 'target' | 'preventDefault'>) => {
    if (
      event.target instanceof Element &&
      event.target.closest('[role=button], [role=radio], [role=link], a, [tabindex="0"]')
    )
      event.preventDefault();
  },
};

/** By this key code alone some browsers tell that Enter has only taken what an input method offered. */
const COMPOSING = 229;

/**
 * Spread on a field of several lines: at a desktop Enter sends, and Shift+Enter begins a new line. Whoever writes on a
 * screen has no such key beside it, and begins one with Enter.
 */
export const sendsByEnter = (send: () => void) => ({
  onKeyPress: (event: { nativeEvent: object; preventDefault: () => void }) => {
    const { key, shiftKey, isComposing, keyCode } = event.nativeEvent as KeyboardEvent;
    if (key !== 'Enter' || shiftKey || isComposing || keyCode === COMPOSING) return;
    if (!matchMedia('(pointer: fine)').matches) return;
    event.preventDefault();
    send();
  },
});

/** Where somebody is writing. The browser's kit has another name for it, and gives the field itself. */
export const focusedField = () => TextInput.State.currentlyFocusedField() as unknown as HostInstance | null;

import type { TextStyle } from 'react-native';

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

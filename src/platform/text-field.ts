import { TextInput } from 'react-native';

/** Lets a field of several lines grow with its text, which a phone does by itself. */
export const growsWithText = {};

/** Spread on a view, it keeps the focused field focused while something else in the view is pressed. */
export const keepsFocus = {};

/** Spread on a list, it keeps the field beside it focused until the list is dragged or pressed where nothing is. */
export const keepsWriting = { keyboardDismissMode: 'on-drag', keyboardShouldPersistTaps: 'handled' } as const;

/** Spread on a field of several lines: at a desktop Enter sends. A phone's own keyboard has a key for a new line there. */
export const sendsByEnter = (_send: () => void) => ({});

/** Where somebody is writing. */
export const focusedField = () => TextInput.State.currentlyFocusedInput();

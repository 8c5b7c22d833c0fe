import { useKeyboardState } from 'react-native-keyboard-controller';

// The system no longer shrinks an edge-to-edge window for the keyboard, and its own events don't reach
// a modal window; this library's do.
export { KeyboardAvoidingView, KeyboardProvider } from 'react-native-keyboard-controller';

export const useKeyboardShown = (): boolean => useKeyboardState(({ isVisible }) => isVisible);

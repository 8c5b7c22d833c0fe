import type { ReactNode } from 'react';
import { KeyboardProvider as Provider, useKeyboardState } from 'react-native-keyboard-controller';

// The system no longer shrinks an edge-to-edge window for the keyboard, and its own events don't reach
// a modal window; this library's do.
export { KeyboardAvoidingView } from 'react-native-keyboard-controller';

/** Follows the keyboard for everything inside; mounted once, at the root. */
export function KeyboardProvider({ children }: { children: ReactNode }) {
  return (
    <Provider statusBarTranslucent navigationBarTranslucent preserveEdgeToEdge>
      {children}
    </Provider>
  );
}

export const useKeyboardShown = (): boolean => useKeyboardState(({ isVisible }) => isVisible);

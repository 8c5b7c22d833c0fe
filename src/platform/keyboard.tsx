import type { ComponentProps, ReactNode } from 'react';
import {
  KeyboardAvoidingView as AvoidingView,
  KeyboardEvents,
  KeyboardProvider as Provider,
} from 'react-native-keyboard-controller';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

/**
 * Keeps what it holds above the keyboard, for which the system no longer shrinks an edge-to-edge window. It reaches
 * down to the window's edge, and what it holds keeps clear of the system's bar there: the keyboard covers that as well.
 */
export function KeyboardAvoidingView(props: ComponentProps<typeof AvoidingView>) {
  const { bottom } = useSafeAreaInsets();
  // Where it stands on the screen is measured: by itself it would know nothing of a header above it.
  return <AvoidingView automaticOffset keyboardVerticalOffset={-bottom} {...props} />;
}

/** Follows the keyboard for everything inside; mounted once, at the root. */
export const KeyboardProvider = ({ children }: { children: ReactNode }) => <Provider>{children}</Provider>;

/** Calls the listener whenever the keyboard has gone. When the back key closes it, the field keeps its focus. */
export function onKeyboardHidden(listener: () => void): () => void {
  const subscription = KeyboardEvents.addListener('keyboardDidHide', listener);
  return () => subscription.remove();
}

import type { ReactNode } from 'react';
import { View, type ViewProps } from 'react-native';

type AvoidingProps = ViewProps & { behavior?: 'height' | 'padding' | 'position'; keyboardVerticalOffset?: number };

/** The browser itself keeps the focused field above the keyboard. */
export function KeyboardAvoidingView({ behavior: _, keyboardVerticalOffset: __, ...rest }: AvoidingProps) {
  return <View {...rest} />;
}

export function KeyboardProvider({ children }: { children: ReactNode }) {
  return children;
}

/** Browsers don't tell. */
export const onKeyboardHidden = (_: () => void) => () => {};

import type { ViewProps } from 'react-native';
import { type Edge, SafeAreaView } from 'react-native-safe-area-context';
import { color } from './tokens';

export type ScreenProps = ViewProps & {
  /** The edges that keep clear of the system's bars. */
  edges?: Edge[];
  background?: string;
};

/** The root of a screen. */
export function Screen({ edges = ['bottom'], background = color.bg, style, ...rest }: ScreenProps) {
  return <SafeAreaView {...rest} edges={edges} style={[{ flex: 1, backgroundColor: background }, style]} />;
}

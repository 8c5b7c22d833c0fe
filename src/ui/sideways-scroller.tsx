import type { ReactNode } from 'react';
import { ScrollView, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';

/** Holds what may be wider than the screen. */
export function SidewaysScroller({ style, children }: { style?: StyleProp<ViewStyle>; children: ReactNode }) {
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      // A press on a link inside counts also while the keyboard is up.
      keyboardShouldPersistTaps="handled"
      style={[styles.scroller, style]}
    >
      {children}
    </ScrollView>
  );
}

const styles = StyleSheet.create({ scroller: { flexGrow: 0 } });

import type { Ref } from 'react';
import { ScrollView, type ScrollViewProps, StyleSheet } from 'react-native';

type SidewaysScrollerProps = ScrollViewProps & { ref?: Ref<ScrollView> };

/** Holds what may be wider than the screen. */
export const SidewaysScroller = ({ style, contentContainerStyle, ...rest }: SidewaysScrollerProps) => (
  <ScrollView
    horizontal
    showsHorizontalScrollIndicator={false}
    // A press on what is inside counts also while the keyboard is up.
    keyboardShouldPersistTaps="handled"
    style={[styles.scroller, style]}
    contentContainerStyle={[styles.content, contentContainerStyle]}
    {...rest}
  />
);

const styles = StyleSheet.create({
  scroller: { flexGrow: 0 },
  // Stretched to the scroller's height, a long table would be laid out anew as a whole with each row that it gets.
  content: { alignItems: 'flex-start' },
});

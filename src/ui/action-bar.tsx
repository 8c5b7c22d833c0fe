import { Children, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useBottomGap } from './bottom-gap';
import { color, space } from './tokens';

/** Buttons of equal width that stay at the bottom of a screen while the rest scrolls. */
export function ActionBar({ children }: { children: ReactNode }) {
  const bottom = useBottomGap();
  return (
    <View style={[styles.bar, { paddingBottom: bottom }]}>
      {Children.map(children, (button) => button && <View style={styles.share}>{button}</View>)}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    gap: space.l,
    paddingHorizontal: space.gutter,
    paddingTop: space.l,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: color.divider,
    backgroundColor: color.surface,
  },
  share: { flex: 1 },
});

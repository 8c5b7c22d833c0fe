import { Children, cloneElement, isValidElement, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useBottomGap } from './bottom-gap';
import type { ButtonProps } from './button';
import { color, space } from './tokens';

/** Buttons of equal size that stay at the bottom of a screen while the rest scrolls. */
export function ActionBar({ children }: { children: ReactNode }) {
  const bottom = useBottomGap();
  return (
    <View style={[styles.bar, { paddingBottom: bottom }]}>
      {Children.map(
        children,
        (button) =>
          isValidElement<ButtonProps>(button) && (
            <View style={styles.share}>{cloneElement(button, { style: [styles.button, button.props.style] })}</View>
          ),
      )}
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
  // As high as its neighbour, whose words may take two lines.
  button: { flexGrow: 1 },
});

import { Children, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { color, radius, space } from '@/ui';

export type PanelProps = {
  children: ReactNode;
  /** False when the rows reach from edge to edge, as those that are pressed do. */
  padded?: boolean;
};

/** Rows on one bordered ground, with a hairline between each two. */
export function Panel({ children, padded = true }: PanelProps) {
  return (
    <View style={[styles.panel, padded && styles.padded]}>
      {Children.toArray(children).map((row, index) => (
        <View key={index} style={index > 0 && styles.divided}>
          {row}
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  panel: {
    overflow: 'hidden',
    borderRadius: radius.card,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: color.cardBorder,
    backgroundColor: color.surface,
  },
  padded: { paddingHorizontal: space.l },
  divided: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: color.divider },
});

import { StyleSheet, View } from 'react-native';
import { color, radius, space, Text } from '@/ui';

/** The kinds stand in one text, so that a cell whose next day looks the same has nothing to draw here. */
export const Marks = ({ kinds, overflow }: { kinds: string; overflow: number }) => (
  <View style={styles.marks}>
    {kinds.split(' ').map((kind, index) => (
      <View key={index} style={kind === 'meeting' ? styles.meeting : kind && styles.item} />
    ))}
    {overflow > 0 && (
      <Text variant="badge" tone="tertiary" maxFontSizeMultiplier={1}>
        +{overflow}
      </Text>
    )}
  </View>
);

const styles = StyleSheet.create({
  marks: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    alignSelf: 'stretch',
    height: 14,
    gap: space.xxs,
    paddingHorizontal: 2,
  },
  item: { width: 5, height: 5, borderRadius: radius.pill, backgroundColor: color.brand },
  // Shorter on a busy day, so that it keeps to its cell, but never a mere dot.
  meeting: {
    width: 9,
    minWidth: 6,
    flexShrink: 1,
    height: 4,
    borderRadius: radius.pill,
    backgroundColor: color.success,
  },
});

import { Pressable, StyleSheet, View } from 'react-native';
import { color, radius, SidewaysScroller, shadow, space, Text } from '@/ui';

export type Option<Key extends string> = { key: Key; label: string };

export type SegmentedProps<Key extends string> = {
  options: readonly Option<Key>[];
  value: Key;
  onChange: (key: Key) => void;
  /** Names the group to a screen reader. */
  label?: string;
  compact?: boolean;
};

const SLOP = 6;

/** A few options side by side, the chosen one raised. Scrolls where they need more room than there is. */
export function Segmented<Key extends string>({
  options,
  value,
  onChange,
  label,
  compact = false,
}: SegmentedProps<Key>) {
  return (
    <SidewaysScroller style={styles.scroller} contentContainerStyle={styles.margin}>
      <View role="tablist" aria-label={label} style={styles.track}>
        {options.map((option) => {
          const selected = option.key === value;
          return (
            <Pressable
              key={option.key}
              role="tab"
              aria-selected={selected}
              hitSlop={compact ? { top: SLOP, bottom: SLOP } : undefined}
              onPress={() => onChange(option.key)}
              style={[styles.segment, compact && styles.compact, selected && styles.selected]}
            >
              <Text
                numberOfLines={1}
                variant="label"
                tone={selected ? 'primary' : 'secondary'}
                style={selected && styles.selectedLabel}
              >
                {option.label}
              </Text>
            </Pressable>
          );
        })}
      </View>
    </SidewaysScroller>
  );
}

const styles = StyleSheet.create({
  // Nothing shows or can be pressed outside a scroller, so this one reaches around the shadow and the `hitSlop`.
  scroller: { alignSelf: 'flex-start', maxWidth: '100%', margin: -SLOP },
  margin: { padding: SLOP },
  track: {
    flexDirection: 'row',
    padding: 3,
    borderRadius: radius.pill,
    backgroundColor: color.bgMuted,
  },
  segment: {
    alignItems: 'center',
    justifyContent: 'center',
    minHeight: 32,
    minWidth: 44,
    paddingHorizontal: space.l,
    borderRadius: radius.pill,
  },
  compact: { minHeight: 28, minWidth: 40, paddingHorizontal: 10 },
  selected: { backgroundColor: color.surface, ...shadow.card },
  selectedLabel: { fontWeight: '600' },
});

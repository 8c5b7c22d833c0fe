import { Pressable, StyleSheet, View } from 'react-native';
import { color, radius, shadow, space, Text } from '@/ui';

export type Option<Key extends string> = { key: Key; label: string };

export type SegmentedProps<Key extends string> = {
  options: readonly Option<Key>[];
  value: Key;
  onChange: (key: Key) => void;
  /** Names the group to a screen reader. */
  label?: string;
  compact?: boolean;
};

/** A few options side by side, the chosen one raised. */
export function Segmented<Key extends string>({
  options,
  value,
  onChange,
  label,
  compact = false,
}: SegmentedProps<Key>) {
  return (
    <View role="tablist" aria-label={label} style={styles.track}>
      {options.map((option) => {
        const selected = option.key === value;
        return (
          <Pressable
            key={option.key}
            role="tab"
            aria-selected={selected}
            hitSlop={compact ? { top: 6, bottom: 6 } : undefined}
            onPress={() => onChange(option.key)}
            style={[styles.segment, compact && styles.compact, selected && styles.selected]}
          >
            <Text variant="label" tone={selected ? 'primary' : 'secondary'} style={selected && styles.selectedLabel}>
              {option.label}
            </Text>
          </Pressable>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  track: {
    flexDirection: 'row',
    alignSelf: 'flex-start',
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

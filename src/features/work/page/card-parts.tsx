import type { ReactNode } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { space, Text } from '@/ui';

export type SectionTitleProps = { icon?: ReactNode; title: string; right?: ReactNode };

export function SectionTitle({ icon, title, right }: SectionTitleProps) {
  return (
    <View style={styles.sectionTitle}>
      {icon}
      <Text variant="listTitle" role="heading" style={styles.title}>
        {title}
      </Text>
      {right}
    </View>
  );
}

export type FactRowProps = {
  icon?: ReactNode;
  label: string;
  value: string;
  /** Makes the value a link. */
  onPress?: () => void;
  /** Gives a long value the whole width below its label. */
  multiline?: boolean;
};

export function FactRow({ icon, label, value, onPress, multiline = false }: FactRowProps) {
  const text = (
    <Text
      tone={onPress ? 'brand' : 'primary'}
      numberOfLines={multiline ? undefined : 2}
      style={!multiline && styles.right}
    >
      {value}
    </Text>
  );
  return (
    <View style={[styles.fact, multiline && styles.stacked]}>
      <View style={styles.label}>
        {icon}
        <Text tone="secondary">{label}</Text>
      </View>
      {onPress ? (
        <Pressable role="link" hitSlop={8} onPress={onPress} style={styles.value}>
          {text}
        </Pressable>
      ) : (
        <View style={styles.value}>{text}</View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  sectionTitle: { flexDirection: 'row', alignItems: 'center', minHeight: 32, gap: space.m },
  title: { flex: 1, fontWeight: '600' },
  fact: {
    flexDirection: 'row',
    justifyContent: 'space-between',
    minHeight: 36,
    gap: space.l,
    paddingVertical: space.s,
  },
  stacked: { flexDirection: 'column', justifyContent: 'flex-start', gap: space.xs },
  label: { flexDirection: 'row', alignItems: 'center', alignSelf: 'flex-start', gap: space.s },
  value: { flexShrink: 1 },
  right: { textAlign: 'right' },
});

import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { space, Text } from '@/ui';

export type FactProps = { label: string; value?: string | null; style?: StyleProp<ViewStyle> };

/** A label and its value on a detail page; two of them share a row. */
export function Fact({ label, value, style }: FactProps) {
  return (
    <View style={[styles.fact, style]}>
      <Text variant="label" tone="tertiary">
        {label}
      </Text>
      <Text selectable>{value || '—'}</Text>
    </View>
  );
}

const styles = StyleSheet.create({ fact: { flex: 1, minWidth: '45%', gap: space.xxs } });

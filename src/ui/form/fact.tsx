import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useLocale } from '@/i18n/locale';
import { HAS_LONG_WORDS } from '@/i18n/ui-locale';
import { space, Text, useTextWidth } from '@/ui';

export type FactProps = {
  label: string;
  /** A text can be selected. */
  value?: ReactNode;
  /** The label stands in a column of its own, in place of above the value. */
  beside?: boolean;
  style?: StyleProp<ViewStyle>;
};

/** What is known of something. */
export function Fact({ label, value, beside = false, style }: FactProps) {
  const width = useTextWidth(HAS_LONG_WORDS[useLocale()] ? 92 : 72);
  return (
    <View style={[beside ? styles.beside : styles.above, style]}>
      <Text variant="label" tone="tertiary" style={beside && [styles.label, { width }]}>
        {label}
      </Text>
      {value && typeof value !== 'string' ? (
        <View style={styles.value}>{value}</View>
      ) : (
        <Text selectable style={beside && styles.value}>
          {value || '—'}
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  above: { gap: space.xxs },
  beside: { flexDirection: 'row', gap: space.l },
  // Level with the first line of the value.
  label: { flexShrink: 0, lineHeight: 20 },
  // Also for an address, which the browser would not break otherwise.
  value: { flex: 1, minWidth: 0 },
});

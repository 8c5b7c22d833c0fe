import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Text } from './text';
import { color, space } from './tokens';

export type SectionProps = { title?: string; children: ReactNode; style?: StyleProp<ViewStyle> };

/** A titled block of rows. */
export function Section({ title, children, style }: SectionProps) {
  return (
    <View style={[styles.section, style]}>
      {title ? (
        <Text variant="label" tone="tertiary" style={styles.title}>
          {title}
        </Text>
      ) : null}
      <View style={styles.body}>{children}</View>
    </View>
  );
}

const styles = StyleSheet.create({
  section: { marginTop: space.l },
  title: { paddingHorizontal: space.gutter, paddingBottom: space.s },
  body: {
    backgroundColor: color.surface,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderColor: color.divider,
  },
});

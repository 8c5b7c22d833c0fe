import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { color, radius, shadow, space } from '@/ui';

export type CardProps = { children: ReactNode; style?: StyleProp<ViewStyle>; padded?: boolean };

export function Card({ children, style, padded = true }: CardProps) {
  return <View style={[styles.card, padded && styles.padded, style]}>{children}</View>;
}

const styles = StyleSheet.create({
  card: { backgroundColor: color.surface, borderRadius: radius.card, ...shadow.card },
  padded: { padding: space.xl },
});

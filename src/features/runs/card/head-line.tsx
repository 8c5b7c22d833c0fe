import { ActivityIndicator, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { color, space, Text } from '@/ui';
import { ongoing } from '../run-texts';

/** Who is doing what just now, also read out as it goes on. */
export function OngoingLine({ text, style }: { text: string; style: StyleProp<ViewStyle> }) {
  const line = ongoing(text);
  return (
    <View accessible aria-live="polite" aria-label={line} style={[headLine, style]}>
      <ActivityIndicator size="small" color={color.textTertiary} style={styles.spinner} />
      <Text variant="bodyStrong" tone="secondary" numberOfLines={1} style={styles.text}>
        {line}
      </Text>
    </View>
  );
}

/** Tells by its colour how something went. */
export const StateDot = ({ ink }: { ink: string }) => <View style={[styles.dot, { backgroundColor: ink }]} />;

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  spinner: { transform: [{ scale: 0.8 }] },
  text: { flexShrink: 1 },
  dot: { width: 8, height: 8, borderRadius: 4 },
});

export const headLine = styles.line;

import { StyleSheet, View } from 'react-native';
import { Text } from './text';
import { color, radius, space, statusInk } from './tokens';

export type PillTone = 'brand' | keyof typeof statusInk;

/** A tinted tag that names the state of something. */
export function Pill({ label, tone = 'neutral' }: { label: string; tone?: PillTone }) {
  const ink = tone === 'brand' ? color.brand : statusInk[tone];
  return (
    <View style={[styles.pill, { backgroundColor: `${ink}14`, borderColor: `${ink}29` }]}>
      <Text variant="label" style={[styles.pillLabel, { color: ink }]}>
        {label}
      </Text>
    </View>
  );
}

/** Marks something unread or pending. */
export function Dot({ tone = 'unread' }: { tone?: 'unread' | 'pending' }) {
  return <View style={[styles.dot, tone === 'unread' && styles.unread]} />;
}

const styles = StyleSheet.create({
  pill: {
    alignSelf: 'flex-start',
    paddingHorizontal: space.m,
    paddingVertical: space.xxs,
    borderRadius: radius.tag,
    borderWidth: StyleSheet.hairlineWidth,
  },
  pillLabel: { fontWeight: '500' },
  dot: { width: 8, height: 8, borderRadius: 4, backgroundColor: color.brandSecondary },
  unread: { backgroundColor: color.unread },
});

import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { color, radius, space, Text } from '@/ui';

export type RepliesProps = {
  items: readonly { key: string; name: string; meta: string; text: string }[];
  empty: string;
};

/** What people wrote about an object. */
export function Replies({ items, empty }: RepliesProps) {
  if (!items.length) return <Text tone="tertiary">{empty}</Text>;
  return (
    <View style={styles.replies}>
      {items.map(({ key, name, meta, text }) => (
        <View key={key} style={styles.lines}>
          <View style={styles.author}>
            <Text variant="label" tone="secondary" numberOfLines={1} style={styles.name}>
              {name}
            </Text>
            <Text variant="label" tone="tertiary">
              {meta}
            </Text>
          </View>
          <Text selectable>{text}</Text>
        </View>
      ))}
    </View>
  );
}

const DOTS: Record<string, string> = { done: color.success, rejected: color.danger, waiting: color.brand };

export type TimelineProps = {
  items: readonly {
    key: string;
    text: string;
    meta?: string | null;
    note?: string | null;
    /** "done", "rejected" and "waiting" have colours of their own. */
    state?: string;
    children?: ReactNode;
  }[];
  empty?: string;
};

/** What happened to an object, or is to happen, one below the other. */
export function Timeline({ items, empty }: TimelineProps) {
  if (!items.length) return empty ? <Text tone="tertiary">{empty}</Text> : null;
  return (
    <View>
      {items.map(({ key, text, meta, note, state, children }, index) => {
        const isLast = index === items.length - 1;
        return (
          <View key={key} style={styles.entry}>
            <View style={styles.rail}>
              <View style={[styles.dot, { backgroundColor: (state && DOTS[state]) || color.borderStrong }]} />
              {!isLast && <View style={styles.line} />}
            </View>
            <View style={[styles.lines, styles.fill, !isLast && styles.spaced]}>
              <Text>{text}</Text>
              {meta ? (
                <Text variant="label" tone="tertiary">
                  {meta}
                </Text>
              ) : null}
              {note ? (
                <Text variant="label" tone="secondary">
                  {note}
                </Text>
              ) : null}
              {children}
            </View>
          </View>
        );
      })}
    </View>
  );
}

const DOT = 8;

const styles = StyleSheet.create({
  replies: { gap: space.l },
  lines: { gap: space.xxs },
  fill: { flex: 1 },
  author: { flexDirection: 'row', gap: space.m },
  name: { flexShrink: 1, fontWeight: '600' },
  entry: { flexDirection: 'row', gap: space.l },
  rail: { width: DOT, alignItems: 'center' },
  // Level with the middle of the first line.
  dot: { width: DOT, height: DOT, marginTop: 7, borderRadius: radius.pill },
  line: { flex: 1, width: 1, marginTop: space.xs, marginBottom: -3, backgroundColor: color.divider },
  spaced: { paddingBottom: space.l },
});

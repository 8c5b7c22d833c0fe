import Ionicons from '@expo/vector-icons/Ionicons';
import { type ReactNode, useState } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { color, HIT, space, Text, useTextWidth } from '@/ui';
import { Panel } from '@/ui/form';

/** A text that can be selected, or what a caller made of it. */
function Content({ children }: { children: ReactNode }) {
  return typeof children === 'string' ? <Text selectable>{children}</Text> : children;
}

export type FactsProps = { items: readonly { key: string; label: string; value: ReactNode }[] };

/** What is known of an object, line by line. */
export function Facts({ items }: FactsProps) {
  const width = useTextWidth(72);
  if (!items.length) return null;
  return (
    <Panel>
      {items.map(({ key, label, value }) => (
        <View key={key} style={styles.fact}>
          <Text variant="label" tone="tertiary" style={[styles.factLabel, { width }]}>
            {label}
          </Text>
          <View style={styles.fill}>
            <Content>{value}</Content>
          </View>
        </View>
      ))}
    </Panel>
  );
}

export type BlockProps = { title?: string; right?: ReactNode; children: ReactNode };

/** A part of an object's page, with a title if it needs one. */
export function Block({ title, right, children }: BlockProps) {
  return (
    <Panel>
      <View style={[styles.body, !title && styles.untitled]}>
        {title ? (
          <View style={styles.title}>
            <Text variant="bodyStrong" role="heading" style={styles.fill}>
              {title}
            </Text>
            {right}
          </View>
        ) : null}
        {children}
      </View>
    </Panel>
  );
}

export type CollapsibleProps = {
  title: string;
  /** Whether there is anything to show; decides at first whether it is open, unless `defaultOpen` does. */
  filled: boolean;
  /** Said when there is nothing. */
  empty: string;
  defaultOpen?: boolean;
  children: ReactNode;
};

/** A part of an object's page that can be put away. */
export function Collapsible({ title, filled, empty, defaultOpen, children }: CollapsibleProps) {
  const [open, setOpen] = useState(defaultOpen ?? filled);
  return (
    <Panel padded={false}>
      <View>
        <Pressable
          role="button"
          aria-expanded={open}
          onPress={() => setOpen(!open)}
          style={({ pressed }) => [styles.title, styles.padded, pressed && styles.pressed]}
        >
          <Text variant="bodyStrong" style={styles.fill}>
            {title}
          </Text>
          <Ionicons name={open ? 'chevron-down' : 'chevron-forward'} size={16} color={color.textTertiary} />
        </Pressable>
        {open && (
          <View style={[styles.body, styles.padded]}>
            {filled ? <Content>{children}</Content> : <Text tone="tertiary">{empty}</Text>}
          </View>
        )}
      </View>
    </Panel>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  fact: { flexDirection: 'row', gap: space.l, paddingVertical: space.l },
  factLabel: { lineHeight: 21 },
  body: { gap: space.m, paddingBottom: space.l },
  untitled: { paddingTop: space.l },
  title: { flexDirection: 'row', alignItems: 'center', minHeight: HIT, gap: space.m },
  padded: { paddingHorizontal: space.l },
  pressed: { backgroundColor: color.bgHover },
});

import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { HIT, space, Text } from '@/ui';
import { Fact, Panel } from '@/ui/form';

export type FactsProps = { items: readonly { key: string; label: string; value: ReactNode }[] };

/** What is known of an object, line by line. */
export function Facts({ items }: FactsProps) {
  if (!items.length) return null;
  return (
    <Panel>
      {items.map(({ key, ...fact }) => (
        <Fact key={key} beside {...fact} style={styles.fact} />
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

const styles = StyleSheet.create({
  fill: { flex: 1 },
  fact: { paddingVertical: space.l },
  body: { gap: space.m, paddingBottom: space.l },
  untitled: { paddingTop: space.l },
  title: { flexDirection: 'row', alignItems: 'center', minHeight: HIT, gap: space.m },
});

import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { HIT, space, Text } from '@/ui';
import { Fact } from './fact';
import { Panel } from './panel';

export type FactItem = {
  key: string;
  label: string;
  value: ReactNode;
  /** Takes a row of its own where others share one. */
  isWide?: boolean;
};

export type FactsProps = {
  items: readonly FactItem[];
  /** Two share a row, on the card that they stand on, in place of one line each on a panel of their own. */
  paired?: boolean;
};

/** What is known of an object. */
export function Facts({ items, paired = false }: FactsProps) {
  if (!items.length) return null;
  const facts = items.map(({ key, isWide, ...fact }) => (
    <Fact key={key} beside={!paired} {...fact} style={paired ? [styles.half, isWide && styles.wide] : styles.line} />
  ));
  return paired ? <View style={styles.pairs}>{facts}</View> : <Panel>{facts}</Panel>;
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
  line: { paddingVertical: space.l },
  pairs: { flexDirection: 'row', flexWrap: 'wrap', gap: space.l },
  half: { flex: 1, minWidth: '45%' },
  wide: { minWidth: '100%' },
  body: { gap: space.m, paddingBottom: space.l },
  untitled: { paddingTop: space.l },
  title: { flexDirection: 'row', alignItems: 'center', minHeight: HIT, gap: space.m },
});

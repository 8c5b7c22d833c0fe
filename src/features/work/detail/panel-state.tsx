import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { LeftAbout } from '@/core/form/left-about';
import { type Load, LoadState, ReadFailure, useShown } from '@/core/query/load-state';
import { space } from '@/ui';

export type PanelStateProps<Item> = {
  /** The object's own address. */
  path: string;
  query: Load & { data: Item | undefined };
  /** Said when the object is gone, or hidden from the person. */
  missing: string;
  failed: string;
  children: (item: Item) => ReactNode;
};

/** What a sheet shows of an object. */
export function PanelState<Item>({ path, children, ...load }: PanelStateProps<Item>) {
  const item = useShown(load.query);
  if (item !== undefined)
    return (
      <View style={styles.panel}>
        {children(item)}
        <ReadFailure query={load.query} />
      </View>
    );
  return (
    <View style={styles.state}>
      <LoadState {...load} />
      <LeftAbout path={path} query={load.query} />
    </View>
  );
}

const styles = StyleSheet.create({
  panel: { gap: space.l },
  state: { minHeight: 240 },
});

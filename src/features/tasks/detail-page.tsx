import { type ReactNode, useRef } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { useListGap } from '@/core/busy/pill-room';
import { LeftAbout } from '@/core/form/left-about';
import { type Load, LoadState, ReadFailure, useShown } from '@/core/query/load-state';
import { useFieldInSight } from '@/platform/field-in-sight';
import { KeyboardAvoidingView } from '@/platform/keyboard';
import { keepsWriting } from '@/platform/text-field';
import { space } from '@/ui';

export type DetailPageProps<Shown> = {
  /** The object's own address. */
  path: string;
  query: Load & { data: Shown | undefined };
  /** Said when the object is gone, or not for this person. */
  missing: string;
  /** Said when it can't be fetched. */
  failed: string;
  /** Draws the cards of the page. */
  children: (shown: Shown) => ReactNode;
};

/** The page of a task or a request, on which one can also write. */
export function DetailPage<Shown>({ path, children, ...load }: DetailPageProps<Shown>) {
  const shown = useShown(load.query);
  const bottom = useListGap();
  const page = useRef<ScrollView>(null);
  const inSight = useFieldInSight(page);
  if (shown === undefined)
    return (
      <>
        <LoadState {...load} />
        <LeftAbout path={path} query={load.query} />
      </>
    );
  return (
    <KeyboardAvoidingView behavior="padding" style={styles.fill}>
      <ScrollView
        ref={page}
        {...keepsWriting}
        {...inSight}
        contentContainerStyle={[styles.page, { paddingBottom: bottom }]}
      >
        {children(shown)}
        <ReadFailure query={load.query} />
      </ScrollView>
    </KeyboardAvoidingView>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  page: { gap: space.l, padding: space.gutter },
});

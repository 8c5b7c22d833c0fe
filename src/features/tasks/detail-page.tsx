import type { UseQueryResult } from '@tanstack/react-query';
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { useListGap } from '@/core/busy/pill-room';
import { isMissing } from '@/core/http/failures';
import { KeyboardAvoidingView } from '@/platform/keyboard';
import { Empty, ErrorState, Loading, space } from '@/ui';

export type DetailPageProps<Shown> = {
  query: UseQueryResult<Shown, unknown>;
  /** Said when the object is gone, or not for this person. */
  missing: string;
  /** Said when it can't be fetched. */
  failed: string;
  /** Draws the cards of the page. */
  children: (shown: Shown) => ReactNode;
};

/** The page of a task or a request, on which one can also write. */
export function DetailPage<Shown>({ query, missing, failed, children }: DetailPageProps<Shown>) {
  const { data, error, refetch } = query;
  const bottom = useListGap();
  // The device may still hold what the site has deleted.
  if (isMissing(error)) return <Empty title={missing} />;
  if (data === undefined) return error ? <ErrorState message={failed} onRetry={() => void refetch()} /> : <Loading />;
  return (
    <KeyboardAvoidingView behavior="padding" style={styles.fill}>
      <ScrollView
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode="on-drag"
        contentContainerStyle={[styles.page, { paddingBottom: bottom }]}
      >
        {children(data)}
      </ScrollView>
    </KeyboardAvoidingView>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  page: { gap: space.l, padding: space.gutter },
});

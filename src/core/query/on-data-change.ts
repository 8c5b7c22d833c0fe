import { hashKey, type QueryKey } from '@tanstack/react-query';
import { queryClient } from './query-client';

/** Tells of each change to what a query holds, whoever makes it. What it begins with is none: the device may have kept that. */
export function onDataChange<Data>(queryKey: QueryKey, listener: (data: Data, before: Data) => void): () => void {
  const hash = hashKey(queryKey);
  let known: Data | undefined;
  return queryClient.getQueryCache().subscribe(({ query }) => {
    if (query.queryHash !== hash) return;
    const before = known;
    known = query.state.data as Data | undefined;
    if (before && known && before !== known) listener(known, before);
  });
}

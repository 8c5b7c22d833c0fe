import { QueryClient, type QueryKey } from '@tanstack/react-query';
import { isUnanswered } from '@/core/http/failures';
import { fetchAnew } from './fetch-anew';
import { forgetStoredCache } from './stored-cache';

declare module '@tanstack/react-query' {
  interface Register {
    /** `persist: false` keeps a query's data off the device; `toStore` takes out of it what is worth storing. */
    queryMeta: { persist?: boolean; toStore?: (data: unknown) => unknown };
  }
}

/** Everything that screens know of the site. */
export const queryClient = new QueryClient({
  defaultOptions: {
    queries: {
      staleTime: 30_000,
      gcTime: 86_400_000,
      // Neither a refusal nor an answer that can't be read goes better next time.
      retry: (failures, error) => failures < 3 && isUnanswered(error),
      retryDelay: (failures) => Math.min(1000 * 2 ** failures, 8000),
      // A call without a connection fails soon enough by itself; a paused one would never tell anybody.
      networkMode: 'always',
      refetchOnWindowFocus: false,
    },
  },
});

/** Asks again for what is on screen and could not be read for want of a line, also while that waits for its next try. */
export const retryFailedReads = (): Promise<void> =>
  fetchAnew(queryClient, {
    type: 'active',
    predicate: ({ state }) => isUnanswered(state.fetchFailureReason),
  });

/** Empties the cache, but for exactly the key to `keep`, and deletes its stored copy. */
export async function clearQueryCache({ keep }: { keep?: QueryKey } = {}): Promise<void> {
  const kept = JSON.stringify(keep);
  queryClient.removeQueries({ predicate: ({ queryKey }) => JSON.stringify(queryKey) !== kept });
  await forgetStoredCache();
}

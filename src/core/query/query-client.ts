import { QueryClient, type QueryKey } from '@tanstack/react-query';
import { request } from '@/core/http/client';
import { isUnanswered } from '@/core/http/failures';
import { fetchAnew } from './fetch-anew';
import { forgetStoredCache } from './stored-cache';

declare module '@tanstack/react-query' {
  interface Register {
    /**
     * `persist: false` keeps a query's data off the device; `toStore` takes out of it what is worth storing. Until
     * `neededUntil` it is stored before all else, as what people look for when they start the app without a line, and
     * what is needed longer before what is needed less.
     * `isPublic` is what a site tells anybody: it outlives a sign-out, since whoever signs in next waits for it.
     */
    queryMeta: {
      persist?: boolean;
      toStore?: (data: unknown) => unknown;
      neededUntil?: number;
      isPublic?: boolean;
    };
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

const LOOK_MS = 5000;
const MOST_MS = 60_000;

const isLineMissed = (): boolean =>
  queryClient
    .getQueryCache()
    .findAll({ type: 'active' })
    .some(({ state }) => isUnanswered(state.error));

/** Whether the site answers at all. */
export const isSiteHeard = (): Promise<boolean> =>
  request('GET', '/site').then(
    () => true,
    (error) => !isUnanswered(error),
  );

/**
 * Does so by itself once there is a line, until the returned function is called: a short cut fails what is read
 * meanwhile, and may be over before the socket has noticed it.
 */
export function watchForLine(): () => void {
  let waitMs = LOOK_MS;
  let isOver = false;
  let clock = setTimeout(look, waitMs);
  async function look() {
    if (!isLineMissed()) waitMs = LOOK_MS;
    else if (await isSiteHeard()) {
      await retryFailedReads();
      // Where that was in vain, it isn't for want of a line.
      waitMs = Math.min(2 * waitMs, MOST_MS);
    }
    if (!isOver) clock = setTimeout(look, waitMs);
  }
  return () => {
    isOver = true;
    clearTimeout(clock);
  };
}

/** Empties the cache, but for exactly the key to `keep` and what anybody may know, and deletes its stored copy. */
export async function clearQueryCache({ keep }: { keep?: QueryKey } = {}): Promise<void> {
  const kept = JSON.stringify(keep);
  queryClient.removeQueries({
    predicate: ({ queryKey, meta }) => JSON.stringify(queryKey) !== kept && !meta?.isPublic,
  });
  await forgetStoredCache();
}

import { QueryClient, type QueryKey } from '@tanstack/react-query';
import {
  type Persister,
  persistQueryClientRestore,
  persistQueryClientSave,
} from '@tanstack/react-query-persist-client';
import { ApiError } from '@/core/http/client';
import { getServer } from '@/core/site/site-store';
import { storage } from '@/platform/storage';

declare module '@tanstack/react-query' {
  interface Register {
    /** `persist: false` keeps a query's data off the device. */
    queryMeta: { persist?: boolean };
  }
}

const DAY_MS = 86_400_000;
const SAVE_EVERY_MS = 2000;
/** Raise it when stored data of an older version would no longer be understood. */
const BUSTER = '2026-10-18';

const isRefusal = (error: unknown): boolean => error instanceof ApiError && error.status >= 400 && error.status < 500;

/** Everything that screens know of the site. */
export const queryClient = new QueryClient({
  defaultOptions: {
    queries: {
      staleTime: 30_000,
      gcTime: DAY_MS,
      retry: (failures, error) => failures < 3 && !isRefusal(error),
      retryDelay: (failures) => Math.min(1000 * 2 ** failures, 8000),
      // A call without a connection fails soon enough by itself; a paused one would never tell anybody.
      networkMode: 'always',
      refetchOnWindowFocus: false,
    },
    mutations: { networkMode: 'always' },
  },
});

const storageKey = (): string => `vl.query-cache:${getServer().id}`;

/** Each step asks anew which site is current, so that none ever reads or writes another one's copy. */
const persister: Persister = {
  persistClient: (client) => storage.set(storageKey(), JSON.stringify(client)),
  restoreClient: async () => JSON.parse((await storage.get(storageKey())) ?? 'null') ?? undefined,
  removeClient: () => storage.remove(storageKey()),
};

/** Fills the cache with what was on the screens last time. */
export const restoreQueryCache = (): Promise<void> =>
  persistQueryClientRestore({ queryClient, persister, buster: BUSTER, maxAge: DAY_MS }).catch(() => {});

const save = (): Promise<void> =>
  persistQueryClientSave({
    queryClient,
    persister,
    buster: BUSTER,
    dehydrateOptions: {
      shouldDehydrateMutation: () => false,
      shouldDehydrateQuery: (query) => query.state.status === 'success' && query.meta?.persist !== false,
    },
  }).catch(() => {});

/** Writes the cache at most every two seconds. What is written is taken at the time of writing, as is the site. */
export function saveQueryCacheOnChange(): () => void {
  let timer: ReturnType<typeof setTimeout> | null = null;
  const stop = queryClient.getQueryCache().subscribe(({ type }) => {
    if (type !== 'added' && type !== 'removed' && type !== 'updated') return;
    timer ??= setTimeout(() => {
      timer = null;
      void save();
    }, SAVE_EVERY_MS);
  });
  return () => {
    stop();
    clearTimeout(timer ?? undefined);
  };
}

/** Deletes the current site's stored copy. */
export const forgetStoredCache = async (): Promise<void> => {
  await storage.remove(storageKey()).catch(() => {});
};

/** Empties the cache, but for exactly the key to `keep`, and deletes its stored copy. */
export async function clearQueryCache({ keep }: { keep?: QueryKey } = {}): Promise<void> {
  if (keep) {
    const kept = JSON.stringify(keep);
    queryClient.removeQueries({ predicate: (query) => JSON.stringify(query.queryKey) !== kept });
    queryClient.getMutationCache().clear();
  } else {
    queryClient.clear();
  }
  await forgetStoredCache();
}

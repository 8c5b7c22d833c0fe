import { dehydrate, type Query, type QueryClient } from '@tanstack/react-query';
import { type PersistedClient, persistQueryClientRestore } from '@tanstack/react-query-persist-client';
import { CLIENT_VERSION } from '@/core/http/client';
import { isMissing } from '@/core/http/failures';
import { getServer } from '@/core/site/site-store';
import { storage } from '@/platform/storage';

const SAVE_EVERY_MS = 2000;
const MAX_AGE_MS = 86_400_000;
/** Android's store hands back 2 MB in one piece at most, and a character takes up to three bytes. */
const MAX_LENGTH = 600_000;

// Every step asks anew which site is current, so that none reads or writes another one's copy.
const storageKey = (): string => `vl.query-cache:${getServer().id}`;

/** Deletes the current site's copy. */
export const forgetStoredCache = (): Promise<void> => storage.remove(storageKey()).catch(() => {});

async function readStored(): Promise<PersistedClient | undefined> {
  const stored: PersistedClient | null = JSON.parse((await storage.get(storageKey())) ?? 'null');
  for (const { state } of stored?.clientState.queries ?? []) {
    // The clock was ahead at the time, and the data would pass for fresh until it catches up.
    if (state.dataUpdatedAt > Date.now()) Object.assign(state, { dataUpdatedAt: 0, isInvalidated: true });
  }
  return stored ?? undefined;
}

/** Fills the cache with what the screens showed last time. */
export const restoreCache = (queryClient: QueryClient): Promise<void> =>
  persistQueryClientRestore({
    queryClient,
    // Another version may know the records in another form.
    buster: CLIENT_VERSION,
    maxAge: MAX_AGE_MS,
    persister: {
      persistClient: () => {},
      restoreClient: readStored,
      removeClient: forgetStoredCache,
    },
  }).catch(() => {});

/**
 * Writes the cache some time after a change. What is written is taken at that moment, as is the site: data taken
 * earlier could be that of a user, or a site, that was left since.
 */
export function saveCacheOnChange(queryClient: QueryClient): () => void {
  let timer: ReturnType<typeof setTimeout> | null = null;
  const save = () => {
    timer = null;
    storage.set(storageKey(), storedText(queryClient)).catch(() => {});
  };
  const stop = queryClient.getQueryCache().subscribe(({ type, query }) => {
    if (query.meta?.persist === false) return;
    if (type === 'added' || type === 'removed' || type === 'updated') timer ??= setTimeout(save, SAVE_EVERY_MS);
  });
  return () => {
    stop();
    clearTimeout(timer ?? undefined);
  };
}

/** Also what could not be read again, say for want of a line, unless it was taken away from this person. */
const isStored = ({ state, meta }: Query): boolean =>
  state.data !== undefined && !isMissing(state.error) && meta?.persist !== false;

/** The cache as the library would write it: the newest data first, as much as the store takes. */
function storedText(queryClient: QueryClient): string {
  const { queries } = dehydrate(queryClient, {
    shouldDehydrateQuery: isStored,
    shouldDehydrateMutation: () => false,
  });
  queries.sort((a, b) => b.state.dataUpdatedAt - a.state.dataUpdatedAt);
  const texts: string[] = [];
  let length = 0;
  for (const { state, ...query } of queries) {
    const data = query.meta?.toStore ? query.meta.toStore(state.data) : state.data;
    // What is there only in part is never taken for all that there is: the next start asks for the rest at once.
    const isInvalidated = state.isInvalidated || state.status === 'error' || data !== state.data;
    const kept = { ...state, data, isInvalidated, status: 'success', error: null };
    const text = JSON.stringify({ ...query, state: kept });
    if (length + text.length > MAX_LENGTH) continue;
    length += text.length;
    texts.push(text);
  }
  return `{"buster":"${CLIENT_VERSION}","timestamp":${Date.now()},"clientState":{"mutations":[],"queries":[${texts.join()}]}}`;
}

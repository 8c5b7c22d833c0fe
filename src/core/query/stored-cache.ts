import { dehydrate, type Query, type QueryClient } from '@tanstack/react-query';
import { type PersistedClient, persistQueryClientRestore } from '@tanstack/react-query-persist-client';
import { isMissing } from '@/core/http/failures';
import { getServer } from '@/core/site/site-store';
import { device } from '@/platform/device';
import { storage } from '@/platform/storage';

const SAVE_EVERY_MS = 2000;
const MAX_AGE_MS = 86_400_000;
/** Android's store hands back 2 MB in one piece at most, and a character takes up to three bytes. */
const MAX_LENGTH = 600_000;

/** For a query's `neededUntil`; unlike infinity, JSON can hold it. */
export const ALWAYS = Number.MAX_VALUE;

// Every step asks anew which site is current, so that none reads or writes another one's copy.
const storageKey = (): string => `vl.query-cache:${getServer().id}`;

let holdsStored = false;
/** Whether the cache may hold what an earlier run has stored. */
export const holdsStoredData = (): boolean => holdsStored;

/** Deletes the current site's copy. */
export async function forgetStoredCache(): Promise<void> {
  holdsStored = false;
  await storage.remove(storageKey()).catch(() => {});
}

async function readStored(): Promise<PersistedClient | undefined> {
  const stored: PersistedClient | null = JSON.parse((await storage.get(storageKey())) ?? 'null');
  // Nobody heard what happened since. As old as can be, it is asked for anew, but for what never changes again.
  for (const { state } of stored?.clientState.queries ?? []) state.dataUpdatedAt = 0;
  holdsStored = stored !== null;
  return stored ?? undefined;
}

/** Fills the cache with what the screens showed last time. */
export async function restoreCache(queryClient: QueryClient): Promise<void> {
  try {
    const [build, stored] = await Promise.all([device.build(), readStored()]);
    const persister = { persistClient: () => {}, restoreClient: () => stored, removeClient: forgetStoredCache };
    // Another build may know the records in another form.
    await persistQueryClientRestore({ queryClient, buster: build, maxAge: MAX_AGE_MS, persister });
  } catch {
    // What can't be read now can't be read at the next start either.
    await forgetStoredCache();
  }
}

/**
 * Writes the cache some time after a change. What is written is taken at that moment, as is the site: data taken
 * earlier could be that of a user, or a site, that was left since.
 */
export function saveCacheOnChange(queryClient: QueryClient): () => void {
  let timer: ReturnType<typeof setTimeout> | null = null;
  const save = async () => {
    timer = null;
    const build = await device.build();
    await storage.set(storageKey(), storedText(queryClient, build));
  };
  const saveSoon = () => void save().catch(() => {});
  const stop = queryClient.getQueryCache().subscribe(({ type, query }) => {
    if (query.meta?.persist === false) return;
    if (type === 'added' || type === 'removed' || type === 'updated') timer ??= setTimeout(saveSoon, SAVE_EVERY_MS);
  });
  return () => {
    stop();
    clearTimeout(timer ?? undefined);
  };
}

/** Also what could not be read again, say for want of a line, unless it was taken away from this person. */
const isStored = ({ state, meta }: Query): boolean =>
  state.data !== undefined && !isMissing(state.error) && meta?.persist !== false;

type DataText = { text: string; isPart: boolean };

/** Most data is still the same at the next save: what it reads as is kept for as long as it is. */
const known = new WeakMap<object, DataText>();

function dataText(all: unknown, toStore = (data: unknown) => data): DataText {
  const before = known.get(Object(all));
  if (before) return before;
  const data = toStore(all);
  const made = { text: JSON.stringify(data), isPart: data !== all };
  known.set(Object(all), made);
  return made;
}

/** The cache as the library would write it: what is needed longest first, then the newest data, as much as the store takes. */
function storedText(queryClient: QueryClient, build: string): string {
  const { queries } = dehydrate(queryClient, {
    shouldDehydrateQuery: isStored,
    shouldDehydrateMutation: () => false,
  });
  const now = Date.now();
  const neededFor = ({ meta }: (typeof queries)[number]) => Math.max(0, (meta?.neededUntil ?? 0) - now);
  queries.sort((a, b) => neededFor(b) - neededFor(a) || b.state.dataUpdatedAt - a.state.dataUpdatedAt);
  const texts: string[] = [];
  let length = 0;
  for (const { state, ...query } of queries) {
    const { data, ...rest } = state;
    const { text: dataAsText, isPart } = dataText(data, query.meta?.toStore);
    // What is there only in part is never taken for all that there is: the next start asks for the rest at once.
    const isInvalidated = state.isInvalidated || state.status === 'error' || isPart;
    const stateAsText = JSON.stringify({ ...rest, isInvalidated, status: 'success', error: null });
    const text = `{"state":{"data":${dataAsText},${stateAsText.slice(1)},${JSON.stringify(query).slice(1)}`;
    if (length + text.length > MAX_LENGTH) continue;
    length += text.length;
    texts.push(text);
  }
  const head = `"buster":${JSON.stringify(build)},"timestamp":${now}`;
  return `{${head},"clientState":{"mutations":[],"queries":[${texts.join()}]}}`;
}

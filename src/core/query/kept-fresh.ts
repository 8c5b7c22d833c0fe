import { hashKey, type Query, type QueryKey, useQueryClient } from '@tanstack/react-query';
import { NavigationContext } from 'expo-router/react-navigation';
import { useContext, useEffect, useEffectEvent } from 'react';
import type { ServerEvent } from '@/contracts/realtime';
import { useServerEvents, useSocketReconnect } from '@/core/socket/socket-hooks';
import { catchUp, fetchAnew, markOutdated } from './fetch-anew';

type KeptFreshOptions = {
  /** For news that come in bursts: how long the first one waits for the others, to be fetched with them. */
  paceMs?: number;
  /** Only this entry, without those whose keys begin alike. */
  exact?: boolean;
  /** For what also changes without a word: fetched whenever its screen comes to the front, once it is so old. */
  oldAfterMs?: number;
};

/**
 * Keeps what stands below a key as the site has it while its caller shows: fetches it anew at news of it, and at every
 * connect, as nobody heard what was told before that.
 */
export function useKeptFresh(
  queryKey: QueryKey,
  isNews: (event: ServerEvent) => boolean,
  { paceMs, exact, oldAfterMs }: KeptFreshOptions = {},
): void {
  const client = useQueryClient();
  const filters = { queryKey, exact };
  const name = hashKey([queryKey, exact]);
  const fetchNow = () => void fetchAnew(client, filters, { hidesOld: !paceMs });

  useServerEvents((event) => {
    if (!isNews(event)) return;
    if (!paceMs) return fetchNow();
    markOutdated(client, filters);
    atPace(name, paceMs, fetchNow);
  });
  useSocketReconnect(() => void catchUp(client, filters));
  useComingToFront(() => {
    if (oldAfterMs === undefined) return;
    const predicate = (query: Query) => query.isStaleByTime(oldAfterMs);
    // A fetch that runs already is as good.
    void client.refetchQueries({ ...filters, predicate }, { cancelRefetch: false });
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: the name changes with what it stands for
  useEffect(() => keep(name, () => markOutdated(client, filters)), [client, name]);
}

/** Calls the handler when the screen first shows and whenever nothing covers it any more. */
function useComingToFront(handler: () => void): void {
  const onFront = useEffectEvent(handler);
  // What lies outside all screens, such as the tabs, has none.
  const screen = useContext(NavigationContext);
  useEffect(() => {
    if (screen?.isFocused()) onFront();
    return screen?.addListener('focus', () => onFront());
  }, [screen]);
}

/** What is about to be fetched, whichever screens asked for it, and also if they close meanwhile. */
const awaited = new Set<string>();

/** Unlike a debounce this shows news in time however long a burst lasts. */
function atPace(name: string, paceMs: number, fetch: () => void) {
  if (awaited.has(name)) return;
  awaited.add(name);
  setTimeout(() => {
    awaited.delete(name);
    fetch();
  }, paceMs);
}

/** How many screens listen for it. */
const keepers = new Map<string, number>();

/** Once the last screen has closed, nobody hears what becomes of it. */
function keep(name: string, loseTouch: () => void): () => void {
  keepers.set(name, (keepers.get(name) ?? 0) + 1);
  return () => {
    const others = (keepers.get(name) ?? 0) - 1;
    if (others) keepers.set(name, others);
    else {
      keepers.delete(name);
      loseTouch();
    }
  };
}

import { notifyManager, type Query, type QueryClient, type QueryFilters } from '@tanstack/react-query';

/** So many reads in a row give way to a newer one: of a busy thing, something new is told all the time. */
const MOST_GIVEN_UP = 3;
const givenUp = new WeakMap<Query, number>();

type FetchAnewOptions = {
  /** Nothing shows rather than how it was: for what can be acted on. Of a list, the old state is better than none. */
  hidesOld?: boolean;
};

/**
 * Fetches what has changed, and settles when it is there. What nobody shows is only noted, for whoever shows it next.
 * No answer from before the change stands as the last one: a read that is under way gives way to a new one or, where
 * there is nothing to show yet, is followed by it.
 */
export async function fetchAnew(
  client: QueryClient,
  filters: QueryFilters,
  { hidesOld = false }: FetchAnewOptions = {},
): Promise<void> {
  const changed = client.getQueryCache().findAll(filters);
  const underWay = new Map(changed.map((query) => [query, query.promise]));
  markOutdated(client, filters);
  // All who hear of one change do so in the same step, and share the read that begins after it.
  await null;
  const readAgain = (query: Query) => {
    const earlier = underWay.get(query);
    if (!earlier || earlier !== query.promise) return readNow(query);
    if ((hidesOld || !isFirstRead(query)) && mayGiveWay(query)) return readInstead(query);
    const follow = () => fetchAnew(client, { queryKey: query.queryKey, exact: true });
    const followed = earlier.then(follow, follow);
    // Nobody waits for what nobody shows.
    return query.isActive() ? followed : undefined;
  };
  await Promise.all(notifyManager.batch(() => changed.map(readAgain)));
}

/** At a connect: fetches what may have changed unheard. What is just being read for the first time will tell by itself. */
export const catchUp = (client: QueryClient, { predicate = () => true, ...filters }: QueryFilters): Promise<void> =>
  fetchAnew(client, {
    ...filters,
    predicate: (query) => !isFirstRead(query) && predicate(query),
  });

/** Has it fetched by whoever shows it next. */
export const markOutdated = (client: QueryClient, filters: QueryFilters): void =>
  void client.invalidateQueries({ ...filters, refetchType: 'none' });

/** There is nothing to show yet, and so far nothing has gone wrong. */
const isFirstRead = ({ state }: Query): boolean => state.status === 'pending' && state.fetchFailureCount === 0;

const mayGiveWay = (query: Query): boolean => query.isActive() && (givenUp.get(query) ?? 0) < MOST_GIVEN_UP;

function readInstead(query: Query): Promise<void> {
  givenUp.set(query, (givenUp.get(query) ?? 0) + 1);
  void query.cancel({ silent: true });
  return readNow(query);
}

async function readNow(query: Query): Promise<void> {
  if (!query.isActive() || query.isStatic()) return;
  // Whoever shows it tells of a failure.
  await query.fetch().catch(() => {});
  givenUp.delete(query);
}

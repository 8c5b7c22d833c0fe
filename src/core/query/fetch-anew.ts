import type { InvalidateQueryFilters, QueryClient } from '@tanstack/react-query';

/**
 * Fetches what has changed. Invalidating alone leaves a first fetch that is under way as it is, whose answer may be
 * from before the change: then it is asked for once more.
 */
export async function fetchAnew(client: QueryClient, filters: InvalidateQueryFilters): Promise<void> {
  const firstFetches = client
    .getQueryCache()
    .findAll({ ...filters, type: 'active', fetchStatus: 'fetching' })
    .filter(({ state }) => state.data === undefined);
  await client.invalidateQueries(filters);
  if (!firstFetches.length) return;
  await client.refetchQueries({ type: 'active', predicate: (query) => firstFetches.includes(query) });
}

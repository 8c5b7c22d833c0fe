import { type QueryClient, queryOptions, useQuery } from '@tanstack/react-query';
import { AppTaskHandleDto, EmbedToken, EnterpriseApp } from '@/contracts/apps';
import { listOf } from '@/contracts/list-of';
import { api, pathId } from '@/core/http/client';
import { fetchAnew } from '@/core/query/fetch-anew';
import { pendingKey } from '@/features/work/pending/pending.data';

const EnterpriseApps = listOf(EnterpriseApp);

const appsQuery = queryOptions({
  queryKey: ['apps', 'enterprise'],
  queryFn: () => api.get('/apps', () => EnterpriseApps),
  staleTime: 60_000,
});

/** The apps of the enterprise that the person knows of. */
export const useEnterpriseApps = (enabled = true) => useQuery({ ...appsQuery, enabled });

/** The same for a page that opens one of them, which may be new: an older list doesn't tell that there is none. */
export function useAppsToOpen() {
  const { data, isFetchedAfterMount, error, refetch } = useQuery({ ...appsQuery, refetchOnMount: 'always' });
  return { data, isCurrent: isFetchedAfterMount && !error, error, refetch };
}

export const openableApp = (apps: EnterpriseApp[] | undefined, key: string): EnterpriseApp | undefined =>
  apps?.find(
    (app) => app.key === key && app.installed && app.enabled && app.accessible && app.availability === 'available',
  );

/** Gets what lets an app's page act for the person. It is never stored. */
export const mintEmbedToken = async (appKey: string): Promise<EmbedToken> =>
  EmbedToken.parse(await api.post(`/apps/${pathId(appKey)}/embed-token`));

/** Asks where a to-do is handled. */
export const handleAppTask = async (id: string): Promise<AppTaskHandleDto> =>
  AppTaskHandleDto.parse(await api.post(`/app-tasks/${pathId(id)}/handle`));

/** Has the site ask the app what became of a to-do. Never fails: what waits is asked for anew in any case. */
export async function refreshAppTask(client: QueryClient, id: string): Promise<void> {
  if (!id) return;
  await api.post(`/app-tasks/${pathId(id)}/refresh`).catch(() => {});
  void fetchAnew(client, { queryKey: pendingKey });
}

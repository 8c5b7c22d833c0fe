import { useQuery, useQueryClient } from '@tanstack/react-query';
import { PresenceDto } from '@/contracts/conversations';
import { api } from '@/core/http/client';
import { useKeptFresh } from '@/core/query/kept-fresh';
import { useServerEvents } from '@/core/socket/socket-hooks';
import { urlPart } from '@/core/url-part';

const presenceRoot = ['people', 'presence'] as const;

/** One entry for the same people, in whatever order they are asked for. */
export const presenceKey = (ids: string) => [...presenceRoot, ids] as const;

const setOf = ({ online }: PresenceDto): ReadonlySet<string> => new Set(online);

/** With more ids the address would grow longer than servers take. */
const IDS_PER_CALL = 100;

async function fetchPresence(ids: string[]): Promise<PresenceDto> {
  const asked = urlPart(ids.slice(0, IDS_PER_CALL).join(','));
  const { online } = await api.get(`/presence?ids=${asked}`, () => PresenceDto);
  const others = ids.slice(IDS_PER_CALL);
  return { online: others.length ? [...online, ...(await fetchPresence(others)).online] : online };
}

/** Who of these people is online; undefined until it is known. The same set comes back until that changes. */
export function usePresence(employeeIds: readonly (string | null | undefined)[]): ReadonlySet<string> | undefined {
  const client = useQueryClient();
  const ids = [...new Set(employeeIds.filter(Boolean))].sort().join(',');
  const queryKey = presenceKey(ids);
  const { data } = useQuery({
    queryKey,
    queryFn: () => fetchPresence(ids.split(',')),
    select: setOf,
    enabled: ids !== '',
    staleTime: 30_000,
    refetchInterval: 60_000,
    meta: { persist: false },
  });

  useServerEvents((event) => {
    if (event.type !== 'presence.changed') return;
    const { employeeId, online } = event;
    client.setQueriesData<PresenceDto>(
      {
        queryKey: presenceRoot,
        predicate: ({ queryKey }) => String(queryKey[2]).split(',').includes(employeeId),
      },
      (known) => {
        if (!known) return undefined;
        const others = known.online.filter((id) => id !== employeeId);
        return { online: online ? [...others, employeeId] : others };
      },
    );
  });

  // The answer that is on its way may be from before.
  useKeptFresh(queryKey, ({ type }) => type === 'presence.changed' && client.isFetching({ queryKey }) > 0);

  return data;
}

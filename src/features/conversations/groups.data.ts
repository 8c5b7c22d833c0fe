import { type QueryClient, useQuery } from '@tanstack/react-query';
import type { GroupDetail } from '@/contracts/groups';
import { api, pathId } from '@/core/http/client';
import { refreshConversations } from './conversations.data';

export const groupKey = (id: string) => ['group', id] as const;

export const useGroup = (id: string | undefined) =>
  useQuery({
    queryKey: groupKey(id ?? ''),
    queryFn: () => api.get<GroupDetail>(`/groups/${pathId(id ?? '')}`),
    enabled: Boolean(id),
  });

/** Fetches anew whatever is kept of the group, the chat's own copy included, and the list that names it. */
export async function refreshGroup(client: QueryClient, id: string): Promise<void> {
  const isOfGroup = (key: readonly unknown[]) => key.includes('group') && key.includes(id);
  await Promise.all([
    client.invalidateQueries({ predicate: ({ queryKey }) => isOfGroup(queryKey) }),
    refreshConversations(client),
  ]);
}

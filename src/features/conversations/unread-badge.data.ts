import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useEffect } from 'react';
import { NotificationBadgeDto } from '@/contracts/notifications';
import { api } from '@/core/http/client';
import { showBadge } from '@/core/push/badge';
import { useInvalidateSoon } from '@/core/query/invalidate-soon';
import { useServerEvents, useSocketReconnect } from '@/core/socket/socket-hooks';

export const unreadChatsKey = ['chat-badge'] as const;

const EVENT_WINDOW_MS = 1000;

/** In how many conversations there is something unread. The app's icon shows reminders too. */
export function useUnreadChats(enabled = true): number {
  const client = useQueryClient();
  const { data } = useQuery({
    queryKey: unreadChatsKey,
    queryFn: async () => NotificationBadgeDto.parse(await api.get('/notifications/badge')),
    staleTime: 15_000,
    refetchInterval: 120_000,
    meta: { persist: false },
    enabled,
  });

  const refreshSoon = useInvalidateSoon(unreadChatsKey, EVENT_WINDOW_MS);
  useServerEvents(({ type }) => {
    if (type === 'conversation.updated') refreshSoon();
  });
  useSocketReconnect(() => void client.invalidateQueries({ queryKey: unreadChatsKey }));

  const total = data?.total;
  useEffect(() => {
    if (total !== undefined) showBadge(total);
  }, [total]);

  return data?.conversations ?? 0;
}

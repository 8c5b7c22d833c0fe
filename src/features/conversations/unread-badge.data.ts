import { useQuery } from '@tanstack/react-query';
import { useEffect } from 'react';
import { NotificationBadgeDto } from '@/contracts/notifications';
import { api } from '@/core/http/client';
import { showBadge } from '@/core/push/badge';
import { useKeptFresh } from '@/core/query/kept-fresh';

import { isUpdateOf } from './conversation-news';

export const unreadChatsKey = ['chat-badge'] as const;

/** In how many conversations there is something unread. The app's icon shows reminders too. */
export function useUnreadChats(enabled = true): number {
  const { data } = useQuery({
    queryKey: unreadChatsKey,
    queryFn: () => api.get('/notifications/badge', () => NotificationBadgeDto),
    staleTime: 15_000,
    refetchInterval: 120_000,
    meta: { persist: false },
    enabled,
  });

  useKeptFresh(unreadChatsKey, isUpdateOf(), { paceMs: 1000 });

  const total = data?.total;
  useEffect(() => {
    if (total !== undefined) showBadge(total);
  }, [total]);

  return data?.conversations ?? 0;
}

import { useQuery } from '@tanstack/react-query';
import type { PendingItemDto } from '@/contracts/cards';
import { api } from '@/core/http/client';

/** What waits for the user's decision. */
export const pendingKey = ['pending'] as const;

const POLL_MS = 60_000;

export const usePendingItems = () =>
  useQuery({
    queryKey: pendingKey,
    queryFn: () => api.get<PendingItemDto[]>('/intents/pending'),
    refetchInterval: POLL_MS,
  });

/** The conversations in which something waits. */
export const pendingConversationIds = (items: readonly PendingItemDto[] | undefined): Set<string> =>
  new Set(items?.flatMap(({ conversationId }) => conversationId || []));

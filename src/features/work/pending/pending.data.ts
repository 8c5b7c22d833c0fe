import { useQuery } from '@tanstack/react-query';
import { PendingItemDto } from '@/contracts/cards';
import { listOf } from '@/contracts/list-of';
import { api } from '@/core/http/client';

/** What waits for the user's decision. */
export const pendingKey = ['pending'] as const;

const POLL_MS = 60_000;

const PendingItems = listOf(PendingItemDto);

export const usePendingItems = () =>
  useQuery({
    queryKey: pendingKey,
    queryFn: async () => PendingItems.parse(await api.get('/intents/pending')),
    refetchInterval: POLL_MS,
  });

/** The conversations in which something waits. */
export const pendingConversationIds = (items: readonly PendingItemDto[] | undefined): Set<string> =>
  new Set(items?.flatMap(({ conversationId }) => conversationId || []));

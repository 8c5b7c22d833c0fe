import { type QueryClient, useQuery } from '@tanstack/react-query';
import { PendingItemDto } from '@/contracts/cards';
import { listOf } from '@/contracts/list-of';
import { api } from '@/core/http/client';
import { useKeptFresh } from '@/core/query/kept-fresh';
import { NEWS_PACE, objectsToldOf } from '../object-news';

/** What waits for the user's decision. */
export const pendingKey = ['pending'] as const;

const POLL_MS = 60_000;

export const usePendingItems = () =>
  useQuery({
    queryKey: pendingKey,
    queryFn: () => api.get('/intents/pending', () => listOf(PendingItemDto)),
    refetchInterval: POLL_MS,
  });

/**
 * Keeps what waits current. The tabs, which lie beneath every screen, do so for the whole app: many screens show it, and
 * each would ask the site again at the same news.
 */
export const usePendingNews = (): void =>
  useKeptFresh(pendingKey, (event) => objectsToldOf(event).length > 0, NEWS_PACE);

/** Takes out what has just been decided; where something is still left to do, the site tells of it again. */
export const forgetPending = (client: QueryClient, objectId: string): void =>
  void client.setQueryData<PendingItemDto[]>(pendingKey, (items) =>
    items?.filter((item) => item.objectId !== objectId),
  );

/** The conversations in which something waits. */
export const pendingConversationIds = (items: readonly PendingItemDto[] | undefined): Set<string> =>
  new Set(items?.flatMap(({ conversationId }) => conversationId || []));

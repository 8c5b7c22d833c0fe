import { useQueryClient } from '@tanstack/react-query';
import { useFocusEffect } from 'expo-router';
import { useCallback } from 'react';
import { useInvalidateSoon } from '@/core/query/invalidate-soon';
import { useServerEvents, useSocketReconnect } from '@/core/socket/socket-hooks';
import { allConversationsKey, conversationsKey, refreshConversations } from './conversations.data';

const EVENT_WINDOW_MS = 800;
const FRESH_MS = 5000;

/** Keeps the list up to date while the screen is there. */
export function useListLive(): void {
  const client = useQueryClient();
  const refreshListSoon = useInvalidateSoon(conversationsKey, EVENT_WINDOW_MS);
  const refreshEarlierSoon = useInvalidateSoon(allConversationsKey, EVENT_WINDOW_MS);

  useServerEvents(({ type }) => {
    if (type !== 'conversation.updated') return;
    refreshListSoon();
    refreshEarlierSoon();
  });
  useSocketReconnect(() => void refreshConversations(client));

  useFocusEffect(
    useCallback(() => {
      const updatedAt = client.getQueryState(conversationsKey)?.dataUpdatedAt ?? 0;
      // A fetch that runs already is as good.
      if (Date.now() - updatedAt > FRESH_MS) {
        void client.refetchQueries({ queryKey: conversationsKey }, { cancelRefetch: false });
      }
    }, [client]),
  );
}

import { useQueryClient } from '@tanstack/react-query';
import { useFocusEffect } from 'expo-router';
import { useCallback } from 'react';
import { useKeptFresh } from '@/core/query/kept-fresh';
import { isUpdateOf, UPDATE_PACE } from '../conversation-news';
import { allConversationsKey, conversationsKey } from '../conversations.data';

const FRESH_MS = 5000;

/** Keeps the list up to date while the screen is there. */
export function useListLive(): void {
  const client = useQueryClient();
  useKeptFresh(conversationsKey, isUpdateOf(), UPDATE_PACE);
  useKeptFresh(allConversationsKey, isUpdateOf(), UPDATE_PACE);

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

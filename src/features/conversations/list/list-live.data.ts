import { useKeptFresh } from '@/core/query/kept-fresh';
import { isUpdateOf, UPDATE_PACE } from '../conversation-news';
import { allConversationsKey, conversationsKey } from '../conversations.data';

/** Keeps the list up to date while the screen is there. */
export function useListLive(): void {
  useKeptFresh(conversationsKey, isUpdateOf(), { ...UPDATE_PACE, oldAfterMs: 5000 });
  useKeptFresh(allConversationsKey, isUpdateOf(), UPDATE_PACE);
}

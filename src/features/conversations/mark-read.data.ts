import type { QueryClient } from '@tanstack/react-query';
import { postOnce } from '@/core/write/write-once';
import { conversationPath, patchConversation, refreshConversations, refreshUnreadChats } from './conversations.data';
import { fetchPage } from './message-pages.data';

/** Marks a conversation as read up to its newest message: counted up, notes would be missing, which count for nobody. */
export async function markConversationRead(client: QueryClient, id: string): Promise<void> {
  const { messages } = await fetchPage(id);
  const seq = messages.at(-1)?.seq ?? 0;
  await postOnce(`${conversationPath(id)}/read`, { seq });
  patchConversation(client, id, { unread: false, unreadCount: 0, lastReadSeq: seq });
  // A list that was asked for before would bring the dot back.
  void refreshConversations(client);
  void refreshUnreadChats(client);
}

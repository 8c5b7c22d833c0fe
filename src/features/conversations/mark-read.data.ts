import type { QueryClient } from '@tanstack/react-query';
import type { ConversationDto } from '@/contracts/conversations';
import { api } from '@/core/http/client';
import { makeSo } from '@/core/write/make-so';
import {
  conversationPath,
  isAfter,
  patchConversation,
  readConversation,
  refreshConversations,
  refreshUnreadChats,
} from './conversations.data';
import { fetchPage } from './message-pages.data';
import { forgetResults } from './results.data';

/**
 * Marks a conversation as read up to the newest message of which its row told: what has come since, nobody has seen.
 * Counted up, notes would be missing, which count for nobody.
 */
export async function markConversationRead(client: QueryClient, shown: ConversationDto): Promise<void> {
  const { id, lastMessageAt, lastReadSeq, unreadCount } = shown;
  forgetResults(id);
  const { messages } = await fetchPage(id);
  const latest = messages.findLast(({ createdAt }) => !isAfter(createdAt, lastMessageAt));
  const seq = Math.max(latest?.seq ?? 0, lastReadSeq + unreadCount);
  const isRead = async () => (await readConversation(id)).lastReadSeq >= seq;
  await makeSo(() => api.post(`${conversationPath(id)}/read`, { seq }), isRead);
  const hasNews = messages.some((message) => message.seq > seq && message.kind !== 'system_note');
  if (!hasNews) patchConversation(client, id, { unread: false, unreadCount: 0, lastReadSeq: seq });
  // A list that was asked for before would bring the dot back.
  void refreshConversations(client);
  void refreshUnreadChats(client);
}

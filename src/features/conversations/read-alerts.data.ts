import type { ConversationDto } from '@/contracts/conversations';
import { dismissAlerts } from '@/core/push/alerts';
import { onDataChange } from '@/core/query/on-data-change';
import { conversationsKey } from './conversations.data';

/** From now on what somebody has read of their chats, here or elsewhere, leaves the system's notifications. */
export const dismissReadMessages = () =>
  onDataChange<ConversationDto[]>(conversationsKey, (talks, before) => {
    const seqs = new Map(before.map(({ id, lastReadSeq }) => [id, lastReadSeq]));
    const isReadNow = ({ id, unread, lastReadSeq }: ConversationDto) => !unread && lastReadSeq > (seqs.get(id) ?? 0);
    const read = new Set(talks.filter(isReadNow).map(({ id }) => id));
    if (read.size)
      void dismissAlerts(({ kind, conversationId }) => kind === 'message' && read.has(conversationId ?? ''));
  });

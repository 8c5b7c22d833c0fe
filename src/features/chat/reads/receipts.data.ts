import { replaceEqualDeep, useQuery, useQueryClient } from '@tanstack/react-query';
import { ConversationReadsDto } from '@/contracts/conversations';
import { api } from '@/core/http/client';
import { isUnknown } from '@/core/http/failures';
import { useServerEvents, useSocketReconnect } from '@/core/socket/socket-hooks';
import { conversationPath } from '@/features/conversations/conversations.data';
import { chatKeys } from '@/features/messages/chat-keys';
import {
  advanceRead,
  directFallbackCursors,
  keepFurthestReads,
  type ReadConversation,
  type ReadCursors,
} from './receipt-rules';

const shareFurthest = (before: unknown, after: unknown): unknown =>
  replaceEqualDeep(
    before,
    keepFurthestReads(before as ConversationReadsDto | undefined, after as ConversationReadsDto),
  );

/** How far the others have read a direct chat or a group; null where that isn't known or means nothing. */
export function useReadReceipts(
  conversation: (ReadConversation & { id: string }) | null,
  myId: string | null,
): ReadCursors | null {
  const client = useQueryClient();
  const isTold = myId !== null && (conversation?.type === 'direct' || conversation?.type === 'group');
  const id = isTold ? conversation.id : null;
  const queryKey = chatKeys.reads(id ?? 'none');
  const { data, error } = useQuery({
    queryKey,
    queryFn: async () => ConversationReadsDto.parse(await api.get(`${conversationPath(id ?? '')}/reads`)),
    enabled: id !== null,
    staleTime: 0,
    structuralSharing: shareFurthest,
    meta: { persist: false },
  });

  const refresh = () => {
    if (id !== null) void client.invalidateQueries({ queryKey });
  };
  useSocketReconnect(refresh);
  useServerEvents((event) => {
    if (event.type === 'conversation.message.created') {
      // Such a note tells that members came or went.
      if (event.conversationId === id && event.message.kind === 'system_note') refresh();
    } else if (event.type === 'conversation.read' && event.conversationId === id && event.employeeId !== myId) {
      const reads = client.getQueryData<ConversationReadsDto>(queryKey);
      if (reads?.members.some(({ employeeId }) => employeeId === event.employeeId)) {
        client.setQueryData(queryKey, advanceRead(reads, event.employeeId, event.lastReadSeq));
      } else if (client.getQueryState(queryKey)?.status !== 'error') {
        // A site that can't tell isn't asked again whenever somebody reads.
        refresh();
      }
    }
  });

  if (!isTold) return null;
  if (data) return data.members;
  return isUnknown(error) ? directFallbackCursors(conversation) : null;
}

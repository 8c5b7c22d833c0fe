import { replaceEqualDeep, useQuery, useQueryClient } from '@tanstack/react-query';
import { ConversationReadsDto } from '@/contracts/conversations';
import type { ServerEvent } from '@/contracts/realtime';
import { api } from '@/core/http/client';
import { isUnknown } from '@/core/http/failures';
import { useKeptFresh } from '@/core/query/kept-fresh';
import { useServerEvents } from '@/core/socket/socket-hooks';
import { isNoteIn } from '@/features/conversations/conversation-news';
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
    queryFn: () => api.get(`${conversationPath(id ?? '')}/reads`, () => ConversationReadsDto),
    enabled: id !== null,
    staleTime: 0,
    structuralSharing: shareFurthest,
    meta: { persist: false },
  });

  const isOfReader = (event: ServerEvent): event is Extract<ServerEvent, { type: 'conversation.read' }> =>
    event.type === 'conversation.read' && event.conversationId === id && event.employeeId !== myId;
  const knows = (reader: string) =>
    client.getQueryData<ConversationReadsDto>(queryKey)?.members.some(({ employeeId }) => employeeId === reader);
  useServerEvents((event) => {
    if (!isOfReader(event)) return;
    client.setQueryData<ConversationReadsDto>(
      queryKey,
      (reads) => reads && advanceRead(reads, event.employeeId, event.lastReadSeq),
    );
  });
  useKeptFresh(queryKey, (event) => {
    if (isNoteIn(id)(event)) return true;
    // A site that can't tell isn't asked again whenever somebody reads.
    return isOfReader(event) && !knows(event.employeeId) && client.getQueryState(queryKey)?.status !== 'error';
  });

  if (!isTold) return null;
  if (data) return data.members;
  return isUnknown(error) ? directFallbackCursors(conversation) : null;
}

import { type Query, type QueryClient, useQueryClient } from '@tanstack/react-query';
import type { DraftDto } from '@/contracts/cards';
import type { ChatMessageDto } from '@/contracts/messages';
import type { ServerEvent } from '@/contracts/realtime';
import { catchUp, fetchAnew } from '@/core/query/fetch-anew';
import { useServerEvents, useSocketReconnect } from '@/core/socket/socket-hooks';
import { chatKeys } from '@/features/messages/chat-keys';
import { cardKeys } from '@/features/work/cache-keys';
import { objectsToldOf } from '@/features/work/object-news';
import { type CardTarget, cardContentOf, isCardMessage, liveTargetOf } from './card-message';
import { isSettled } from './draft-state';

/**
 * Fetches a card anew when the site tells of it, and notes it for later when no screen shows it: whoever scrolls or
 * comes back to a card must not find it as it was. Other cards are left alone.
 */
export function useCardNews(): void {
  const client = useQueryClient();
  useServerEvents((event) => {
    const touched = touchedBy(event, client);
    const predicate = (query: Query) => touched.some((one) => isAbout(query, one));
    if (touched.length) void fetchAnew(client, { queryKey: cardKeys.all, predicate });
  });
  useSocketReconnect(() => void catchUp(client, { queryKey: cardKeys.all, predicate: mayHaveChanged }));
}

/** Whether something could have been missed about it, or was known to be missing when the line broke. */
const mayHaveChanged = ({ queryKey, state }: Query): boolean =>
  queryKey[1] === 'card' ||
  (queryKey[1] === 'draft' && (state.isInvalidated || !isSettled(state.data as DraftDto | undefined)));

type Touched = CardTarget & { draftId?: string | null };

/** The drafts and objects that an event speaks of. */
function touchedBy(event: ServerEvent, client: QueryClient): Touched[] {
  const told = objectsToldOf(event);
  if (event.type !== 'conversation.message.updated') return told;
  const timeline = client.getQueryData<{ messages: ChatMessageDto[] }>(chatKeys.messages(event.conversationId));
  const message = timeline?.messages.find(({ id }) => id === event.messageId);
  const pointer = message && isCardMessage(message) ? cardContentOf(message) : null;
  const draftId = told[0]?.id ?? pointer?.draftId ?? null;
  if (!pointer && !draftId) return [];
  const draft = client.getQueryData<DraftDto>(cardKeys.draft(draftId));
  return [{ draftId, ...liveTargetOf(draft, pointer ?? { draftId, objectType: null, objectId: null }) }];
}

function isAbout({ queryKey, state }: Query, { draftId, type, id }: Touched): boolean {
  const [, kind, ...names] = queryKey;
  if (kind === 'card') return id !== null && names[0] === type && names[1] === id;
  if (kind !== 'draft') return false;
  const draft = state.data as DraftDto | undefined;
  return (Boolean(draftId) && names[0] === draftId) || (id !== null && draft?.objectId === id);
}

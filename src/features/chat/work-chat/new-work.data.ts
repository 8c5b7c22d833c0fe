import { type QueryClient, useQueryClient } from '@tanstack/react-query';
import { useNavigation } from 'expo-router';
import { useEffect, useState } from 'react';
import { ConversationDto, type SendMessageInput } from '@/contracts/conversations';
import type { ChatMessageDto } from '@/contracts/messages';
import { api } from '@/core/http/client';
import { useSession } from '@/core/session/session';
import { lostTryOf, makeOnce } from '@/core/write/make-once';
import { type ComposerDraft, checkSend } from '@/features/composer/composer-rules';
import { useDrafts } from '@/features/composer/drafts.data';
import {
  conversationsKey,
  fetchConversations,
  refreshConversations,
} from '@/features/conversations/conversations.data';
import { outbox } from '@/features/conversations/sending/own-outbox.data';
import { sendingOf } from '@/features/conversations/sending/sending';
import { NEW_WORK_DRAFT_ID, ownTitle } from '@/features/conversations/titles';

/** One of the user's in which nothing was written yet: the first message may as well begin it now. */
const findEmpty = async (): Promise<ConversationDto | null> => {
  const isEmpty = ({ type, title, lastMessagePreview, automationId }: ConversationDto) =>
    type === 'work' && !ownTitle(title) && !lastMessagePreview && !automationId;
  return (await fetchConversations()).find(isEmpty) ?? null;
};

async function createWork(client: QueryClient): Promise<string> {
  const make = async () => {
    const created = ConversationDto.parse(await api.post('/conversations/work'));
    client.setQueryData<ConversationDto[]>(conversationsKey, (list) =>
      list?.some(({ id }) => id === created.id) ? list : list && [created, ...list],
    );
    return created;
  };
  const { id } = await makeOnce(lostTryOf<'work'>('a work chat'), 'work', { make, find: findEmpty });
  void refreshConversations(client);
  return id;
}

/** Makes the conversation and gives it all that stands or was sent here; null when nobody waits for it any more. */
async function begin(client: QueryClient): Promise<string | null> {
  const id = await createWork(client);
  const { sent, move } = useDrafts.getState();
  // After a sign-out the words are nobody's any more, least of all the next person's.
  if (!(NEW_WORK_DRAFT_ID in sent)) return null;
  move(NEW_WORK_DRAFT_ID, id);
  return id;
}

/** What is written while the conversation is being made goes there, too, whichever screen that is written in. */
let begun: Promise<string | null> | null = null;

/**
 * Lets a screen that was opened for a new work conversation begin it with its first message, and go on as its chat: the
 * field in which somebody writes stays the same. `id` is where what is written stands by now.
 */
export function useNewWork(routeId: string) {
  const client = useQueryClient();
  const { data: session } = useSession();
  const myId = session?.employeeId ?? null;
  const navigation = useNavigation<{ setParams: (params: { id: string }) => void }>();
  const [opened] = useState(() => ({ isNew: routeId === NEW_WORK_DRAFT_ID, before: useDrafts.getState().moved }));
  // Known as soon as the words stand elsewhere, and not a moment later, or the field would be empty in between.
  const made = useDrafts(({ moved }) =>
    opened.isNew && moved !== opened.before && moved?.from === NEW_WORK_DRAFT_ID ? moved.to : null,
  );
  const id = routeId === NEW_WORK_DRAFT_ID ? (made ?? routeId) : routeId;
  const sent = useDrafts((drafts) => (opened.isNew ? drafts.sent[id] : undefined));
  useEffect(() => {
    if (id !== routeId) navigation.setParams({ id });
  }, [id, routeId, navigation]);
  const send = async (input: SendMessageInput) => {
    begun ??= begin(client).finally(() => {
      begun = null;
    });
    const conversationId = await begun;
    if (conversationId) await outbox.send(input, { conversationId, myId, after: 0 });
  };
  const isBegunHere = opened.isNew && (id === NEW_WORK_DRAFT_ID || id === made);
  return { id, isBegunHere, messages: sent?.map(({ whole }) => messageOf(whole, myId)) ?? [], send };
}

const known = new WeakMap<ComposerDraft, ChatMessageDto>();

/** What was sent, as its conversation will show it. */
function messageOf(draft: ComposerDraft, myId: string | null): ChatMessageDto {
  const sent = checkSend(draft, true);
  const to = { conversationId: NEW_WORK_DRAFT_ID, myId, after: 0 };
  const message = known.get(draft) ?? sendingOf(to, sent.ok ? sent : {}).message;
  known.set(draft, message);
  return message;
}

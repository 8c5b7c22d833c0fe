import { type QueryClient, useQueryClient } from '@tanstack/react-query';
import { ConversationDto, type SendMessageInput } from '@/contracts/conversations';
import { api } from '@/core/http/client';
import { useReplaceWithConversation } from '@/core/links/navigation';
import { useSession } from '@/core/session/session';
import { lostTryOf, makeOnce } from '@/core/write/make-once';
import { sendDraft } from '@/features/composer/composer.data';
import { sendPayload } from '@/features/composer/composer-rules';
import { useDrafts } from '@/features/composer/drafts.data';
import {
  conversationsKey,
  fetchConversations,
  refreshConversations,
} from '@/features/conversations/conversations.data';
import { outbox } from '@/features/conversations/sending/own-outbox.data';
import { NEW_WORK_DRAFT_ID, ownTitle } from '@/features/conversations/titles';
import { isImageFile } from '@/features/messages/file-facts';
import { t } from '@/i18n/locale';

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

/** Gives the words to the conversation in which they are to stand, also when they can't be sent. */
function handOver(id: string, { text = '', attachments = [] }: SendMessageInput) {
  useDrafts.getState().patch(id, {
    text,
    attachments: attachments.map(({ fileRecordId, name, size }) => ({
      localId: `record-${fileRecordId}`,
      name,
      size,
      image: isImageFile(name),
      progress: 100,
      status: 'done',
      fileRecordId,
    })),
  });
}

/** Begins a work conversation with its first message, which shows in its own screen while it is on its way. */
export function useFirstWorkMessage() {
  const client = useQueryClient();
  const { data: session } = useSession();
  const replaceWithConversation = useReplaceWithConversation();
  return async (input: SendMessageInput) => {
    const id = await createWork(client);
    // After a sign-out the words are nobody's any more, least of all the next person's.
    if (!(NEW_WORK_DRAFT_ID in useDrafts.getState().sent)) return;
    handOver(id, input);
    const to = { conversationId: id, myId: session?.employeeId ?? null, after: 0 };
    void sendDraft({ key: id, name: t('新工作对话') }, true, (...parts) => outbox.send(sendPayload(...parts), to));
    replaceWithConversation(id);
  };
}

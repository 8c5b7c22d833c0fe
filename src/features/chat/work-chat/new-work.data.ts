import { type QueryClient, useQueryClient } from '@tanstack/react-query';
import { ConversationDto, type SendMessageInput } from '@/contracts/conversations';
import { api, errorMessage } from '@/core/http/client';
import { useReplaceWithConversation } from '@/core/links/navigation';
import { useDrafts } from '@/features/composer/drafts.data';
import { conversationPath, conversationsKey, refreshConversations } from '@/features/conversations/conversations.data';
import { isImageFile } from '@/features/messages/file-facts';
import { t } from '@/i18n/locale';
import { toast } from '@/ui';

async function createWork(client: QueryClient): Promise<ConversationDto> {
  const created = ConversationDto.parse(await api.post('/conversations/work'));
  client.setQueryData<ConversationDto[]>(conversationsKey, (list) =>
    list?.some(({ id }) => id === created.id) ? list : list && [created, ...list],
  );
  void refreshConversations(client);
  return created;
}

/** Leaves a message that could not be sent with the conversation in which it was to stand. */
function keepUnsent(id: string, { text = '', attachments = [] }: SendMessageInput) {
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

/** Begins a work conversation with its first message, and goes on in its own screen. */
export function useFirstWorkMessage() {
  const client = useQueryClient();
  const replaceWithConversation = useReplaceWithConversation();
  return async (input: SendMessageInput) => {
    const { id } = await createWork(client);
    try {
      await api.post(`${conversationPath(id)}/messages`, input);
    } catch (error) {
      keepUnsent(id, input);
      toast(errorMessage(error, t('发送失败')), 'error');
    }
    replaceWithConversation(id);
  };
}

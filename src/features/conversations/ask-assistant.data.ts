import { type ConversationDto, NewConversation } from '@/contracts/conversations';
import { api } from '@/core/http/client';
import { openConversation } from '@/core/links/navigation';
import { queryClient } from '@/core/query/query-client';
import { tellFailure } from '@/core/write/write';
import { t } from '@/i18n/locale';
import { conversationsKey } from './conversations.data';

/** Where the person talks with their assistant. The site is asked only when the list doesn't tell. */
export async function assistantConversationId(): Promise<string> {
  const known = queryClient.getQueryData<ConversationDto[]>(conversationsKey)?.find(({ type }) => type === 'assistant');
  return (known ?? (await api.get('/conversations/assistant', () => NewConversation))).id;
}

/** Opens the chat with the assistant, with the beginning of a sentence for the person to end. */
export async function askAssistant(compose: string): Promise<void> {
  try {
    openConversation(await assistantConversationId(), { compose });
  } catch (error) {
    tellFailure(error);
  }
}

// The blank leaves the cursor where the person's own words begin.
export const askAssistantToSchedule = (): Promise<void> => askAssistant(`${t('帮我安排一个日程：')} `);

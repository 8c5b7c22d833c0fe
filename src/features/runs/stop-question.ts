import type { ChatMessageDto } from '@/contracts/messages';
import { excerptOf, isMine } from '@/features/messages/message-model';
import { t } from '@/i18n/locale';
import { confirmAsync } from '@/ui';

/**
 * Whether somebody means the work that their press would end. It looks the same whatever it stops: who has just stopped
 * an answer, or seen it end, may not think of what goes on above it.
 */
export async function confirmStop(
  messages: readonly ChatMessageDto[],
  replyId: string | null,
  myId: string | null,
): Promise<boolean> {
  const at = messages.findIndex(({ id }) => id === replyId);
  const since = messages.slice(at + 1);
  const isOlder = since.some((message) => message.generation || isMine(message, myId));
  if (!messages[at]?.generation?.runId || !isOlder) return true;
  const before = messages[at - 1];
  // A space's manager also sets to work unasked.
  const text = before?.senderType === 'user' && before.content.text;
  return confirmAsync({
    title: t('停止更早的工作？'),
    message: text ? t('「{request}」还没有做完。', { request: excerptOf(text) }) : '',
    confirm: t('停止'),
    cancel: t('返回'),
    destructive: true,
  });
}

import type { ConversationDto } from '@/contracts/conversations';
import type { ChatMessageDto } from '@/contracts/messages';
import { cardContentOf, cardKindLabel, isCardMessage } from '@/features/cards/card-message';
import { cardTitle } from '@/features/cards/card-texts';
import { saidIn } from '@/features/conversations/previews';
import { attachmentsOf, highestSeq, isNewsTo } from '@/features/messages/message-model';
import { t } from '@/i18n/locale';
import { spoken } from '@/ui';
import { isStopped, isStreaming, labelIn } from './message/body-rules';
import { displayText, receiptView } from './message/message-texts';

/** How far somebody has heard what was said, and the replies that were still being written then. */
export type Heard = { newest: number; growing: ReadonlySet<string> };

/** What is to be said now: each message of others once it is whole. Nothing of it to whoever has just come. */
export function hear(messages: readonly ChatMessageDto[], last: Heard | null, myId: string | null) {
  const growing = new Set(messages.filter(isStreaming).map(({ id }) => id));
  const heard: Heard = { newest: Math.max(last?.newest ?? 0, highestSeq(messages)), growing };
  const isNew = ({ id, seq }: ChatMessageDto) => last !== null && (seq > last.newest || last.growing.has(id));
  return { heard, news: messages.filter((one) => isNew(one) && !growing.has(one.id) && isNewsTo(one, myId)) };
}

function contentOf(message: ChatMessageDto): string {
  const { title } = message.content;
  if (message.generation?.status === 'failed') return t('生成失败');
  if (isStopped(message)) return t('已停止生成');
  if (message.kind === 'receipt') {
    const { typeLabel, title: name, sentence } = receiptView(message);
    return spoken(typeLabel, name, sentence);
  }
  if (message.kind === 'call') return t('[语音通话]');
  const words = saidIn(displayText(message), message.senderType);
  const card = isCardMessage(message) && cardKindLabel({ objectType: cardContentOf(message).objectType ?? '' });
  const files = attachmentsOf(message).map(({ name }) => name);
  return spoken(card, card && typeof title === 'string' ? cardTitle(title) : words, ...files);
}

/** A message for the ear: who says what. */
export const toldAloud = (message: ChatMessageDto, type: ConversationDto['type']): string =>
  [labelIn(type, message), contentOf(message)].filter(Boolean).join(t('：'));

import type { ConversationDto, MessageQuote } from '@/contracts/conversations';
import type { ChatMessageDto } from '@/contracts/messages';
import { stickerFallbackText } from '@/contracts/stickers';
import { quoteOf } from '@/features/messages/message-model';
import { delegationBriefOf, displayText, senderLabel } from '@/features/messages/message-texts';
import { stickerOf } from '@/features/messages/sticker-pictures';
import { t } from '@/i18n/locale';

export type ConversationType = ConversationDto['type'];

/** People write to each other, as opposed to one person with assistants. */
export const isAmongPeople = (type: ConversationType): boolean =>
  type === 'group' || type === 'direct' || type === 'project';

/** More than two people, so that each message says whose it is. */
export const isAmongMany = (type: ConversationType): boolean => type === 'group' || type === 'project';

export type BodyKind = 'receipt' | 'brief' | 'note' | 'said';

/** How a message shows: as a card of its own, as a remark in the middle, or as something that somebody said. */
export function bodyKindOf(message: ChatMessageDto): BodyKind {
  if (message.kind === 'receipt') return 'receipt';
  if (message.kind !== 'system_note' && message.senderType !== 'system') return 'said';
  return delegationBriefOf(message) ? 'brief' : 'note';
}

/** In a space the digital employee leads the project. */
export const labelIn = (type: ConversationType, message: ChatMessageDto): string =>
  type === 'project' && message.senderType === 'digital_employee' ? t('项目经理 AI') : senderLabel(message);

export const isStreaming = ({ generation }: ChatMessageDto): boolean => generation?.status === 'streaming';
export const isStopped = ({ generation }: ChatMessageDto): boolean => generation?.status === 'stopped';

/** A sticker without words. Its text only stands in for the picture where there is none. */
function isBareSticker(message: ChatMessageDto): boolean {
  const found = stickerOf(message);
  const { text } = message.content;
  return found !== null && (!text || text === stickerFallbackText(found.sticker));
}

/** Whether there is anything to put into a bubble. */
export const hasBubble = (message: ChatMessageDto, retry: boolean): boolean =>
  !isBareSticker(message) &&
  (Boolean(message.content.text || quoteOf(message)) || isStreaming(message) || isStopped(message) || retry);

/** What a long press on a message offers. */
export type MessageActionSet = { copy?: string; quote?: MessageQuote; retry?: true };

export const hasActions = (actions: MessageActionSet): boolean => Object.keys(actions).length > 0;

const EXCERPT_LENGTH = 50;

/** The beginning of a text, without the first half of a character that it was cut in. */
export const excerptOf = (text: string): string => text.slice(0, EXCERPT_LENGTH).replace(/[\uD800-\uDBFF]$/, '');

export type RowFacts = { conversationType: ConversationType; mine: boolean; retry: boolean };

export function actionsOf(message: ChatMessageDto, { conversationType, mine, retry }: RowFacts): MessageActionSet {
  const text = displayText(message);
  const isText = message.kind === 'text' && text !== '' && !isBareSticker(message);
  const quoted = (title: string): MessageQuote => ({
    kind: 'message',
    refId: message.id,
    title,
    excerpt: excerptOf(text),
  });

  if (isAmongPeople(conversationType)) {
    if (!isText) return {};
    // The titles of the nameless stay Chinese until somebody reads them, in whatever language.
    const quote = quoted(labelIn(conversationType, message) || (mine ? '我' : '成员'));
    return conversationType === 'project' && !isStreaming(message) ? { copy: text, quote } : { quote };
  }
  return {
    ...(isText && !isStreaming(message) && { copy: text, quote: quoted(message.senderName ?? (mine ? '我' : '助理')) }),
    ...(retry && { retry }),
  };
}

import type { ConversationDto, MessageQuote } from '@/contracts/conversations';
import type { ChatMessageDto } from '@/contracts/messages';
import { PROJECT_MANAGER_NAME } from '@/contracts/spaces';
import { saidIn } from '@/features/conversations/previews';
import { displaySenderName, isDefaultName } from '@/features/messages/assistant-name';
import { EXCERPT_LENGTH, excerptOf } from '@/features/messages/message-model';
import { isBareSticker } from '@/features/messages/sticker-pictures';
import { t } from '@/i18n/locale';
import { displayText, senderLabel } from './message-texts';

export type ConversationType = ConversationDto['type'];

export type RowFacts = { conversationType: ConversationType; mine: boolean; retry: boolean };

/** People write to each other, as opposed to one person with assistants. */
export const isAmongPeople = (type: ConversationType): boolean =>
  type === 'group' || type === 'direct' || type === 'project';

/** More than two people, so that each message says whose it is. */
export const isAmongMany = (type: ConversationType): boolean => type === 'group' || type === 'project';

/** In a space the digital employee leads the project. */
export const isManagers = (type: ConversationType, { senderType }: ChatMessageDto): boolean =>
  type === 'project' && senderType === 'digital_employee';

/** Whether a line above a message says whose it is. */
export const isNamedAbove = ({ senderType }: ChatMessageDto, { conversationType, mine }: RowFacts): boolean =>
  !mine && (isAmongPeople(conversationType) || conversationType === 'work' || senderType === 'digital_employee');

export function labelIn(type: ConversationType, message: ChatMessageDto): string {
  if (isManagers(type, message)) return t(PROJECT_MANAGER_NAME);
  const { senderType, senderName } = message;
  const isNameless = senderType === 'assistant' && (!senderName || isDefaultName(senderName));
  // Nobody else's assistant writes there.
  return isNameless && !isAmongPeople(type) ? t('我的助理') : senderLabel(message);
}

/** Whose words a quote brings, from the name that was sent with it. */
export function quotedIn(type: ConversationType, name: string): string {
  const isNameless = name === '助理' || isDefaultName(name);
  return isNameless && !isAmongPeople(type) ? t('我的助理') : displaySenderName(name);
}

export const isStreaming = ({ generation }: ChatMessageDto): boolean => generation?.status === 'streaming';
export const isStopped = ({ generation }: ChatMessageDto): boolean => generation?.status === 'stopped';
/**
 * Only whoever asked the assistant sees how it works, above what it says in the end; the manager of a space works for
 * everybody there.
 */
export const hasRun = (message: ChatMessageDto, { conversationType, mine }: RowFacts): boolean =>
  Boolean(message.generation?.runId) &&
  !mine &&
  (!isAmongPeople(conversationType) || isManagers(conversationType, message));
/** Whether the words must say that they were stopped, as no run does. */
export const saysStopped = (message: ChatMessageDto, facts: RowFacts): boolean =>
  isStopped(message) && !hasRun(message, facts);
/** Whether nothing else tells that a reply has failed. */
export const saysFailed = (message: ChatMessageDto, facts: RowFacts): boolean =>
  message.generation?.status === 'failed' && !displayText(message) && !hasRun(message, facts);
/** As its sender meant it; a reply that broke off may well say nothing. */
export const isWhole = ({ generation }: ChatMessageDto): boolean => !generation || generation.status === 'complete';

/** What a long press on a message offers. */
export type MessageActionSet = { copy?: string; quote?: MessageQuote; retry?: true };

export const hasActions = (actions: MessageActionSet): boolean => Object.keys(actions).length > 0;

export function actionsOf(message: ChatMessageDto, { conversationType, mine, retry }: RowFacts): MessageActionSet {
  const text = displayText(message);
  const isText = message.kind === 'text' && text !== '' && !isBareSticker(message);
  const quoted = (title: string): MessageQuote => ({
    kind: 'message',
    refId: message.id,
    title,
    // Its marks are left out, and there may be many.
    excerpt: excerptOf(saidIn(text.slice(0, 10 * EXCERPT_LENGTH), message.senderType)),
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

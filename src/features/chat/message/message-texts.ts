import { groupSystemText } from '@/contracts/chat-texts';
import type { MessageMention } from '@/contracts/conversations';
import type { ChatMessageDto } from '@/contracts/messages';
import { RECEIPT_COPY, type ReceiptContent } from '@/contracts/receipts';
import { hideStickerTokens } from '@/contracts/stickers';
import type { DetailType } from '@/core/links/screens';
import { answerText } from '@/features/messages/answer-text';
import { displaySenderName } from '@/features/messages/assistant-name';
import { kindName } from '@/features/messages/kind-name';
import { ownParams } from '@/features/work/days/written-times';
import { isDetailType } from '@/features/work/detail-types';
import { t, tLines, tText } from '@/i18n/locale';

/** What a message says; a user's own words are never changed. An assistant's sticker shows as its picture alone. */
export function displayText({ senderType, content: { text = '' } }: ChatMessageDto): string {
  if (senderType === 'user') return text;
  return senderType === 'system' ? tLines(text) : answerText(hideStickerTokens(text));
}

export function systemNoteText(message: ChatMessageDto): string {
  const { templateKey, params } = message.content;
  const text = templateKey && params ? groupSystemText(templateKey, params) : null;
  return text === null ? displayText(message) : tText(text);
}

const DELEGATION_PREFIX = '来自「我的助理」的委派：';

/** What the assistant was asked to hand on, in a message that starts the work. */
export function delegationBriefOf({ content: { request, text } }: ChatMessageDto): string | null {
  if (typeof request === 'string' && request.trim()) return request.trim();
  if (!text?.startsWith(DELEGATION_PREFIX)) return null;
  return text.slice(DELEGATION_PREFIX.length).trim() || null;
}

export function senderLabel({ senderType, senderName }: ChatMessageDto): string {
  if (senderName) return senderType === 'user' ? senderName : displaySenderName(senderName);
  if (senderType === 'assistant') return t('助理');
  return senderType === 'digital_employee' ? t('数字员工') : '';
}

export const readOnlyNotice = (status: string): string =>
  status === 'departed' ? t('对方已离职，无法接收消息') : t('对方账号已停用，无法接收消息');

const EVERYONE = '所有人';

/** The names that the message mentions, the longest first. */
export function mentionNamesOf({ content: { mentions } }: ChatMessageDto): string[] {
  if (!Array.isArray(mentions)) return [];
  const names = mentions.flatMap((mention: { type?: MessageMention['type']; name?: unknown } | null) => [
    ...(typeof mention?.name === 'string' && mention.name ? [mention.name] : []),
    // The text holds the word in the sender's language, which may not be the reader's.
    ...(mention?.type === 'all' ? [EVERYONE, t(EVERYONE)] : []),
  ]);
  return [...new Set(names)].sort((a, b) => b.length - a.length);
}

export type TextSegment = { text: string; mention: boolean };

/** Cuts a text at its mentions. Where two names fit, the one named first wins. */
export function splitMentions(text: string, names: readonly string[]): TextSegment[] {
  if (!text) return [];
  if (!names.length) return [{ text, mention: false }];
  const anyName = names.map((name) => name.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')).join('|');
  // With the pattern as a group, every second piece is a mention.
  return text
    .split(new RegExp(`(@(?:${anyName}))`))
    .map((piece, index) => ({ text: piece, mention: index % 2 === 1 }))
    .filter((piece) => piece.text);
}

type ReceiptType = ReceiptContent['objectType'];

const RECEIPT_LABELS: Record<ReceiptType, string> = {
  task: '任务',
  task_request: '任务请求',
  schedule: '日程',
  meeting: '会议',
  report: '汇报',
  approval: '审批',
};

const isReceiptType = (type: unknown): type is ReceiptType =>
  typeof type === 'string' && Object.hasOwn(RECEIPT_LABELS, type);

export type ReceiptView = {
  typeLabel: string;
  title: string;
  sentence: string;
  /** What it leads to. */
  object: { type: DetailType; id: string } | null;
  messageId: string;
  conversationId: string;
};

/** What a message of kind "receipt" shows. */
export function receiptView(message: ChatMessageDto): ReceiptView {
  const { id, conversationId, content, createdAt } = message;
  const { templateKey = '', objectType: type, objectId } = content;
  const params = ownParams(content.params, createdAt);
  return {
    typeLabel: kindName(isReceiptType(type) ? RECEIPT_LABELS[type] : '动态'),
    title: typeof params.title === 'string' ? params.title : '',
    sentence: tText(RECEIPT_COPY[templateKey]?.(params), { trusted: true }),
    object: isDetailType(type) && typeof objectId === 'string' && objectId ? { type, id: objectId } : null,
    messageId: id,
    conversationId,
  };
}

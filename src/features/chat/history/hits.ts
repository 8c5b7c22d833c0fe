import { CARD_KIND_LABELS, CardObjectType } from '@/contracts/cards';
import type { ChatMessageDto } from '@/contracts/messages';
import { isImageName } from '@/features/messages/file-facts';
import { attachmentsOf, type MessageAttachment } from '@/features/messages/message-model';
import { t } from '@/i18n/locale';

export type HistoryTab = 'all' | 'message' | 'card' | 'attachment' | 'image';

/** A message that was found, by its words, its card or the first fitting one of its files. */
export type HistoryHit = { message: ChatMessageDto; snippet: string } & (
  | { kind: 'message' }
  | { kind: 'card'; cardLabel: string }
  | { kind: 'attachment' | 'image'; file: MessageAttachment }
);

export type HistorySearch = {
  /** In lower case. */
  needle: string;
  tab: HistoryTab;
  /** What the reader sees of a message's text, which may be a translation. */
  displayText: (message: ChatMessageDto) => string;
};

export const textOf = ({ content }: ChatMessageDto): string => content.text ?? '';

const holds = (text: string, { needle }: HistorySearch): boolean => text.toLowerCase().includes(needle);

export function findWords(message: ChatMessageDto, search: HistorySearch): HistoryHit | null {
  if (message.kind !== 'text' || (search.tab !== 'all' && search.tab !== 'message')) return null;
  const text = textOf(message);
  const shown = search.displayText(message);
  if (!(text || shown) || !holds(`${text}\n${shown}`, search)) return null;
  return { message, kind: 'message', snippet: shown };
}

/** Knows only what the message says of its card. */
export function findCard(message: ChatMessageDto, search: HistorySearch): HistoryHit | null {
  if (message.kind !== 'card' || (search.tab !== 'all' && search.tab !== 'card')) return null;
  const { title, description, objectType } = message.content;
  const type = CardObjectType.safeParse(objectType).data;
  const cardLabel = t(type ? CARD_KIND_LABELS[type] : '业务卡');
  const snippet = [title, description].filter((part) => typeof part === 'string' && part).join(' · ');
  return holds(`【${cardLabel}】${snippet}`, search) ? { message, kind: 'card', cardLabel, snippet } : null;
}

export function findFile(message: ChatMessageDto, search: HistorySearch): HistoryHit | null {
  const { tab } = search;
  if (tab === 'message' || tab === 'card') return null;
  const isWanted = ({ name }: MessageAttachment) =>
    Boolean(name) && holds(name!, search) && (tab === 'all' || isImageName(name) === (tab === 'image'));
  const file = attachmentsOf(message).find(isWanted);
  if (!file) return null;
  return { message, kind: isImageName(file.name) ? 'image' : 'attachment', file, snippet: file.name! };
}

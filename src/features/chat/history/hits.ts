import type { ChatMessageDto } from '@/contracts/messages';
import { cardContentOf, cardKindLabel } from '@/features/cards/card-message';
import { isImageFile } from '@/features/messages/file-facts';
import { attachmentsOf, type MessageAttachment } from '@/features/messages/message-model';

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
  /** What a message's card says by now; nothing as long as it isn't known. */
  summaryOf: (message: ChatMessageDto) => { label: string; body: string } | undefined;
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

/** Looks into the card as it is now, and into what its message said of it. */
export function findCard(message: ChatMessageDto, search: HistorySearch): HistoryHit | null {
  if (message.kind !== 'card' || (search.tab !== 'all' && search.tab !== 'card')) return null;
  const { title, description } = message.content;
  const said = [title, description].filter((part) => typeof part === 'string' && part).join(' · ');
  const summary = search.summaryOf(message);
  const cardLabel = summary?.label ?? cardKindLabel({ objectType: cardContentOf(message).objectType ?? '' });
  const snippet = summary?.body || said;
  return holds(`【${cardLabel}】${snippet} ${said}`, search) ? { message, kind: 'card', cardLabel, snippet } : null;
}

export function findFile(message: ChatMessageDto, search: HistorySearch): HistoryHit | null {
  const { tab } = search;
  if (tab === 'message' || tab === 'card') return null;
  const isWanted = ({ name }: MessageAttachment) =>
    Boolean(name) && holds(name!, search) && (tab === 'all' || isImageFile(name) === (tab === 'image'));
  const file = attachmentsOf(message).find(isWanted);
  if (!file) return null;
  return { message, kind: isImageFile(file.name) ? 'image' : 'attachment', file, snippet: file.name! };
}

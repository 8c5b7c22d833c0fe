import type { ChatMessageDto } from '@/contracts/messages';
import { cardContentOf, cardKindLabel } from '@/features/cards/card-message';
import { isImageFile } from '@/features/messages/file-facts';
import { attachmentsOf, type MessageAttachment } from '@/features/messages/message-model';

export type HistoryTab = 'all' | 'message' | 'card' | 'attachment' | 'image';

/** A message that was found by its words or its card, or one of its files. */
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

export function findWords(message: ChatMessageDto, search: HistorySearch): HistoryHit[] {
  if (message.kind !== 'text' || (search.tab !== 'all' && search.tab !== 'message')) return [];
  const text = textOf(message);
  const shown = search.displayText(message);
  if (!(text || shown) || !holds(`${text}\n${shown}`, search)) return [];
  return [{ message, kind: 'message', snippet: shown }];
}

/** Looks into the card as it is now, and into what its message said of it. */
export function findCard(message: ChatMessageDto, search: HistorySearch): HistoryHit[] {
  if (message.kind !== 'card' || (search.tab !== 'all' && search.tab !== 'card')) return [];
  const { title, description } = message.content;
  const said = [title, description].filter((part) => typeof part === 'string' && part).join(' · ');
  const summary = search.summaryOf(message);
  const cardLabel = summary?.label ?? cardKindLabel({ objectType: cardContentOf(message).objectType ?? '' });
  const snippet = summary?.body || said;
  return holds(`【${cardLabel}】${snippet} ${said}`, search) ? [{ message, kind: 'card', cardLabel, snippet }] : [];
}

export function findFiles(message: ChatMessageDto, search: HistorySearch): HistoryHit[] {
  const { tab } = search;
  if (tab === 'message' || tab === 'card') return [];
  return attachmentsOf(message).flatMap((file): HistoryHit[] => {
    const { name = '' } = file;
    const kind = isImageFile(name) ? 'image' : 'attachment';
    const isWanted = name && holds(name, search) && (tab === 'all' || tab === kind);
    return isWanted ? [{ message, kind, file, snippet: name }] : [];
  });
}

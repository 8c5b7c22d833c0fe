import { CARD_KIND_LABELS, CardObjectType } from '@/contracts/cards';
import type { ChatMessageDto } from '@/contracts/messages';
import { isImageName } from '@/features/messages/file-facts';
import { attachmentsOf, type MessageAttachment } from '@/features/messages/message-model';
import { t } from '@/i18n/locale';

export type HistoryTab = 'all' | 'message' | 'card' | 'attachment' | 'image';

/** The labels go through `t`. */
export const HISTORY_TABS: readonly { key: HistoryTab; label: string }[] = [
  { key: 'all', label: '全部' },
  { key: 'message', label: '消息' },
  { key: 'card', label: '卡片' },
  { key: 'attachment', label: '附件' },
  { key: 'image', label: '图片' },
];

/** As many messages are listed when nothing is searched for. */
export const BROWSE_CAP = 100;

/** A message that was found, by its words, its card or the first fitting one of its files. */
export type HistoryHit = { message: ChatMessageDto; snippet: string } & (
  | { kind: 'message' }
  | { kind: 'card'; cardLabel: string }
  | { kind: 'attachment' | 'image'; file: MessageAttachment }
);

export type SearchOptions = {
  /** What the reader sees of a message's text, which may be a translation. */
  displayText?: (message: ChatMessageDto) => string;
  browseCap?: number;
};

type Search = { needle: string; tab: HistoryTab; displayText: (message: ChatMessageDto) => string };

const textOf = ({ content }: ChatMessageDto): string => content.text ?? '';

/** Takes the messages oldest first and returns the newest first, one hit for each at most. */
export function searchMessages(
  messages: readonly ChatMessageDto[],
  query: string,
  tab: HistoryTab,
  { displayText = textOf, browseCap = BROWSE_CAP }: SearchOptions = {},
): HistoryHit[] {
  const needle = query.trim().toLowerCase();
  const most = needle ? Number.POSITIVE_INFINITY : browseCap;
  const hits: HistoryHit[] = [];
  for (let index = messages.length - 1; index >= 0 && hits.length < most; index--) {
    const hit = hitIn(messages[index]!, { needle, tab, displayText });
    if (hit) hits.push(hit);
  }
  return hits;
}

function hitIn(message: ChatMessageDto, search: Search): HistoryHit | null {
  if (message.kind === 'system_note' || message.kind === 'receipt' || message.content.welcome) return null;
  return wordsIn(message, search) ?? cardIn(message, search) ?? fileIn(message, search);
}

const holds = (text: string, { needle }: Search): boolean => text.toLowerCase().includes(needle);

function wordsIn(message: ChatMessageDto, search: Search): HistoryHit | null {
  if (message.kind !== 'text' || (search.tab !== 'all' && search.tab !== 'message')) return null;
  const text = textOf(message);
  const shown = search.displayText(message);
  if (!(text || shown) || !holds(`${text}\n${shown}`, search)) return null;
  return { message, kind: 'message', snippet: shown };
}

/** Knows only what the message says of its card; what the card itself says joins it here, with the cards. */
function cardIn(message: ChatMessageDto, search: Search): HistoryHit | null {
  if (message.kind !== 'card' || (search.tab !== 'all' && search.tab !== 'card')) return null;
  const { title, description, objectType } = message.content;
  const type = CardObjectType.safeParse(objectType).data;
  const cardLabel = t(type ? CARD_KIND_LABELS[type] : '业务卡');
  const snippet = [title, description].filter((part) => typeof part === 'string' && part).join(' · ');
  return holds(`【${cardLabel}】${snippet}`, search) ? { message, kind: 'card', cardLabel, snippet } : null;
}

function fileIn(message: ChatMessageDto, search: Search): HistoryHit | null {
  const { tab } = search;
  if (tab === 'message' || tab === 'card') return null;
  const isWanted = ({ name }: MessageAttachment) =>
    Boolean(name) && holds(name!, search) && (tab === 'all' || isImageName(name) === (tab === 'image'));
  const file = attachmentsOf(message).find(isWanted);
  if (!file) return null;
  return { message, kind: isImageName(file.name) ? 'image' : 'attachment', file, snippet: file.name! };
}

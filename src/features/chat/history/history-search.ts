import type { ChatMessageDto } from '@/contracts/messages';
import type { Option } from '@/ui';
import { findIn } from '../message/message-parts';
import { type HistoryHit, type HistorySearch, type HistoryTab, textOf } from './hits';

/** The labels go through `t`. */
export const HISTORY_TABS: readonly Option<HistoryTab>[] = [
  { value: 'all', label: '全部' },
  { value: 'message', label: '消息' },
  { value: 'card', label: '卡片' },
  { value: 'attachment', label: '附件' },
  { value: 'image', label: '图片' },
];

export type SearchOptions = Partial<Pick<HistorySearch, 'displayText' | 'summaryOf'>>;

export function searchMessages(
  messages: readonly ChatMessageDto[],
  query: string,
  tab: HistoryTab,
  { displayText = textOf, summaryOf = () => undefined }: SearchOptions = {},
): HistoryHit[] {
  const search = { needle: query.trim().toLowerCase(), tab, displayText, summaryOf };
  return messages.flatMap((message) => hitsIn(message, search));
}

/** One at most for a message among others; files that one looks for stand there each. */
function hitsIn(message: ChatMessageDto, search: HistorySearch): HistoryHit[] {
  if (message.kind === 'system_note' || message.kind === 'receipt' || message.content.welcome) return [];
  const hits = findIn(message, search);
  return search.tab === 'all' ? hits.slice(0, 1) : hits;
}

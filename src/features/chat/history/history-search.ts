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

/** As many messages are listed when nothing is searched for. */
export const BROWSE_CAP = 100;

export type SearchOptions = Partial<Pick<HistorySearch, 'displayText' | 'summaryOf'>> & { browseCap?: number };

/** Takes the messages oldest first and returns the newest first, one hit for each at most. */
export function searchMessages(
  messages: readonly ChatMessageDto[],
  query: string,
  tab: HistoryTab,
  { displayText = textOf, summaryOf = () => undefined, browseCap = BROWSE_CAP }: SearchOptions = {},
): HistoryHit[] {
  const needle = query.trim().toLowerCase();
  const most = needle ? Number.POSITIVE_INFINITY : browseCap;
  const hits: HistoryHit[] = [];
  for (let index = messages.length - 1; index >= 0 && hits.length < most; index--) {
    const hit = hitIn(messages[index]!, { needle, tab, displayText, summaryOf });
    if (hit) hits.push(hit);
  }
  return hits;
}

function hitIn(message: ChatMessageDto, search: HistorySearch): HistoryHit | null {
  if (message.kind === 'system_note' || message.kind === 'receipt' || message.content.welcome) return null;
  return findIn(message, search);
}

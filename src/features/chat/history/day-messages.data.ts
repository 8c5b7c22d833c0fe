import { useQuery } from '@tanstack/react-query';
import { useKeptFresh } from '@/core/query/kept-fresh';
import { isUpdateOf, UPDATE_PACE } from '@/features/conversations/conversation-news';
import { fetchPage } from '@/features/conversations/message-pages.data';
import { chatKeys } from '@/features/messages/chat-keys';
import { addDays, dayKey, parseDayKey } from '@/features/work/days/calendar';
import type { Page } from '../timeline/message-timeline';

/** The site answers no more messages of one day. */
export const DAY_PAGE_SIZE = 300;

const DAY_FRESH_MS = 60_000;

/**
 * The messages of one day. The site counts days in a zone of its own, so that some of the reader's belong to its day
 * before or after.
 */
async function fetchDay(conversationId: string, day: string): Promise<Pick<Page, 'messages' | 'hasMore'>> {
  const days = [-1, 0, 1].map((offset) => dayKey(addDays(parseDayKey(day)!, offset)));
  const pages = await Promise.all(days.map((onDate) => fetchPage(conversationId, { onDate })));
  const ofDay = pages.map(({ messages, hasMore }) => {
    const own = messages.filter(({ createdAt }) => dayKey(new Date(createdAt)) === day);
    return { messages: own, hasMore: hasMore && own.length > 0 };
  });
  return { messages: ofDay.flatMap(({ messages }) => messages), hasMore: ofDay.some(({ hasMore }) => hasMore) };
}

/** Without a day nothing is asked. */
export function useDayMessages(conversationId: string, day: string | null) {
  const queryKey = chatKeys.messagesOnDate(conversationId, day ?? '');
  useKeptFresh(queryKey, (event) => day === dayKey(new Date()) && isUpdateOf(conversationId)(event), UPDATE_PACE);
  return useQuery({
    queryKey,
    queryFn: () => fetchDay(conversationId, day ?? ''),
    enabled: day !== null,
    staleTime: DAY_FRESH_MS,
    meta: { persist: false },
  });
}

import type { ChatMessageDto } from '@/contracts/messages';
import { catchUpAfter, highestSeq } from '@/features/messages/message-model';
import { isDetached, type MessageTimeline, type Page, withNewer, withNewestPage } from './message-timeline';
import type { Pages } from './pages.data';

/** After so many pages of news the window starts anew from the newest one. */
export const MAX_CATCH_UP_PAGES = 10;

/** What the site had to say to a window, and which window that was. */
export type News = { asked: MessageTimeline } & (
  | { newest: Page }
  | { newer: ChatMessageDto[] /** Nothing is missing up to this `seq`. */; confirmed: number }
);

/** Asks for everything after what the window holds, or for the newest page when that can't be continued. */
export async function fetchNews(asked: MessageTimeline, pages: Pages): Promise<News> {
  if (!asked.complete || isDetached(asked)) return { asked, newest: await pages.fetch() };
  const newer: ChatMessageDto[] = [];
  let cursor = Math.min(catchUpAfter(asked.messages), asked.gapAfter ?? Number.POSITIVE_INFINITY);
  for (let count = 1; count <= MAX_CATCH_UP_PAGES; count++) {
    const { messages, hasMore } = await pages.fetch({ afterSeq: cursor });
    newer.push(...messages);
    cursor = highestSeq(messages);
    if (!hasMore || !cursor)
      return { asked, newer, confirmed: Math.max(highestSeq(asked.messages), highestSeq(newer)) };
  }
  return { asked, newest: await pages.fetch() };
}

/** The newest message of the site at that time. */
export const newestSeqOf = (news: News): number =>
  'newest' in news ? highestSeq(news.newest.messages) : news.confirmed;

/** Whether the news still belong to the window: another one may have taken its place, or it was detached. */
export const fitsWindow = (now: MessageTimeline, { asked }: News): boolean =>
  now.generation === asked.generation && isDetached(now) === isDetached(asked);

export const withNews = (now: MessageTimeline, news: News): MessageTimeline =>
  'newest' in news ? withNewestPage(now, news.newest) : withNewer(now, news.newer, news.confirmed);

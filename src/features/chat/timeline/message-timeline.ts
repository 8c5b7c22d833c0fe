import type { ChatMessageDto } from '@/contracts/messages';
import { highestSeq, mergeBySeq, PAGE_SIZE } from '@/features/messages/message-model';

/**
 * The messages of one conversation that the device holds, without a gap and in the order of `seq`. They reach up to
 * the newest one, unless the window was loaded around an old message: then it is detached.
 */
export type MessageTimeline = {
  messages: ChatMessageDto[];
  hasMoreBefore: boolean;
  /** False until the site has answered once. */
  complete: boolean;
  /** Only in a detached window. */
  hasMoreAfter?: true;
  /** Raised whenever other messages take the place of these; what was asked for before then no longer fits. */
  windowEpoch: number;
  /** Live messages were stored beyond ones that are still missing after this `seq`. */
  gapAfter?: number;
  /** Live messages that a detached window had no place for: the newest, and those that count as news. */
  missed?: { newest: number; news: number[] };
};

/** What the site answers, its bad messages left out. */
export type Page = { messages: ChatMessageDto[]; hasMore: boolean; hasMoreAfter?: boolean };

export const EMPTY_TIMELINE: MessageTimeline = { messages: [], hasMoreBefore: false, complete: false, windowEpoch: 0 };

export const isDetached = (timeline: MessageTimeline): boolean => timeline.hasMoreAfter === true;

/** Where something is missing above a `seq` up to which nothing is. */
function gapAbove(messages: readonly ChatMessageDto[], confirmed: number): number | undefined {
  let last = confirmed;
  for (const { seq } of messages) {
    if (seq > last + 1) return last;
    last = Math.max(last, seq);
  }
  return undefined;
}

/** Takes in one message as it was when it was stored: what is held already is as new or newer. */
export function withArrival(now: MessageTimeline, message: ChatMessageDto, isNews = false): MessageTimeline {
  const { messages, missed } = now;
  if (messages.some(({ seq }) => seq === message.seq)) return now;
  if (isDetached(now)) {
    const { newest = 0, news = [] } = missed ?? {};
    const isCounted = !isNews || news.includes(message.seq);
    if (isCounted && message.seq <= newest) return now;
    return {
      ...now,
      missed: { newest: Math.max(newest, message.seq), news: isCounted ? news : [...news, message.seq] },
    };
  }
  if (!now.complete) return { ...now, messages: mergeBySeq(messages, [message]) };
  // An event that comes again long after; paging back finds the message in its place.
  if (now.hasMoreBefore && message.seq < (messages[0]?.seq ?? 0)) return now;
  const merged = mergeBySeq(messages, [message]);
  return { ...now, messages: merged, gapAfter: now.gapAfter ?? gapAbove(merged, highestSeq(messages)) };
}

/** Joins messages that came after those held; `confirmed` is the `seq` up to which nothing is missing. */
export function withNewer(now: MessageTimeline, newer: ChatMessageDto[], confirmed: number): MessageTimeline {
  const messages = mergeBySeq(now.messages, newer);
  const gapAfter = gapAbove(messages, confirmed);
  return messages === now.messages && gapAfter === now.gapAfter ? now : { ...now, messages, gapAfter };
}

/** Whether nothing lies between the window and the newest page. */
export function continues(now: MessageTimeline, { messages, hasMore }: Page): boolean {
  const first = hasMore ? (messages[0]?.seq ?? 0) : 0;
  return now.complete && !isDetached(now) && first <= (now.gapAfter ?? highestSeq(now.messages)) + 1;
}

/**
 * Takes in the newest page, which also tells what became of the messages that are held already. Where it doesn't
 * continue them the window starts anew from it, and only live messages that are newer still stay.
 */
export function withNewestPage(now: MessageTimeline, page: Page): MessageTimeline {
  const last = highestSeq(page.messages);
  if (continues(now, page)) {
    const reachesBack = page.messages.some(({ seq }) => seq < (now.messages[0]?.seq ?? 0));
    const joined = withNewer(now, page.messages, Math.max(last, now.gapAfter ?? highestSeq(now.messages)));
    return reachesBack ? { ...joined, hasMoreBefore: page.hasMore } : joined;
  }
  const live = isDetached(now) ? [] : now.messages.filter(({ seq }) => seq > last);
  const messages = mergeBySeq(page.messages, live);
  const isMissing = (now.missed?.newest ?? 0) > last;
  // Before the first load there may be live messages, which the page usually holds, too.
  const isReplaced = now.complete || now.messages.some(({ seq }) => seq < (messages[0]?.seq ?? 0));
  return {
    messages,
    hasMoreBefore: page.hasMore,
    complete: true,
    windowEpoch: isReplaced ? now.windowEpoch + 1 : now.windowEpoch,
    gapAfter: isMissing ? last : gapAbove(messages, last),
  };
}

/** Joins the page before `beforeSeq`. The start may have moved on meanwhile; then the page says nothing about it. */
export function withEarlierPage(now: MessageTimeline, page: Page, beforeSeq: number): MessageTimeline {
  const isStart = now.messages[0]?.seq === beforeSeq;
  const hasMoreBefore = isStart ? page.hasMore && page.messages.length > 0 : now.hasMoreBefore;
  return { ...now, messages: mergeBySeq(now.messages, page.messages), hasMoreBefore };
}

/** Joins the page after `afterSeq` to a detached window, which thereby may reach the newest message. */
export function withLaterPage(now: MessageTimeline, page: Page, afterSeq: number): MessageTimeline {
  const isEnd = now.messages.at(-1)?.seq === afterSeq;
  const { hasMoreBefore } = now;
  const hasMoreAfter = isEnd ? page.hasMore && page.messages.length > 0 : isDetached(now);
  return withWindow(now, page.messages, { mode: 'merge', hasMoreBefore, hasMoreAfter });
}

export type WindowEnds = { first: number; last: number; hasMoreBefore: boolean; hasMoreAfter: boolean };

type Joined = { mode: 'merge' | 'replace'; hasMoreBefore: boolean; hasMoreAfter: boolean };

/** What lies between two windows, counted in `seq`; null when they overlap or touch. */
export function windowGap(current: WindowEnds, incoming: WindowEnds): { side: 'older' | 'newer'; size: number } | null {
  if (incoming.last < current.first - 1) return { side: 'older', size: current.first - incoming.last - 1 };
  if (incoming.first > current.last + 1) return { side: 'newer', size: incoming.first - current.last - 1 };
  return null;
}

/** How a loaded window goes together with the one shown: merged when they overlap or touch. */
export function joinWindow(current: WindowEnds | null, incoming: WindowEnds): Joined {
  if (!current || windowGap(current, incoming)) {
    return { mode: 'replace', hasMoreBefore: incoming.hasMoreBefore, hasMoreAfter: incoming.hasMoreAfter };
  }
  return {
    mode: 'merge',
    hasMoreBefore: (incoming.first < current.first ? incoming : current).hasMoreBefore,
    hasMoreAfter: (incoming.last > current.last ? incoming : current).hasMoreAfter,
  };
}

const endsOf = (messages: ChatMessageDto[], hasMoreBefore: boolean, hasMoreAfter: boolean): WindowEnds | null => {
  const first = messages[0]?.seq;
  const last = messages.at(-1)?.seq;
  return first === undefined || last === undefined ? null : { first, last, hasMoreBefore, hasMoreAfter };
};

/** The window shown; null while there is none to which another one could be joined. */
export const windowOf = (now: MessageTimeline): WindowEnds | null =>
  now.complete ? endsOf(now.messages, now.hasMoreBefore, isDetached(now)) : null;

export const windowOfPage = ({ messages, hasMore, hasMoreAfter = false }: Page): WindowEnds | null =>
  endsOf(messages, hasMore, hasMoreAfter);

function withWindow(now: MessageTimeline, loaded: ChatMessageDto[], joined: Joined): MessageTimeline {
  const { mode, hasMoreBefore, hasMoreAfter } = joined;
  const messages = mergeBySeq(mode === 'merge' ? now.messages : [], loaded);
  const windowEpoch = mode === 'merge' ? now.windowEpoch : now.windowEpoch + 1;
  const window = { messages, hasMoreBefore, complete: true, windowEpoch };
  if (hasMoreAfter) return { ...window, hasMoreAfter, missed: now.missed };
  const last = highestSeq(messages);
  const gapAfter = (now.missed?.newest ?? 0) > last ? last : mode === 'merge' ? now.gapAfter : undefined;
  return { ...window, gapAfter };
}

/** Shows what was loaded around a message, joined to the window where that leaves no gap. */
export function withJump(now: MessageTimeline, page: Page): MessageTimeline {
  const incoming = windowOfPage(page);
  return incoming ? withWindow(now, page.messages, joinWindow(windowOf(now), incoming)) : now;
}

/** What is kept of a conversation that nobody looks at: its newest page at most, and all that is left to be read. */
export function trimmed(now: MessageTimeline, readSeq = Number.POSITIVE_INFINITY): MessageTimeline {
  const windowEpoch = now.windowEpoch + 1;
  if (isDetached(now)) return { ...EMPTY_TIMELINE, windowEpoch };
  const unread = now.messages.filter(({ seq }) => seq > readSeq).length;
  const messages = now.messages.slice(-Math.max(PAGE_SIZE, unread));
  return messages.length < now.messages.length ? { ...now, messages, hasMoreBefore: true, windowEpoch } : now;
}

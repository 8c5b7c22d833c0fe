import type { QueryClient, QueryKey } from '@tanstack/react-query';
import type { ChatMessageDto } from '@/contracts/messages';
import { pause } from '@/core/write/insist';
import { chatKeys } from '@/features/messages/chat-keys';
import { catchUpAfter, highestSeq } from '@/features/messages/message-model';
import { continues, isDetached, type MessageTimeline, type Page, withNewer, withNewestPage } from './message-timeline';
import type { Pages } from './pages.data';
import type { Reading } from './reading';
import type { TimelineStore } from './timeline-store.data';
import type { Timers } from './timers';

/** After so many pages of news the window starts anew from the newest one. */
export const MAX_CATCH_UP_PAGES = 10;
const TRY_AGAIN_MS = 10_000;
/** Whoever waits longer takes what shows for all there is, unless they are told. */
const LATE_MS = 2000;
/** A call that has no answer so long after a connect was made on a line that has gone, or waits for its next try. */
const STUCK_AFTER_MS = 2000;
/** When to look for the assistant's answer, should its events be lost. */
const ANSWERS_AFTER_MS = [2500, 7000];

type Surroundings = {
  conversationId: string;
  client: QueryClient;
  store: TimelineStore;
  pages: Pages;
  reading: Reading;
  timers: Timers;
  /** Runs before those who wait for a catch-up go on. */
  caughtUp: () => Promise<void>;
  update: () => void;
};

/** What the site had to say to a window, and which window that was. */
type Answer = { asked: MessageTimeline } & (
  | { newest: Page }
  | { newer: ChatMessageDto[] /** Nothing is missing up to this `seq`. */; confirmed: number }
);

/** Asks the site for what is new in a conversation. Nothing else does, but for what a person asks to see. */
export class News {
  /** Why the last catch-up failed. */
  failure: Error | null = null;
  /** The site has not answered for a while: newer messages may be missing. */
  isLate = false;
  private readonly key: QueryKey;
  private running: Promise<boolean> | null = null;
  /** Events were missed: finished messages may have changed, too. */
  private isBehind = true;

  constructor(private readonly around: Surroundings) {
    this.key = [...chatKeys.messages(around.conversationId), 'news'];
  }

  /**
   * Fetches what came since, once for everybody who asks meanwhile; false when it can't be had. A window around an old
   * message stays as it is.
   */
  readonly catchUp = async (): Promise<boolean> => {
    if (isDetached(this.around.store.now)) return false;
    if (!this.running) {
      this.failure = null;
      const running = this.run();
      this.running = running;
      this.around.timers.run(LATE_MS, () => this.running === running && this.noteLate(true));
      this.around.update();
    }
    return this.running;
  };

  private noteLate(isLate: boolean) {
    this.isLate = isLate;
    this.around.update();
  }

  /** The same after a time without events. A catch-up that is under way may have begun too early. */
  async catchUpAnew(): Promise<boolean> {
    const { running } = this;
    this.isBehind = true;
    await Promise.race([running, pause(STUCK_AFTER_MS)]);
    if (running && running === this.running) await this.around.client.cancelQueries({ queryKey: this.key });
    await running;
    return this.catchUp();
  }

  /** Nobody listens any more: the next visit would share an answer that lacks what has changed since it was asked for. */
  giveUp() {
    void this.around.client.cancelQueries({ queryKey: this.key });
  }

  catchUpWithAnswer() {
    for (const ms of ANSWERS_AFTER_MS) this.around.timers.run(ms, () => this.catchUp());
  }

  private async run(): Promise<boolean> {
    const { store, timers, caughtUp, update } = this.around;
    const { isBehind } = this;
    this.isBehind = false;
    try {
      // Another window that took the place of the one asked for still lacks its news.
      while (!this.takeIn(await this.ask(isBehind)) && !isDetached(store.now) && store.isOpen);
      await caughtUp();
      this.isLate = false;
    } catch (error) {
      this.failure = error as Error;
      this.isBehind ||= isBehind;
      // What is missing would stay so until something else happens; with nothing to show, people are asked instead.
      if (store.now.complete) timers.run(TRY_AGAIN_MS, this.catchUp);
    }
    this.running = null;
    update();
    return !this.failure;
  }

  /** All screens of the conversation share one call. */
  private ask(isBehind: boolean): Promise<Answer> {
    const { client, store, pages } = this.around;
    return client.fetchQuery({
      queryKey: [...this.key, isBehind],
      queryFn: () => fetchNews(store.now, pages, isBehind),
      staleTime: 0,
      gcTime: 0,
      meta: { persist: false },
    });
  }

  private takeIn(answer: Answer): boolean {
    const { store, reading } = this.around;
    reading.newest ??= 'newest' in answer ? highestSeq(answer.newest.messages) : answer.confirmed;
    const fits = isSameWindow(store.now, answer.asked);
    if (fits) store.change((now) => withAnswer(now, answer));
    return fits;
  }
}

/** Asks for everything after what the window holds, or for the newest page when that can't be continued. */
async function fetchNews(asked: MessageTimeline, pages: Pages, isBehind: boolean): Promise<Answer> {
  const isFirst = !asked.complete || isDetached(asked);
  if (isFirst || isBehind) {
    const newest = await pages.fetch();
    if (isFirst || continues(asked, newest)) return { asked, newest };
  }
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

/** Another window may have taken the place of the one that was asked for, or it was detached. */
const isSameWindow = (now: MessageTimeline, asked: MessageTimeline): boolean =>
  now.windowEpoch === asked.windowEpoch && isDetached(now) === isDetached(asked);

const withAnswer = (now: MessageTimeline, answer: Answer): MessageTimeline =>
  'newest' in answer ? withNewestPage(now, answer.newest) : withNewer(now, answer.newer, answer.confirmed);

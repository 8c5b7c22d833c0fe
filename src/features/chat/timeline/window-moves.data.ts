import type { ChatMessageDto } from '@/contracts/messages';
import { errorMessage } from '@/core/http/client';
import { highestSeq, mergeBySeq, PAGE_SIZE } from '@/features/messages/message-model';
import { t } from '@/i18n/locale';
import type { ToastTone } from '@/ui';
import {
  isDetached,
  type Page,
  windowGap,
  windowOf,
  windowOfPage,
  withEarlierPage,
  withJump,
  withLaterPage,
  withNewestPage,
} from './message-timeline';
import type { News } from './news.data';
import type { Pages } from './pages.data';
import type { TimelineStore } from './timeline-store.data';
import type { Timers } from './timers';

/** The largest gap, counted in `seq`, that a jump fills instead of leaving the window shown. */
export const GAP_FILL_MAX = 150;
const GAP_FILL_PAGES = Math.ceil(GAP_FILL_MAX / PAGE_SIZE) + 1;
const PAGE_BACK_MAX = 60;
const TRY_AGAIN_MS = 10_000;
/** So many unread messages that the newest page has no room for are loaded. Nobody reads more than that. */
export const UNREAD_MAX = 1000;

export type Tell = (message: string, tone?: ToastTone) => void;

type Surroundings = {
  store: TimelineStore;
  pages: Pages;
  news: News;
  timers: Timers;
  tell: Tell;
  update: () => void;
};

/** Moves the window of a timeline: page by page, or with a jump to an old message and back to the newest. */
export class WindowMoves {
  loadingEarlier = false;
  pagedBack = false;
  private laterLoads = 0;
  /** The latest jump wins; an earlier one that arrives after it is dropped. */
  private jumps = 0;
  /** The way back of a reader who has written from among old messages. */
  private returning: 'underWay' | 'waiting' | null = null;

  constructor(private readonly around: Surroundings) {}

  get loadingLater(): boolean {
    return this.laterLoads > 0;
  }

  async loadEarlier(): Promise<void> {
    const { hasMoreBefore, messages } = this.around.store.now;
    const first = messages[0]?.seq;
    if (this.loadingEarlier || !hasMoreBefore || first === undefined) return;
    this.loadingEarlier = true;
    this.pagedBack = true;
    this.around.update();
    await this.orTell(this.fetchEarlier(first));
    this.loadingEarlier = false;
    this.around.update();
  }

  /** Goes back until nothing after a `seq` is missing, or so far that nobody would read it all. False when that fails. */
  async reachBack(seq: number): Promise<boolean> {
    const firstHeld = () => this.around.store.now.messages[0]?.seq ?? 0;
    const wanted = Math.max(seq + 1, firstHeld() - UNREAD_MAX);
    await this.pageBackAtOnce(Math.ceil((firstHeld() - wanted) / PAGE_SIZE));
    await this.pageBackWhile(() => firstHeld() > wanted, PAGE_BACK_MAX);
    return firstHeld() <= wanted;
  }

  /** Asks for several earlier pages together, and takes in those up to which nothing is missing. */
  private async pageBackAtOnce(count: number): Promise<void> {
    const { store, pages } = this.around;
    const { windowEpoch, messages } = store.now;
    const starts = Array.from({ length: count }, (_, index) => (messages[0]?.seq ?? 0) - index * PAGE_SIZE);
    const loaded = await Promise.all(starts.map((beforeSeq) => pages.fetch({ beforeSeq }).catch(() => null)));
    for (const [index, page] of loaded.entries()) {
      if (!page || store.now.windowEpoch !== windowEpoch) return;
      store.change((now) => withEarlierPage(now, page, starts[index]!));
      // Another site may give fewer at a time.
      if (page.messages.length < PAGE_SIZE) return;
    }
  }

  /** Extends a detached window towards the newest message. */
  async loadLater(): Promise<void> {
    const { store, pages } = this.around;
    const asked = store.now;
    const last = asked.messages.at(-1)?.seq;
    if (!isDetached(asked) || this.loadingLater || last === undefined) return;
    await this.whileLoadingLater(async () => {
      const page = await pages.fetch({ afterSeq: last });
      store.change((now) => (now.windowEpoch === asked.windowEpoch ? withLaterPage(now, page, last) : now));
    });
  }

  /** Puts the newest page in the place of a detached window. */
  async jumpToLatest(): Promise<void> {
    if (isDetached(this.around.store.now)) await this.whileLoadingLater(() => this.fetchLatest());
  }

  /** The same without a word about failures: it is tried again until the reader is there, or goes elsewhere. */
  readonly returnToLatest = async (): Promise<void> => {
    const { store, timers } = this.around;
    if (!isDetached(store.now) || this.returning === 'underWay') return;
    this.returning = 'underWay';
    await this.whileLoadingLater(() => this.fetchLatest().catch(() => {}));
    if (this.returning !== 'underWay') return;
    this.returning = isDetached(store.now) ? 'waiting' : null;
    timers.run(TRY_AGAIN_MS, this.resumeReturn);
  };

  readonly resumeReturn = () => this.returning && this.returnToLatest();

  /** Makes a message part of the window, with a window of its own when it lies too far away. */
  async ensureLoaded(messageId: string, windows: boolean): Promise<boolean> {
    if (this.holds(messageId)) return true;
    if (!windows) return this.pageBackTo(messageId);
    this.returning = null;
    this.jumps += 1;
    const jump = this.jumps;
    const page = await this.around.pages.fetch({ around: messageId }).catch(() => null);
    if (!page || jump !== this.jumps) return this.holds(messageId);
    // A site that doesn't know windows answers something else.
    if (page.hasMoreAfter === undefined) return this.pageBackTo(messageId);
    const bridged = await this.bridged(page);
    if (jump === this.jumps) this.around.store.change((now) => withJump(now, bridged));
    return this.holds(messageId);
  }

  /** Drops the jump that is under way. */
  stay() {
    this.jumps += 1;
  }

  private async fetchLatest(): Promise<void> {
    const { store, pages, news } = this.around;
    this.jumps += 1;
    const jump = this.jumps;
    const page = await pages.fetch();
    // The line works again: what the page lacks can be asked for at once.
    news.failure = null;
    store.change((now) => (jump === this.jumps && isDetached(now) ? withNewestPage(now, page) : now));
  }

  private holds(messageId: string): boolean {
    return this.around.store.now.messages.some(({ id }) => id === messageId);
  }

  private async fetchEarlier(beforeSeq: number): Promise<void> {
    const { store, pages } = this.around;
    const { windowEpoch } = store.now;
    const page = await pages.fetch({ beforeSeq });
    store.change((now) => (now.windowEpoch === windowEpoch ? withEarlierPage(now, page, beforeSeq) : now));
  }

  private async pageBackTo(messageId: string): Promise<boolean> {
    const { store, news } = this.around;
    if (!store.now.complete) await news.catchUp();
    await this.pageBackWhile(() => !this.holds(messageId), PAGE_BACK_MAX);
    return this.holds(messageId);
  }

  private async pageBackWhile(isMissing: () => boolean, pages: number): Promise<void> {
    let asked = Number.POSITIVE_INFINITY;
    for (let count = 0; count < pages && isMissing(); count++) {
      const { messages, hasMoreBefore } = this.around.store.now;
      const first = messages[0]?.seq;
      // Without an older first message the last page brought nothing, or was overtaken.
      if (!hasMoreBefore || first === undefined || first >= asked) return;
      asked = first;
      await this.fetchEarlier(first).catch(() => {});
    }
  }

  /** Adds to a loaded window what lies between it and the one shown, when that is little. */
  private async bridged(page: Page): Promise<Page> {
    const current = windowOf(this.around.store.now);
    const incoming = windowOfPage(page);
    const gap = current && incoming && windowGap(current, incoming);
    if (!gap || gap.size > GAP_FILL_MAX) return page;
    const [from, to] = gap.side === 'older' ? [incoming.last, current.first] : [current.last, incoming.first];
    const between = await this.fetchBetween(from, to).catch(() => []);
    return { ...page, messages: mergeBySeq(page.messages, between) };
  }

  /** The messages between two others, or none when not all of them can be had. */
  private async fetchBetween(from: number, to: number): Promise<ChatMessageDto[]> {
    const between: ChatMessageDto[] = [];
    let last = from;
    for (let count = 0; count < GAP_FILL_PAGES && last < to - 1; count++) {
      const { messages, hasMore } = await this.around.pages.fetch({ afterSeq: last });
      between.push(...messages.filter(({ seq }) => seq < to));
      last = highestSeq(messages);
      if (!hasMore || !last) break;
    }
    return last >= to - 1 ? between : [];
  }

  private async whileLoadingLater(load: () => Promise<void>): Promise<void> {
    this.laterLoads += 1;
    this.around.update();
    await this.orTell(load());
    this.laterLoads -= 1;
    this.around.update();
  }

  private orTell(loading: Promise<void>): Promise<void> {
    return loading.catch((error) => this.around.tell(errorMessage(error, t('加载失败，请稍后重试')), 'error'));
  }
}

import type { QueryClient } from '@tanstack/react-query';
import type { ServerEvent } from '@/contracts/realtime';
import { createListeners } from '@/core/listeners';
import { chatKeys } from '@/features/messages/chat-keys';
import { applyPatch, highestSeq, isSurelyMine } from '@/features/messages/message-model';
import { pendingKey } from '@/features/work/pending/pending.data';
import { fetchNews, fitsWindow, type News, newestSeqOf, withNews } from './catch-up.data';
import type { ChatMessagesActions, ChatMessagesOptions, ChatMessagesState } from './chat-messages';
import { viewOf } from './chat-view';
import { isDetached, trimmed, withArrival } from './message-timeline';
import { MessageWrites } from './message-writes.data';
import { Outbox } from './outbox';
import { type ChatApi, Pages } from './pages.data';
import { ReadMarker } from './read-marker.data';
import { StreamTexts } from './stream-texts';
import { TimelineStore } from './timeline-store.data';
import { type Tell, WindowMoves } from './window-moves.data';

const POLL_MS = 4000;
const TRY_AGAIN_MS = 10_000;
/** When to look for the assistant's answer, should its events be lost. */
const FOLLOW_UPS_MS = [2500, 7000];
/** Streamed pieces that come closer together are drawn at once. */
const DRAW_EVERY_MS = 50;

/** What the engine builds on; `tell` shows a short message above every screen. */
export type Surroundings = { client: QueryClient; api: ChatApi; tell: Tell };

/** Who reads, and how. */
export type Reader = Omit<ChatMessagesOptions, 'conversationId'>;

type Happening<Type extends ServerEvent['type']> = Extract<ServerEvent, { type: Type }>;

/** Keeps the messages of one conversation in step with the site, for one screen. */
export class ChatEngine {
  /** What to show; another object whenever something changed. */
  state: ChatMessagesState;
  readonly actions: ChatMessagesActions;

  private readonly changes = createListeners();
  private readonly store: TimelineStore;
  private readonly pages: Pages;
  private readonly moves: WindowMoves;
  private readonly outbox: Outbox;
  private readonly marker: ReadMarker;
  private readonly streams = new StreamTexts();
  private readonly timers = new Map<() => unknown, ReturnType<typeof setTimeout>>();
  private running: Promise<boolean> | null = null;
  private failure: Error | null = null;
  /** Without messages from the last visit nothing shows until the first unread one is there. */
  private beganEmpty = false;
  private isReaching = false;
  private hasOpened = false;
  /** Where reading had ended when the conversation was opened. */
  private readSeq: number | null;
  /** The newest message at that time. */
  private openedAt: number | null = null;

  constructor(
    readonly conversationId: string,
    private readonly around: Surroundings,
    private reader: Reader,
  ) {
    const { client, api, tell } = around;
    const { catchUp, look, followUp, later, update: changed } = this;
    this.store = new TimelineStore(client, conversationId);
    this.pages = new Pages(conversationId, api);
    this.outbox = new Outbox(conversationId);
    this.marker = new ReadMarker(conversationId, client, api);
    this.moves = new WindowMoves({ store: this.store, pages: this.pages, tell, firstLoad: catchUp, changed });
    const { store, outbox } = this;
    const parts = { conversationId, api, tell, store, outbox, catchUp, look, followUp, later, changed };
    this.actions = this.makeActions(new MessageWrites(parts));
    this.readSeq = reader.lastReadSeq ?? null;
    this.state = this.view(null);
  }

  /** Loads and stays up to date until the returned function is called. */
  open(): () => void {
    const isFirst = !this.store.watchers;
    const unsubscribe = this.store.subscribe(this.update);
    // Reading begins at the newest message, also after an app that ended in an old window.
    if (isFirst || isDetached(this.store.now)) this.store.change(trimmed);
    this.beganEmpty = !this.store.now.complete;
    void this.refresh();
    return () => {
      if (this.store.watchers === 1) this.store.change(trimmed);
      unsubscribe();
      for (const timer of this.timers.values()) clearTimeout(timer);
      this.timers.clear();
    };
  }

  readonly subscribe = (listener: () => void): (() => void) => this.changes.add(listener);

  setReader(reader: Reader) {
    this.reader = reader;
    const isLate = this.readSeq === null && Boolean(reader.lastReadSeq) && this.hasOpened;
    this.readSeq ??= reader.lastReadSeq ?? null;
    if (isLate) void this.reachUnread();
    this.update();
  }

  onEvent(event: ServerEvent) {
    if (event.type === 'conversation.message.created') this.onCreated(event);
    else if (event.type === 'conversation.message.updated') this.onUpdated(event);
    else if (event.type === 'run.delta') this.onDelta(event);
  }

  /** A load that began before the connection may lack what came in between. */
  async onConnect(): Promise<void> {
    await this.running;
    await this.catchUp();
  }

  private makeActions(writes: MessageWrites): ChatMessagesActions {
    const { moves } = this;
    return {
      retry: () => void this.refresh(),
      catchUp: async () => void (await this.catchUp()),
      loadEarlier: () => moves.loadEarlier(),
      loadLater: () => moves.loadLater(),
      jumpToLatest: () => moves.jumpToLatest(),
      ensureLoaded: (messageId) => moves.ensureLoaded(messageId, this.reader.windows ?? false),
      send: async (input) => {
        if (isDetached(this.store.now)) await moves.jumpToLatest();
        await writes.send(input, this.reader.myId);
      },
      stop: async () => {
        const reply = this.state.streamingMessage;
        if (reply) await writes.stop(reply.id);
      },
      regenerate: (messageId) => writes.regenerate(messageId),
    };
  }

  private onCreated({ conversationId, message }: Happening<'conversation.message.created'>) {
    if (conversationId !== this.conversationId) return this.streams.ignore(message.id);
    const isNews = message.kind !== 'system_note' && !isSurelyMine(message, this.reader.myId);
    this.store.change((now) => withArrival(now, message, isNews));
  }

  private onUpdated(event: Happening<'conversation.message.updated'>) {
    const { conversationId, messageId, patch } = event;
    if (conversationId !== this.conversationId) return this.streams.ignore(messageId);
    this.pages.noteUpdate(event);
    this.store.change((now) => {
      const messages = applyPatch(now.messages, messageId, patch);
      return messages === now.messages ? now : { ...now, messages };
    });
    this.streams.follow(event);
    const draftId = patch.content?.draftId;
    if (typeof draftId === 'string') this.refreshDraft(draftId);
  }

  private refreshDraft(draftId: string) {
    const { client } = this.around;
    const isOfDraft = (key: readonly unknown[]) => key[0] === 'cards' && key.includes(draftId);
    void client.invalidateQueries({ predicate: ({ queryKey }) => isOfDraft(queryKey) });
    void client.invalidateQueries({ queryKey: pendingKey });
  }

  private onDelta(event: Happening<'run.delta'>) {
    if (event.conversationId && event.conversationId !== this.conversationId) return;
    if (this.streams.add(event, this.holds(event.messageId))) this.later(DRAW_EVERY_MS, this.update);
  }

  private holds(messageId: string): boolean {
    return this.store.now.messages.some(({ id }) => id === messageId);
  }

  /** Fetches what came since; a detached window stays as it is. */
  private readonly catchUp = async (): Promise<boolean> => !isDetached(this.store.now) && this.refresh();

  /** Joins a load that is already running. */
  private refresh(): Promise<boolean> {
    if (!this.running) {
      this.failure = null;
      this.running = this.load();
      this.update();
    }
    return this.running;
  }

  private async load(): Promise<boolean> {
    try {
      while (!(await this.loadOnce()));
      this.marker.retry();
      if (!this.hasOpened) await this.finishOpening();
    } catch (error) {
      this.failure = error as Error;
      // What is missing would stay so until something else happens; with nothing to show, people are asked instead.
      if (this.store.now.complete) this.later(TRY_AGAIN_MS, this.catchUp);
    }
    this.running = null;
    this.update();
    return !this.failure;
  }

  private async finishOpening() {
    await this.reachUnread();
    this.hasOpened = true;
    const newest = this.store.now.messages.at(-1);
    if (newest && isSurelyMine(newest, this.reader.myId)) this.followUp();
  }

  /** Fetches the unread messages that the newest page had no room for. */
  private async reachUnread() {
    const { now } = this.store;
    const isAllThere = !now.hasMoreBefore || !this.readSeq || (now.messages[0]?.seq ?? 0) <= this.readSeq + 1;
    if (!this.beganEmpty || isAllThere || isDetached(now)) return;
    this.isReaching = true;
    await this.moves.reachBack(this.readSeq ?? 0);
    this.isReaching = false;
    this.update();
  }

  /** False when another window took the place of the one that was asked for, and still lacks its news. */
  private async loadOnce(): Promise<boolean> {
    const { store } = this;
    const news = await this.around.client.fetchQuery({
      queryKey: [...chatKeys.messages(this.conversationId), 'news'],
      queryFn: () => fetchNews(store.now, this.pages),
      staleTime: 0,
      gcTime: 0,
      meta: { persist: false },
    });
    this.openedAt ??= newestSeqOf(news);
    return this.take(news) || isDetached(store.now) || !store.isOpen;
  }

  private take(news: News): boolean {
    const fits = fitsWindow(this.store.now, news);
    if (fits) this.store.change((now) => withNews(now, news));
    return fits;
  }

  /** Asks the site once, now, whatever else is under way. */
  private readonly look = async (): Promise<boolean> => {
    try {
      return this.take(await fetchNews(this.store.now, this.pages));
    } catch {
      return false;
    }
  };

  private view(last: ChatMessagesState | null): ChatMessagesState {
    const { moves, streams, readSeq, openedAt, failure } = this;
    const { myId } = this.reader;
    const timeline = this.store.now;
    const sending = this.outbox.shown;
    // An old window that the last visit left behind gives way as soon as the conversation opens.
    const isFirstLoad = isDetached(timeline) ? !this.store.isOpen : this.beganEmpty && !this.hasOpened;
    const isOpening = isFirstLoad || this.isReaching;
    return viewOf({ timeline, moves, streams, sending, myId, readSeq, openedAt, isOpening, failure }, last);
  }

  private readonly update = () => {
    this.outbox.match(this.store.now.messages);
    const last = this.state;
    this.state = this.view(last);
    if (this.state !== last) this.changes.call();
    if (this.store.isOpen) this.attend();
  };

  /** Does what the present state asks for. */
  private attend() {
    const { now } = this.store;
    if (now.complete && !isDetached(now)) {
      if (this.reader.lastReadSeq !== undefined) void this.marker.markUpTo(highestSeq(now.messages));
      if (now.gapAfter !== undefined && !this.failure) void this.refresh();
    }
    const isAwaiting = this.streams.awaitMessages((id) => this.holds(id));
    if (isAwaiting || this.state.streamingMessage) this.later(POLL_MS, this.poll);
  }

  private readonly poll = () => {
    void this.catchUp();
    this.update();
  };

  private readonly followUp = () => {
    for (const ms of FOLLOW_UPS_MS) this.later(ms, () => this.catchUp());
  };

  /** Runs something some time later; what waits already is not put off, nor run twice. */
  private readonly later = (ms: number, run: () => unknown) => {
    if (!this.store.isOpen || this.timers.has(run)) return;
    const start = () => {
      this.timers.delete(run);
      run();
    };
    this.timers.set(run, setTimeout(start, ms));
  };
}

import type { QueryClient } from '@tanstack/react-query';
import type { ConversationDto } from '@/contracts/conversations';
import { isUndecided } from '@/core/http/failures';
import {
  conversationPath,
  conversationsKey,
  patchConversation,
  refreshUnreadChats,
} from '@/features/conversations/conversations.data';
import type { ChatApi } from '@/features/conversations/message-pages.data';
import { noteTold, noteUntold } from '../reads/untold-reads.data';
import type { Timers } from './timers';

/** Whoever scrolls through many new messages has read another one with each row. */
const PACE_MS = 1000;
const TRY_AGAIN_MS = 10_000;

/** Tells the site how far the conversation was read. */
export class ReadMarker {
  private seen = 0;
  private marked = 0;
  private hasFailed = false;
  private timer: ReturnType<typeof setTimeout> | undefined;

  constructor(
    private readonly conversationId: string,
    private readonly client: QueryClient,
    private readonly api: ChatApi,
    private readonly timers: Timers,
    /** How many of the messages after one `seq` and up to another are news. */
    private readonly countNews: (after: number, upTo: number) => number,
  ) {}

  /** Tells it at once where nothing is left to be read. */
  markUpTo(seq: number, isAll: boolean) {
    this.seen = Math.max(this.seen, seq);
    if (isAll) void this.mark();
    else this.timer ??= setTimeout(this.mark, PACE_MS);
  }

  /** Behind other apps nothing that waits is sure to be told. */
  tellNow() {
    if (this.timer) void this.mark();
  }

  private readonly mark = async () => {
    clearTimeout(this.timer);
    this.timer = undefined;
    const { seen } = this;
    if (seen <= this.marked) return;
    this.marked = seen;
    noteUntold(this.conversationId, seen);
    try {
      await this.api.post(`${conversationPath(this.conversationId)}/read`, { seq: seen });
      noteTold(this.conversationId, seen);
      this.note(seen);
      void refreshUnreadChats(this.client);
    } catch (error) {
      this.hasFailed = true;
      // The catch-up that would have it told again may be over already.
      if (isUndecided(error)) this.timers.run(TRY_AGAIN_MS, this.markAgain);
      else noteTold(this.conversationId, seen);
    }
  };

  private readonly markAgain = () => {
    this.retry();
    void this.mark();
  };

  /** The list may know of messages that have not come before anybody's eyes. */
  private note(seq: number) {
    const list = this.client.getQueryData<ConversationDto[]>(conversationsKey);
    const entry = list?.find(({ id }) => id === this.conversationId);
    if (!entry || entry.lastReadSeq >= seq) return;
    const unreadCount = Math.max(0, entry.unreadCount - this.countNews(entry.lastReadSeq, seq));
    patchConversation(this.client, entry.id, { unread: unreadCount > 0, unreadCount, lastReadSeq: seq });
  }

  /** Lets the next call send again what the site has not taken. */
  retry() {
    if (this.hasFailed) this.marked = 0;
    this.hasFailed = false;
  }
}

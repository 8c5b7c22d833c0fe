import type { QueryClient } from '@tanstack/react-query';
import { conversationPath, patchConversation, refreshUnreadChats } from '@/features/conversations/conversations.data';
import type { ChatApi } from '@/features/conversations/message-pages.data';

/** Tells the site how far the conversation was read. */
export class ReadMarker {
  private marked = 0;
  private hasFailed = false;

  constructor(
    private readonly conversationId: string,
    private readonly client: QueryClient,
    private readonly api: ChatApi,
  ) {}

  async markUpTo(seq: number): Promise<void> {
    if (seq <= this.marked) return;
    this.marked = seq;
    try {
      await this.api.post(`${conversationPath(this.conversationId)}/read`, { seq });
      patchConversation(this.client, this.conversationId, { unread: false, unreadCount: 0, lastReadSeq: seq });
      void refreshUnreadChats(this.client);
    } catch {
      this.hasFailed = true;
    }
  }

  /** Lets the next call send again what the site has not taken. */
  retry() {
    if (this.hasFailed) this.marked = 0;
    this.hasFailed = false;
  }
}

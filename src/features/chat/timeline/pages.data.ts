import type { ChatMessageDto } from '@/contracts/messages';
import type { ServerEvent } from '@/contracts/realtime';
import { type ChatApi, fetchPage, type PageQuery } from '@/features/conversations/message-pages.data';
import { applyPatch } from '@/features/messages/message-model';
import type { Page } from './message-timeline';

type Update = Extract<ServerEvent, { type: 'conversation.message.updated' }>;

/** Fetches pages of one conversation. Changes that arrive while a page is under way are newer than the page. */
export class Pages {
  private readonly underWay = new Set<Update[]>();

  constructor(
    private readonly conversationId: string,
    private readonly site: ChatApi,
  ) {}

  async fetch(query?: PageQuery): Promise<Page> {
    const updates: Update[] = [];
    this.underWay.add(updates);
    try {
      const page = await fetchPage(this.conversationId, query, this.site);
      const apply = (messages: ChatMessageDto[], { messageId, patch }: Update) =>
        applyPatch(messages, messageId, patch);
      return { ...page, messages: updates.reduce(apply, page.messages) };
    } finally {
      this.underWay.delete(updates);
    }
  }

  noteUpdate(update: Update) {
    for (const updates of this.underWay) updates.push(update);
  }
}

import { MessagePage } from '@/contracts/conversations';
import type { ChatMessageDto } from '@/contracts/messages';
import type { ServerEvent } from '@/contracts/realtime';
import { api } from '@/core/http/client';
import { urlPart } from '@/core/url-part';
import { conversationPath } from '@/features/conversations/conversations.data';
import { applyPatch } from '@/features/messages/message-model';
import type { Page } from './message-timeline';

/** The part of the HTTP client through which messages travel. */
export type ChatApi = Pick<typeof api, 'get' | 'post'>;

export type PageQuery = { afterSeq?: number; beforeSeq?: number; around?: string; onDate?: string };

/** One page of messages; without a query the newest one. */
export async function fetchPage(conversationId: string, query: PageQuery = {}, site: ChatApi = api): Promise<Page> {
  const [asked] = Object.entries(query);
  const search = asked ? `?${asked[0]}=${urlPart(String(asked[1]))}` : '';
  return MessagePage.parse(await site.get(`${conversationPath(conversationId)}/messages${search}`));
}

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

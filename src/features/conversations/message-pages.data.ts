import { MessagePage } from '@/contracts/conversations';
import { api } from '@/core/http/client';
import { urlPart } from '@/core/url-part';
import { conversationPath } from './conversations.data';

/** The part of the HTTP client through which messages travel. */
export type ChatApi = Pick<typeof api, 'get' | 'post'>;

export type PageQuery = { afterSeq?: number; beforeSeq?: number; around?: string; onDate?: string };

/** One page of messages; without a query the newest one. */
export async function fetchPage(
  conversationId: string,
  query: PageQuery = {},
  site: ChatApi = api,
): Promise<MessagePage> {
  const [asked] = Object.entries(query);
  const search = asked ? `?${asked[0]}=${urlPart(String(asked[1]))}` : '';
  return site.get(`${conversationPath(conversationId)}/messages${search}`, () => MessagePage);
}

import type { ConversationDto } from '@/contracts/conversations';
import { queryClient } from '@/core/query/query-client';
import { sessionNow } from '@/core/session/session';
import { assistantDisplayName, displaySenderName, isOwnDefaultName } from '@/features/messages/assistant-name';
import { ownTimes } from '@/features/work/days/written-times';
import { t } from '@/i18n/locale';
import { conversationsKey } from './conversations.data';
import { displayPreview, previewText } from './previews';
import { displayTitle } from './titles';

const findTalk = (conversationId: string) =>
  queryClient.getQueryData<ConversationDto[]>(conversationsKey)?.find(({ id }) => id === conversationId);

/** Notes how far a conversation is read, and tells later whether somebody has read the rest, here or elsewhere. */
export function watchReading(conversationId: string): () => boolean {
  const { lastReadSeq = 0 } = findTalk(conversationId) ?? {};
  return () => {
    const talk = findTalk(conversationId);
    return talk?.unread === false && talk.lastReadSeq > lastReadSeq;
  };
}

type Notice = { title: string; body: string };

/** The site begins what was said among several with who said it. */
export const SPEAKER = /^([^：\n]{1,40})：(?=.)/s;

/** So the site itself names a time, in a sentence about a meeting: 「站会 · 03-01 15:00」. */
const SITE_TIME = /\d\d-\d\d \d\d:\d\d( – …)?[」”]|(改到|moved to) \d\d-\d\d /;

/** Tells of a message as the list does: by the names that it has there, and without the marks of a reply. */
export function messageNotice(conversationId: string, { title, body: written }: Notice): Notice {
  const body = SITE_TIME.test(written) ? ownTimes(written) : written;
  const talk = findTalk(conversationId);
  const type = talk?.type ?? 'group';
  const isAmongSeveral = type === 'group' || type === 'project';
  const speaker = (isAmongSeveral && SPEAKER.exec(body)?.[1]) || '';
  const lastMessagePreview = speaker ? body.slice(speaker.length + 1) : body;
  const said = displayPreview({ type, lastMessagePreview });
  const me = sessionNow();
  // The list may not be there yet, as after a start on another tab.
  const isOwnAssistant = type === 'assistant' || isOwnDefaultName(title, me);
  return {
    title: isOwnAssistant ? assistantDisplayName(me) : displayTitle(title),
    body: (speaker && displaySenderName(speaker) + t('：')) + (said ? previewText(said) : ''),
  };
}

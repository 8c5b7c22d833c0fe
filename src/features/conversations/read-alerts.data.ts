import type { ConversationDto } from '@/contracts/conversations';
import { usePhoneCallStore } from '@/core/busy/phone-call';
import { type Alert, dismissRead } from '@/core/push/alerts';
import { sessionNow } from '@/core/session/session';
import { isOwnDefaultName } from '@/features/messages/assistant-name';
import { fill } from '@/i18n/fill';
import { tText } from '@/i18n/locale';
import { conversationsKey } from './conversations.data';
import { SPEAKER } from './message-notice.data';
import { nextResult } from './results.data';

/** What the site says of a call in a chat of that name. */
const CALL_NOTES = ['{name} 来电', '{name} 呼叫过你', '「{group}」 · 点击加入'];

function tellsOfCall({ title, body }: Alert, name: string): boolean {
  const notes = CALL_NOTES.map((note) => fill(note, { name, group: name }));
  return notes.some((note) =>
    [title, body].some((words) => words === note || words === tText(note, { trusted: true })),
  );
}

/** Whether a notification bears the name that the site gives those of a chat. */
function bearsNameOf({ type, title, counterpart, lastMessagePreview }: ConversationDto, alert: Alert): boolean {
  const name = type === 'direct' ? counterpart?.name : title;
  if (name && tellsOfCall(alert, name)) return true;
  if (type === 'direct') return alert.title === name;
  // A reminder of a meeting may bear the name of its group, and nobody says it.
  if (type === 'group' || type === 'project') return alert.title === name && SPEAKER.test(alert.body);
  const me = sessionNow();
  const isOwnAssistant = isOwnDefaultName(alert.title, me) || alert.title === me?.assistantName;
  // Others than one's own assistant work there as well, and the list doesn't name them.
  return isOwnAssistant || alert.body === lastMessagePreview;
}

/**
 * The chats of which a notification may tell. Several may bear the same name, as all in which the assistant works: then it
 * is of those whose last message it holds, if there are any.
 */
function talksOf(alert: Alert, talks: ConversationDto[]): ConversationDto[] {
  const { conversationId, tag, body } = alert;
  const known = talks.filter(({ id }) => id === conversationId || tag?.includes(id));
  if (known.length || conversationId) return known;
  const named = talks.filter((talk) => bearsNameOf(talk, alert));
  const said = named.filter(({ lastMessagePreview: last }) => last && body.endsWith(last));
  return said.length ? said : named;
}

/** From now on what somebody has read of their chats, here or elsewhere, leaves the system's notifications. */
export const dismissReadMessages = () =>
  dismissRead<ConversationDto[]>(conversationsKey, (alert, talks) => {
    const { kind, href } = alert;
    // What says where it leads, and is of no kind known here, tells of something else.
    if (kind === 'reminder' || (href && !kind)) return false;
    // The notification of a call that still rings leads back to it.
    if (kind !== 'message' && usePhoneCallStore.getState().phase === 'incoming') return false;
    const meant = talksOf(alert, talks);
    // The site takes for read what an assistant has only begun.
    return meant.length > 0 && meant.every(({ id, unread }) => !unread && !nextResult(id));
  });

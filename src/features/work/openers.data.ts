import { router } from 'expo-router';
import { type DetailPlace, openConversation, openDetail, openMeeting } from '@/core/links/navigation';
import { openHref } from '@/core/links/open-href';
import { requestLocate } from '@/features/messages/locate.data';
import { viewerTargetFromHref } from './detail-types';

const follow = (href: string) => void openHref(href).catch(() => {});

/** Follows the link of a card's button. A meeting has a screen of its own. */
export function openCardHref(href: string, place?: DetailPlace): void {
  const target = viewerTargetFromHref(href);
  if (!target) follow(href);
  else if (target.type === 'meeting') openMeeting(target.id);
  else openDetail(target.type, target.id, place);
}

// From here on: ways out of an object's sheet, which closes first. What one only looks at, such as a file, opens above it.

function leaveSheet(next: () => void): void {
  if (router.canDismiss()) router.dismiss();
  next();
}

export const openMeetingFromSheet = (id: string): void => leaveSheet(() => openMeeting(id));

/** Another object takes the place of the one in the sheet. */
export function openCardHrefFromSheet(href: string): void {
  const target = viewerTargetFromHref(href);
  if (target && target.type !== 'meeting') router.setParams(target);
  else leaveSheet(() => openCardHref(href));
}

/** Shows a message in its chat, which may lie right below the sheet; `from` is the chat that opened it. */
export const locateInChat = (conversationId: string, messageId: string, from?: string): void =>
  leaveSheet(() => {
    if (from === conversationId && requestLocate(conversationId, messageId)) return;
    openConversation(conversationId, { messageId });
  });

import type { Site } from '../site';

export function notificationRoutes({ on, talks, reminders }: Site) {
  on('GET /notifications/badge', {}, ({ me }) => {
    const conversations = talks.listed(me.id).filter((talk) => talks.unreadCount(talk, me.id) > 0).length;
    const unseen = reminders.of(me.id).filter(({ readAt }) => !readAt).length;
    return { conversations, reminders: unseen, total: conversations + unseen };
  });
}

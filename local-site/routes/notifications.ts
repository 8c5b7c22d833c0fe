import type { Site } from '../site';

export function notificationRoutes({ on, talks }: Site) {
  on('GET /notifications/badge', {}, ({ me }) => {
    const conversations = talks.listed(me.id).filter((talk) => talks.unreadCount(talk, me.id) > 0).length;
    return { conversations, reminders: 0, total: conversations };
  });
}

import { z } from 'zod';
import { NotificationSubscriptionInput } from '@/contracts/notifications';
import type { Site } from '../site';

export function notificationRoutes({ on, talks, reminders }: Site) {
  on('GET /notifications/badge', {}, ({ me }) => {
    const conversations = talks.listed(me.id).filter((talk) => talks.unreadCount(talk, me.id) > 0).length;
    const unseen = reminders.of(me.id).filter(({ readAt }) => !readAt).length;
    return { conversations, reminders: unseen, total: conversations + unseen };
  });
  // Nothing here can reach a phone that isn't connected, so that there is nothing to keep of a subscription.
  on('POST /notifications/subscriptions', { body: NotificationSubscriptionInput }, () => {});
  on('POST /notifications/subscriptions/unsubscribe', { body: z.object({ endpoint: z.string().min(1) }) }, () => {});
}

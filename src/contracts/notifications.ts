import { z } from 'zod';
import { text, textOrNull } from './detail';

export const NotificationDto = z.object({
  id: z.string(),
  kind: z.enum(['message', 'reminder', 'call']).catch('message'),
  title: text,
  body: text,
  /** The site's web path that a tap opens. */
  href: text,
  tag: text,
  conversationId: textOrNull,
  createdAt: text,
});
export type NotificationDto = z.infer<typeof NotificationDto>;

/** Subscribes a device or a browser to push notifications. On Android the endpoint is the device's push token. */
export const NotificationSubscriptionInput = z
  .object({
    channel: z.enum(['webpush', 'apns', 'fcm']).default('webpush'),
    endpoint: z.string().min(1).max(2000),
    keys: z.record(z.string(), z.string()).default({}),
    userAgent: z.string().max(300).optional(),
  })
  .refine(({ channel, keys }) => channel !== 'webpush' || (keys.p256dh && keys.auth), {
    path: ['keys'],
    error: '浏览器推送订阅缺少密钥',
  });
export type NotificationSubscriptionInput = z.infer<typeof NotificationSubscriptionInput>;

const count = z.int().nonnegative();

/** What is unread. */
export const NotificationBadgeDto = z.object({ conversations: count, reminders: count, total: count });
export type NotificationBadgeDto = z.infer<typeof NotificationBadgeDto>;

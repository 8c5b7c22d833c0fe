import type { Site } from '../site';

export function notificationRoutes({ on }: Site) {
  on('GET /notifications/badge', {}, () => ({ conversations: 0, reminders: 0, total: 0 }));
}

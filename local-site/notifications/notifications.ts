import { randomUUID } from 'node:crypto';
import { z } from 'zod';
import {
  type NotificationBadgeDto,
  type NotificationDto,
  NotificationSubscriptionInput,
} from '@/contracts/notifications';
import type { Person } from '../enterprise';
import { now } from '../moments';
import type { Site } from '../site';

type Notice = Omit<NotificationDto, 'id' | 'conversationId' | 'createdAt'> & Partial<NotificationDto>;

/** What reaches people wherever they are in the app, and the number on its icon. */
export class Notifications {
  /** How much of each kind a person hasn't seen; the families that know set it. */
  readonly unseen: Record<Exclude<keyof NotificationBadgeDto, 'total'>, (me: Person) => number> = {
    conversations: () => 0,
    reminders: () => 0,
  };

  constructor(private readonly site: Site) {
    const { on } = site;
    on('GET /notifications/badge', {}, ({ me }): NotificationBadgeDto => {
      const [conversations, reminders] = [this.unseen.conversations(me), this.unseen.reminders(me)];
      return { conversations, reminders, total: conversations + reminders };
    });
    // Nothing here can reach a phone that isn't connected, so that there is nothing to keep of a subscription.
    on('POST /notifications/subscriptions', { body: NotificationSubscriptionInput }, () => {});
    on('POST /notifications/subscriptions/unsubscribe', { body: z.object({ endpoint: z.string().min(1) }) }, () => {});
  }

  push(employeeIds: string[], notice: Notice) {
    const notification = { id: randomUUID(), conversationId: null, createdAt: now(), ...notice };
    this.site.send({ type: 'notification.push', notification }, employeeIds);
  }
}

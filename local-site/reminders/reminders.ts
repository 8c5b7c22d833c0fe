import { randomUUID } from 'node:crypto';
import { z } from 'zod';
import { REMINDER_COPY, type ReminderDto } from '@/contracts/reminders';
import { now } from '../moments';
import { Notifications } from '../notifications/notifications';
import type { Site } from '../site';
import { sampleReminders } from './samples';

type Draft = Pick<ReminderDto, 'kind' | 'templateKey' | 'params' | 'objectType' | 'objectId'> & Partial<ReminderDto>;

const ReadInput = z.object({ ids: z.array(z.string()).optional() });

/** What the site reminds each person of, the newest first. */
export class Reminders {
  private readonly lists = new Map<string, ReminderDto[]>();

  constructor(private readonly site: Site) {
    site.on('GET /work/reminders', {}, ({ me }) => this.of(me.id));
    site.on('POST /work/reminders/read', { body: ReadInput }, ({ me, body }) => this.read(me.id, body.ids));
    site.of(Notifications).unseen.reminders = ({ id }) => this.of(id).filter(({ readAt }) => !readAt).length;
    sampleReminders(this, site.enterprise.named('lin'));
  }

  of(employeeId: string): ReminderDto[] {
    return this.lists.get(employeeId) ?? [];
  }

  add(employeeId: string, draft: Draft): ReminderDto {
    const reminder = { id: randomUUID(), readAt: null, createdAt: now(), ...draft };
    this.lists.set(employeeId, [reminder, ...this.of(employeeId)]);
    this.site.send({ type: 'reminder.created', reminder }, [employeeId]);
    const { id, templateKey, params, createdAt } = reminder;
    const { title, preview } = REMINDER_COPY[templateKey]?.(params) ?? { title: '工作提醒', preview: '' };
    const notice = { title, body: preview, href: '/work?reminders=1', tag: `reminder:${id}`, createdAt };
    this.site.of(Notifications).push([employeeId], { kind: 'reminder', ...notice });
    return reminder;
  }

  /** All of them when no ids are given. */
  private read(employeeId: string, ids?: string[]) {
    const readAt = now();
    const isMeant = ({ id, readAt: known }: ReminderDto) => !known && (!ids || ids.includes(id));
    this.lists.set(
      employeeId,
      this.of(employeeId).map((reminder) => (isMeant(reminder) ? { ...reminder, readAt } : reminder)),
    );
  }
}

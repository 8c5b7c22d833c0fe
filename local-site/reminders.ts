import { randomUUID } from 'node:crypto';
import type { NotificationDto } from '@/contracts/notifications';
import type { ServerEvent } from '@/contracts/realtime';
import { REMINDER_COPY, type ReminderDto } from '@/contracts/reminders';

type Draft = Pick<ReminderDto, 'kind' | 'templateKey' | 'params' | 'objectType' | 'objectId'> & Partial<ReminderDto>;

/** What the site reminds each person of, the newest first. */
export class Reminders {
  private readonly lists = new Map<string, ReminderDto[]>();

  constructor(private readonly send: (event: ServerEvent, employeeIds: string[]) => void) {}

  of(employeeId: string): ReminderDto[] {
    return this.lists.get(employeeId) ?? [];
  }

  add(employeeId: string, draft: Draft): ReminderDto {
    const reminder = { id: randomUUID(), readAt: null, createdAt: new Date().toISOString(), ...draft };
    this.lists.set(employeeId, [reminder, ...this.of(employeeId)]);
    this.send({ type: 'reminder.created', reminder }, [employeeId]);
    this.notify(employeeId, reminder);
    return reminder;
  }

  private notify(employeeId: string, { id, templateKey, params, createdAt }: ReminderDto) {
    const { title, preview } = REMINDER_COPY[templateKey]?.(params) ?? { title: '工作提醒', preview: '' };
    const notification: NotificationDto = {
      id: randomUUID(),
      kind: 'reminder',
      title,
      body: preview,
      href: '/work?reminders=1',
      tag: `reminder:${id}`,
      conversationId: null,
      createdAt,
    };
    this.send({ type: 'notification.push', notification }, [employeeId]);
  }

  /** All of them when no ids are given. */
  read(employeeId: string, ids?: string[]) {
    const readAt = new Date().toISOString();
    const isMeant = ({ id, readAt: known }: ReminderDto) => !known && (!ids || ids.includes(id));
    this.lists.set(
      employeeId,
      this.of(employeeId).map((reminder) => (isMeant(reminder) ? { ...reminder, readAt } : reminder)),
    );
  }
}

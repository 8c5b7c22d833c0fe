import type { ReminderDto } from '@/contracts/reminders';
import { dismissAlerts } from '@/core/push/alerts';
import { onDataChange } from '@/core/query/on-data-change';
import { unreadOf } from './reminder-rules';
import { remindersKey } from './reminders.data';

/** From now on the reminders that somebody has read, here or elsewhere, leave the system's notifications. */
export const dismissReadReminders = () =>
  onDataChange<ReminderDto[]>(remindersKey, (reminders, before) => {
    const known = new Set(before.flatMap(({ id, readAt }) => (readAt ? id : [])));
    const read = reminders.filter(({ id, readAt }) => readAt && !known.has(id));
    if (!read.length) return;
    const isAllRead = !unreadOf(reminders).length;
    void dismissAlerts(
      ({ kind, tag }) => kind === 'reminder' && (isAllRead || read.some(({ id }) => tag?.includes(id))),
    );
  });

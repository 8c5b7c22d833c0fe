import { REMINDER_COPY, type ReminderDto } from '@/contracts/reminders';
import { type Alert, dismissRead } from '@/core/push/alerts';
import { remindersKey } from './reminders.data';

/** Those of which a notification may tell, by its tag, its words, or else its kind. */
function remindersOf({ kind, tag, title, body }: Alert, reminders: ReminderDto[]): ReminderDto[] {
  const named = reminders.filter(({ id }) => tag?.includes(id));
  if (named.length) return named;
  const said = reminders.filter(({ templateKey, params }) => {
    const copy = REMINDER_COPY[templateKey]?.(params);
    return copy?.title === title && copy.preview === body;
  });
  return said.length || kind !== 'reminder' ? said : reminders;
}

/** From now on the reminders that somebody has read, here or elsewhere, leave the system's notifications. */
export const dismissReadReminders = () =>
  dismissRead<ReminderDto[]>(remindersKey, (alert, reminders) => {
    const meant = remindersOf(alert, reminders);
    return meant.length > 0 && meant.every(({ readAt }) => readAt);
  });

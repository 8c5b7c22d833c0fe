import { type QueryClient, useQuery, useQueryClient } from '@tanstack/react-query';
import { listOf } from '@/contracts/list-of';
import type { ServerEvent } from '@/contracts/realtime';
import { ReminderDto } from '@/contracts/reminders';
import { api } from '@/core/http/client';
import { fetchAnew } from '@/core/query/fetch-anew';
import { useKeptFresh } from '@/core/query/kept-fresh';
import { shareById } from '@/core/query/share-by-id';
import { firstOf } from '@/core/query/stored-part';
import { useServerEvents } from '@/core/socket/socket-hooks';
import { makeSo } from '@/core/write/make-so';
import { markReadLocally, unreadOf, withReminder } from './reminder-rules';

export const remindersKey = ['reminders'] as const;

const readReminders = async () => (await api.get('/work/reminders', () => listOf(ReminderDto).nullish())) ?? [];

/** What the site reminded the employee of, the newest first. */
export const useReminders = () =>
  useQuery({
    queryKey: remindersKey,
    queryFn: readReminders,
    structuralSharing: shareById,
    meta: { toStore: (reminders) => firstOf(reminders as ReminderDto[], ({ readAt }) => !readAt) },
  });

export const useUnreadReminderCount = (): number => unreadOf(useReminders().data).length;

/** Marks reminders read at once, on the device first. They are named: one that has come since, nobody has seen. */
export async function markRemindersRead(client: QueryClient, ids: string[]): Promise<void> {
  // An answer already on its way would bring the dots back; what it was to tell is asked for again.
  let isCurrent = !client.isFetching({ queryKey: remindersKey });
  await client.cancelQueries({ queryKey: remindersKey });
  const readAt = new Date().toISOString();
  // As old as before, since nothing has been read.
  const updatedAt = client.getQueryState(remindersKey)?.dataUpdatedAt;
  const change = (patch: (list: ReminderDto[]) => ReminderDto[]) =>
    client.setQueryData<ReminderDto[]>(remindersKey, (list) => list && patch(list), { updatedAt });
  change((list) => markReadLocally(list, ids, readAt));
  try {
    const isLeft = ({ id, readAt: known }: ReminderDto) => !known && ids.includes(id);
    await makeSo(
      () => api.post('/work/reminders/read', { ids }),
      async () => !(await readReminders()).some(isLeft),
    );
  } catch (error) {
    isCurrent = false;
    // Without a line, nothing else would tell that they are still unread.
    change((list) => list.map((reminder) => (reminder.readAt === readAt ? { ...reminder, readAt: null } : reminder)));
    throw error;
  } finally {
    if (!isCurrent) void fetchAnew(client, { queryKey: remindersKey });
  }
}

const isReminderNews = (event: ServerEvent): boolean =>
  event.type === 'reminder.created' || (event.type === 'notification.push' && event.notification.kind === 'reminder');

/** Keeps the list current while its caller is shown. */
export function useReminderEvents(): void {
  const client = useQueryClient();
  useServerEvents((event) => {
    if (event.type !== 'reminder.created') return;
    client.setQueryData<ReminderDto[]>(remindersKey, (list) => withReminder(list, event.reminder));
  });
  // The site doesn't tell what was read on another device.
  useKeptFresh(remindersKey, isReminderNews, { paceMs: 800, oldAfterMs: 5000 });
}

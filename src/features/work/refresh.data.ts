import type { QueryClient } from '@tanstack/react-query';
import { isMissing, isOvertaken, isUnanswered } from '@/core/http/failures';
import { fetchAnew } from '@/core/query/fetch-anew';
import { useKeptFresh } from '@/core/query/kept-fresh';
import { cardKeys, meetingKeys, SCHEDULE_ROOT, TASKS_ROOT } from './cache-keys';
import { NEWS_PACE, newsOf } from './object-news';
import { pendingKey } from './pending/pending.data';

const refreshRoots = (client: QueryClient, roots: readonly string[]): Promise<void> =>
  fetchAnew(client, { predicate: ({ queryKey }) => roots.includes(String(queryKey[0])) });

/** Fetches the calendar, the tasks and what waits anew: after every write to a schedule item, a task or a request. */
export const refreshAgenda = (client: QueryClient): Promise<void> =>
  refreshRoots(client, [SCHEDULE_ROOT, TASKS_ROOT, pendingKey[0]]);

const WORK_ROOTS = [cardKeys.all[0], pendingKey[0], TASKS_ROOT, SCHEDULE_ROOT, meetingKeys.all[0], 'reminders'];

/** Fetches all about work anew, the agenda included: a card, or the panel of an object, may have changed any of it. */
export const refreshWork = (client: QueryClient): Promise<void> => refreshRoots(client, WORK_ROOTS);

/**
 * Passes a write on, and has what it touches fetched anew once it has gone through; also when the object is no longer
 * what the person saw, or when nobody knows what became of the write, as the next press would be refused then.
 */
export function refreshAfter<Answer>(write: Promise<Answer>, refresh: () => unknown): Promise<Answer> {
  write.then(refresh, (error) => {
    if (isOvertaken(error) || isMissing(error) || isUnanswered(error)) refresh();
  });
  return write;
}

/** Keeps the calendar and the tasks current while a screen shows them. */
export function useWorkRealtime(): void {
  // Meetings and approvals stand in the calendar, too.
  useKeptFresh([SCHEDULE_ROOT], newsOf(['schedule', 'meeting', 'approval']), NEWS_PACE);
  useTaskNews();
}

/** Keeps all tasks current, those of the spaces included. */
export const useTaskNews = (): void => useKeptFresh([TASKS_ROOT], newsOf(['task', 'task_request']), NEWS_PACE);

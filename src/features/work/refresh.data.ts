import { type QueryClient, useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import type { ServerEvent } from '@/contracts/realtime';
import { fetchAnew } from '@/core/query/fetch-anew';
import { paced } from '@/core/query/paced';
import { useServerEvents, useSocketReconnect } from '@/core/socket/socket-hooks';
import { cardKeys, meetingKeys, SCHEDULE_ROOT, TASKS_ROOT } from './cache-keys';
import { pendingKey } from './pending/pending.data';

const refreshRoots = (client: QueryClient, roots: readonly string[]): Promise<void> =>
  fetchAnew(client, { predicate: ({ queryKey }) => roots.includes(String(queryKey[0])) });

/** Fetches the calendar, the tasks and what waits anew: after every write to a schedule item, a task or a request. */
export const invalidateWork = (client: QueryClient): Promise<void> =>
  refreshRoots(client, [SCHEDULE_ROOT, TASKS_ROOT, pendingKey[0]]);

const WORK_ROOTS = [cardKeys.all[0], pendingKey[0], TASKS_ROOT, SCHEDULE_ROOT, meetingKeys.all[0], 'reminders'];

/** Fetches everything about work anew: a card, or the panel of an object, may have changed any of it. */
export const refreshWork = (client: QueryClient): Promise<void> => refreshRoots(client, WORK_ROOTS);

type WorkObjectType = Extract<ServerEvent, { type: 'work.object.updated' }>['objectType'];

/** Meetings and approvals stand in the calendar, too. */
const ROOT_OF: Partial<Record<WorkObjectType, string>> = {
  schedule: SCHEDULE_ROOT,
  meeting: SCHEDULE_ROOT,
  approval: SCHEDULE_ROOT,
  task: TASKS_ROOT,
  task_request: TASKS_ROOT,
};

const NEWS_MS = 500;

/** Keeps the calendar and the tasks current while a screen shows them. */
export function useWorkRealtime(): void {
  const client = useQueryClient();
  const [paceOf] = useState(() => new Map([SCHEDULE_ROOT, TASKS_ROOT].map((root) => [root, paced(NEWS_MS)])));
  useServerEvents((event) => {
    const root = event.type === 'work.object.updated' && ROOT_OF[event.objectType];
    if (root) paceOf.get(root)?.(() => void refreshRoots(client, [root]));
  });
  useSocketReconnect(() => void refreshRoots(client, [SCHEDULE_ROOT, TASKS_ROOT]));
}

import { z } from 'zod';
import type { TaskActionInput, TaskDto } from '@/contracts/tasks';
import { api } from '@/core/http/client';
import { isDatedSince } from '@/core/site/site-clock';
import { newActionId } from '@/features/work/action-id';
import { deleteOnce } from '@/features/work/write-once';
import { t } from '@/i18n/locale';
import { readRequest, readRequests, readTask, readTasks, requestPath, taskPath } from '../tasks.data';

/** Only a later try needs to know which one it was. */
export const MadeTask = z.object({ id: z.string() }).catch({ id: '' });

// From here on: what has come of a try whose answer was lost, and what the next one makes of it.

type Asked = {
  title: string;
  /** The space that it is for. */
  projectId?: string;
};

export async function findTask({ title, projectId }: Asked, since: number): Promise<TaskDto | null> {
  const wanted = title.trim();
  const isIt = (task: TaskDto) =>
    task.title === wanted && (task.projectId ?? undefined) === projectId && isDatedSince(task.createdAt, since);
  return (await readTasks({ relation: 'all', keyword: wanted })).find(isIt) ?? null;
}

export async function findRequest({ title }: Asked, since: number): Promise<{ id: string } | null> {
  const isIt = (one: { title: string; createdAt: string }) =>
    one.title === title.trim() && isDatedSince(one.createdAt, since);
  return (await readRequests()).find(isIt) ?? null;
}

async function act(id: string, input: Pick<TaskActionInput, 'action' | 'reason' | 'patch'>) {
  const { revision } = await readTask(id);
  await api.post(`${taskPath(id)}/actions`, { actionId: newActionId(), expectedRevision: revision, ...input });
}

export const patchTask = (id: string, patch: TaskActionInput['patch']): Promise<void> =>
  act(id, { action: 'edit_core_fields', patch });

/** Only what is over can be deleted. */
export async function callOffTask(id: string): Promise<void> {
  await act(id, { action: 'cancel', reason: t('取消任务') });
  await deleteOnce(taskPath(id));
}

export async function callOffRequest(id: string): Promise<void> {
  const { revision } = await readRequest(id);
  const input = { actionId: newActionId(), expectedRevision: revision, action: 'withdraw' };
  await api.post(`${requestPath(id)}/actions`, input);
}

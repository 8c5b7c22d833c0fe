import { z } from 'zod';
import type { TaskActionInput, TaskDetailDto, TaskDto, TaskPatch, TaskRequestDto } from '@/contracts/tasks';
import { api } from '@/core/http/client';
import { ifThere } from '@/core/http/failures';
import { isDatedSince } from '@/core/site/site-clock';
import { newActionId } from '@/core/write/action-id';
import { t } from '@/i18n/locale';
import { deleteTask, readRequest, readRequests, readTask, readTasks, requestPath, taskPath } from '../tasks.data';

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
    task.status !== 'cancelled' &&
    task.title === wanted &&
    (task.projectId ?? undefined) === projectId &&
    isDatedSince(task.createdAt, since);
  return (await readTasks({ relation: 'all', keyword: wanted })).find(isIt) ?? null;
}

export async function findRequest({ title }: Asked, since: number): Promise<{ id: string } | null> {
  const isIt = (one: TaskRequestDto) =>
    one.status !== 'withdrawn' && one.title === title.trim() && isDatedSince(one.createdAt, since);
  return (await readRequests()).find(isIt) ?? null;
}

// A try before this one may have called off the same thing, and lost its answer, too.

const act = ({ id, revision }: TaskDetailDto, input: Pick<TaskActionInput, 'action' | 'reason' | 'patch'>) =>
  api.post(`${taskPath(id)}/actions`, { actionId: newActionId(), expectedRevision: revision, ...input });

/**
 * Gives false where there is nothing left to change. Takes all that is wanted, and the type check refuses what a task
 * can't be corrected by: it would stay as the first try had it.
 */
export async function patchTask<Wanted extends TaskPatch>(
  id: string,
  patch: Wanted & Record<Exclude<keyof Wanted, keyof TaskPatch>, never>,
): Promise<boolean> {
  const task = await ifThere(readTask(id));
  if (task?.status === 'cancelled') await deleteTask(id);
  else if (task) await act(task, { action: 'edit_core_fields', patch });
  return task !== null && task.status !== 'cancelled';
}

export async function callOffTask(id: string): Promise<void> {
  const task = await ifThere(readTask(id));
  if (!task) return;
  if (task.status !== 'cancelled') await act(task, { action: 'cancel', reason: t('取消任务') });
  await deleteTask(id);
}

export async function callOffRequest(id: string): Promise<void> {
  const { revision, status } = await readRequest(id);
  if (status === 'withdrawn') return;
  const input = { actionId: newActionId(), expectedRevision: revision, action: 'withdraw' };
  await api.post(`${requestPath(id)}/actions`, input);
}

import { useQueryClient } from '@tanstack/react-query';
import type { TaskDto } from '@/contracts/tasks';
import { api } from '@/core/http/client';
import { sessionNow } from '@/core/session/session';
import { newActionId } from '@/core/write/action-id';
import { type LostTry, makeOnce } from '@/core/write/make-once';
import { writeAndTell } from '@/core/write/write';
import { naming } from '@/features/people/members.data';
import { refreshAfter, refreshAgenda } from '@/features/work/refresh.data';
import { t } from '@/i18n/locale';
import { showWholeTab } from '../task-filters.data';
import { createTaskBody, type NewTaskInput } from '../task-rules';
import { addCachedTask } from '../tasks.data';
import { callOffRequest, callOffTask, findRequest, findTask, MadeTask, patchTask } from './made-task.data';

type NewTask = Omit<NewTaskInput, 'actionId' | 'now'>;

async function make(task: NewTask, actionId: string) {
  const { path, body } = createTaskBody({ ...task, actionId });
  return MadeTask.parse(await api.post(path, body));
}

/** A request can't be changed, and no task becomes one. */
async function change(id: string, before: NewTask, wanted: NewTask): Promise<boolean> {
  const { assigneeId, plannedEndAt, ...fields } = wanted;
  if (!before.assigneeId && !assigneeId) return patchTask(id, { ...fields, plannedEndAt: plannedEndAt.toISOString() });
  await (before.assigneeId ? callOffRequest : callOffTask)(id);
  return false;
}

const find = (task: NewTask, since: number) => (task.assigneeId ? findRequest : findTask)(task, since);

export const makeTask = (lost: LostTry<NewTask>, task: NewTask) =>
  makeOnce(lost, task, { make, newName: newActionId, find, change });

/** Until the site's own list comes. */
const shownAs = ({ title, priority, plannedEndAt }: NewTask): Partial<TaskDto> => ({
  title: title.trim(),
  priority,
  plannedEndAt: plannedEndAt.toISOString(),
  updatedAt: new Date().toISOString(),
  initiatorName: sessionNow()?.name,
});

/** Makes a task of one's own, or asks a colleague to take one on. */
export function useCreateTask(lost: LostTry<NewTask>) {
  const client = useQueryClient();
  return async (task: NewTask) => {
    const making = naming(makeTask(lost, task)).then((made) => {
      if (made.id && !task.assigneeId) addCachedTask(client, { ...shownAs(task), id: made.id });
      showWholeTab(task.assigneeId ? 'requests' : 'assigned_to_me');
    });
    const made = await writeAndTell(
      refreshAfter(making, () => refreshAgenda(client)),
      { done: task.assigneeId ? t('任务请求已发送，等待负责人接受') : t('任务已创建'), failed: t('创建失败') },
    );
    return made && ('done' as const);
  };
}

import { usePageForm } from '@/core/form/page-form';
import { api } from '@/core/http/client';
import { useSession } from '@/core/session/session';
import { newActionId } from '@/core/write/action-id';
import { type LostTry, makeOnce } from '@/core/write/make-once';
import {
  projectPath,
  useProjectMembers,
  useProjectStages,
  useProjectWorkers,
  useWriteToSpace,
} from '@/features/space-kit/spaces.data';
import { CORE_LIMITS } from '@/features/tasks/detail/core-fields';
import { callOffTask, findTask, MadeTask, patchTask } from '@/features/tasks/new-task/made-task.data';
import { defaultDeadline } from '@/features/tasks/task-rules';
import { t } from '@/i18n/locale';
import { type SpaceTaskForm, spaceTaskBody } from '../space-bodies';

type Entered = Omit<SpaceTaskForm, 'actionId' | 'assigneeId' | 'stageId'> & {
  /** Left out as long as nobody has chosen. */
  assigneeId?: string;
  stageId?: string | null;
};

const emptyTask = (): Entered => ({
  title: '',
  description: '',
  completionCriteria: '',
  priority: 'medium',
  executorId: null,
  plannedEndAt: defaultDeadline(),
  requiresAcceptance: false,
});

export type SpaceTaskDraft = ReturnType<typeof useSpaceTask>;

/** A task in the making, with what there is to choose from: oneself and the stage under way, unless one says otherwise. */
export function useSpaceTask(projectId: string) {
  const { data: session } = useSession();
  const members = useProjectMembers(projectId);
  const { data: workers = [] } = useProjectWorkers(projectId);
  const stages = (useProjectStages(projectId).data ?? []).filter(({ status }) => status !== 'done');
  const form = usePageForm(`a task of ${projectId}`, emptyTask, CORE_LIMITS);
  const { values, change } = form;

  const find = (employeeId?: string) => members.data?.find((one) => one.employeeId === employeeId);
  const assignee = find(values.assigneeId) ?? find(session?.employeeId) ?? members.data?.[0];
  const executor = workers.find(({ id }) => id === values.executorId);
  const underWay = stages.find(({ status }) => status === 'active');
  const stage = values.stageId === undefined ? underWay : stages.find(({ id }) => id === values.stageId);
  const task = {
    ...values,
    assigneeId: assignee?.employeeId ?? '',
    executorId: executor?.id ?? null,
    stageId: stage?.id ?? null,
  };
  return { form, task, change, members, workers, executor, stages };
}

type NewSpaceTask = Omit<SpaceTaskForm, 'actionId'>;

/** A task stays with its people and in its stage; one that doesn't is called off. */
async function changeMade(id: string, before: NewSpaceTask, wanted: NewSpaceTask): Promise<boolean> {
  const { assigneeId, executorId, stageId, plannedEndAt, ...fields } = wanted;
  const canStay = before.assigneeId === assigneeId && before.executorId === executorId && before.stageId === stageId;
  if (!canStay) {
    await callOffTask(id);
    return false;
  }
  return patchTask(id, { ...fields, plannedEndAt: plannedEndAt.toISOString() });
}

export function useCreateSpaceTask(projectId: string, lost: LostTry<NewSpaceTask>) {
  const writeToSpace = useWriteToSpace(projectId);
  const make = async (task: NewSpaceTask, actionId: string) =>
    MadeTask.parse(await api.post(`${projectPath(projectId)}/tasks`, spaceTaskBody({ ...task, actionId })));
  return async (task: NewSpaceTask) => {
    const making = makeOnce(lost, task, {
      make,
      newName: newActionId,
      find: ({ title }, since) => findTask({ title, projectId }, since),
      change: changeMade,
    });
    const done = task.executorId ? t('任务已创建，数字员工已开始执行') : t('任务已创建');
    const made = await writeToSpace(making, { done, failed: t('创建失败') });
    return made && ('done' as const);
  };
}

import {
  TASK_CRITERIA_MAX,
  TASK_DESCRIPTION_MAX,
  TASK_TITLE_MAX,
  type TaskDto,
  type TaskPatch,
} from '@/contracts/tasks';

/** What a person can change of a task: all that the site takes, but for its start and its acceptance. */
export type CoreFields = Required<Omit<TaskPatch, 'plannedStartAt' | 'plannedEndAt' | 'requiresAcceptance'>> & {
  plannedEndAt: Date;
};

export const coreFieldsOf = (task: TaskDto): CoreFields => ({
  title: task.title,
  priority: task.priority,
  plannedEndAt: new Date(task.plannedEndAt),
  completionCriteria: task.completionCriteria ?? '',
  description: task.description ?? '',
});

export const CORE_LIMITS = {
  title: TASK_TITLE_MAX,
  completionCriteria: TASK_CRITERIA_MAX,
  description: TASK_DESCRIPTION_MAX,
};

/** What a person changes, as the site takes it. */
export const corePatch = ({ plannedEndAt, ...others }: Partial<CoreFields>): TaskPatch => ({
  ...others,
  ...(plannedEndAt && { plannedEndAt: plannedEndAt.toISOString() }),
});

import {
  TASK_CRITERIA_MAX,
  TASK_DESCRIPTION_MAX,
  TASK_TITLE_MAX,
  type TaskActionInput,
  type TaskDto,
  type TaskPriority,
} from '@/contracts/tasks';

/** What a person can change of a task. */
export type CoreFields = {
  title: string;
  priority: TaskPriority;
  plannedEnd: Date;
  criteria: string;
  description: string;
};

export const coreFieldsOf = (task: TaskDto): CoreFields => ({
  title: task.title,
  priority: task.priority,
  plannedEnd: new Date(task.plannedEndAt),
  criteria: task.completionCriteria ?? '',
  description: task.description ?? '',
});

export const CORE_LIMITS = {
  title: TASK_TITLE_MAX,
  criteria: TASK_CRITERIA_MAX,
  description: TASK_DESCRIPTION_MAX,
};

/** An empty text empties what the task has; where there is nothing, there is nothing to say. */
export function corePatch(task: TaskDto, fields: CoreFields): NonNullable<TaskActionInput['patch']> {
  const [criteria, description] = [fields.criteria.trim(), fields.description.trim()];
  return {
    title: fields.title.trim(),
    priority: fields.priority,
    plannedEndAt: fields.plannedEnd.toISOString(),
    ...((criteria || task.completionCriteria) && { completionCriteria: criteria }),
    ...((description || task.description) && { description }),
  };
}

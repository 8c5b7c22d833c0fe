import {
  TASK_CRITERIA_MAX,
  TASK_DESCRIPTION_MAX,
  TASK_TITLE_MAX,
  type TaskActionInput,
  type TaskDto,
  type TaskPriority,
} from '@/contracts/tasks';
import { overLimit } from '@/ui';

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

export const canSave = ({ title, criteria, description }: CoreFields): boolean =>
  title.trim() !== '' &&
  !overLimit(title, TASK_TITLE_MAX) &&
  !overLimit(criteria, TASK_CRITERIA_MAX) &&
  !overLimit(description, TASK_DESCRIPTION_MAX);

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

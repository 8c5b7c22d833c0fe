import type { CreateProjectTaskInput, ProjectDetail, ProjectFormInput } from '@/contracts/spaces';
import type { TaskPriority } from '@/contracts/tasks';
import { planDay } from './space-days';

/** Leaves out what is empty, since the site takes an empty text for a value. */
const filled = <Key extends string>(key: Key, text: string | null | undefined): { [K in Key]?: string } => {
  const value = text?.trim();
  return value ? ({ [key]: value } as { [K in Key]?: string }) : {};
};

export type NewSpaceForm = {
  name: string;
  description: string;
  /** A day key, or empty. */
  plannedEndAt: string;
  /** Null stands for oneself. */
  ownerId: string | null;
  memberIds: readonly string[];
  managerEnabled: boolean;
};

export const newProjectBody = (form: NewSpaceForm): ProjectFormInput => ({
  name: form.name.trim(),
  ...filled('description', form.description),
  ...filled('plannedEndAt', form.plannedEndAt),
  ...filled('ownerEmployeeId', form.ownerId),
  ...(form.memberIds.length > 0 && { memberIds: [...form.memberIds] }),
  managerEnabled: form.managerEnabled,
});

export type SpaceEdits = { name?: string; description?: string; plannedEndAt?: string; ownerEmployeeId?: string };

type Editable = Pick<ProjectDetail, 'name' | 'description' | 'plannedEndAt' | 'ownerEmployeeId'>;

/** Says everything that can be edited, whatever changes: what is left out, the site deletes. */
export const projectUpdateBody = (now: Editable, edits: SpaceEdits): ProjectFormInput => ({
  name: (edits.name ?? now.name).trim(),
  ...filled('description', edits.description ?? now.description),
  ...filled('plannedEndAt', edits.plannedEndAt ?? planDay(now.plannedEndAt)),
  ownerEmployeeId: edits.ownerEmployeeId ?? now.ownerEmployeeId,
});

/** Whether what was edited is again as it was before, whatever else has changed. */
export function isUndone(now: Editable, before: Editable, edits: SpaceEdits): boolean {
  const [found, old, wanted] = [
    projectUpdateBody(now, {}),
    projectUpdateBody(before, {}),
    projectUpdateBody(now, edits),
  ];
  const fields = Object.keys(edits) as (keyof SpaceEdits)[];
  return fields.every((field) => found[field] === old[field] && found[field] !== wanted[field]);
}

export type SpaceTaskForm = {
  actionId: string;
  title: string;
  description: string;
  completionCriteria: string;
  priority: TaskPriority;
  assigneeId: string;
  /** Null when a member does it. */
  executorId: string | null;
  stageId: string | null;
  plannedEndAt: Date;
  requiresAcceptance: boolean;
};

export function spaceTaskBody(form: SpaceTaskForm): CreateProjectTaskInput {
  const { description, completionCriteria, executorId, stageId, ...given } = form;
  return {
    ...given,
    title: form.title.trim(),
    ...filled('description', description),
    ...filled('completionCriteria', completionCriteria),
    ...filled('executorDigitalEmployeeId', executorId),
    ...filled('stageId', stageId),
    plannedEndAt: form.plannedEndAt.toISOString(),
  };
}

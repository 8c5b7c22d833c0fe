/** Begin the keys of everything that the calendar and the task lists hold, those of the spaces included. */
export const SCHEDULE_ROOT = 'schedule';
export const TASKS_ROOT = 'tasks';

type Id = string | null | undefined;

/** What cards and object panels hold. An id that is still to come stands as null. */
export const cardKeys = {
  all: ['cards'] as const,
  draft: (id: Id) => ['cards', 'draft', id ?? null] as const,
  /** The card of an object as it is now. */
  live: (type: Id, id: Id) => ['cards', 'card', type ?? null, id ?? null] as const,
  task: (id: string) => ['cards', 'task', id] as const,
  request: (id: string) => ['cards', 'task_request', id] as const,
  meeting: (id: string) => ['cards', 'meeting', id] as const,
  approval: (id: string) => ['cards', 'approval', id] as const,
};

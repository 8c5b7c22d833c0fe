/** Begin the keys of everything that the calendar and the task lists hold, those of the spaces included. */
export const SCHEDULE_ROOT = 'schedule';
export const TASKS_ROOT = 'tasks';

type Id = string | null | undefined;

/** What cards hold, and what only an object's sheet shows. An id that is still to come stands as null. */
export const cardKeys = {
  all: ['cards'] as const,
  draft: (id: Id) => ['cards', 'draft', id ?? null] as const,
  /** The card of an object as it is now. */
  live: (type: Id, id: Id) => ['cards', 'card', type ?? null, id ?? null] as const,
  approval: (id: string) => ['cards', 'approval', id] as const,
};

/** A meeting's key begins those of its transcript, minutes and tasks. */
export const meetingKeys = {
  all: ['meetings'] as const,
  meeting: (id: string) => ['meetings', id] as const,
  transcript: (id: string) => ['meetings', id, 'transcript'] as const,
  minutes: (id: string) => ['meetings', id, 'minutes'] as const,
  tasks: (id: string) => ['meetings', id, 'tasks'] as const,
  // Ids come from links, and a link may call a meeting "accounts": no id is null.
  accounts: ['meetings', null, 'accounts'] as const,
};

export const scheduleKeys = {
  rangeRoot: [SCHEDULE_ROOT, 'range'] as const,
  /** Moments stand in keys as they are sent. */
  range: (from: string, to: string) => [SCHEDULE_ROOT, 'range', from, to] as const,
  focusRoot: [SCHEDULE_ROOT, 'focus'] as const,
  focus: (id: string) => [SCHEDULE_ROOT, 'focus', id] as const,
  conflicts: (startAt: string, endAt: string, excludeId: string | undefined) =>
    [SCHEDULE_ROOT, 'conflicts', startAt, endAt, excludeId] as const,
};

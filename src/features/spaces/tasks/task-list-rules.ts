import type { ProjectTaskRow } from '@/contracts/spaces';
import { byName } from '@/features/people/name-order';

/** What the list is narrowed down to; empty texts narrow nothing. */
type SpaceTaskFilter = { assigneeId: string; status: string };

/** The tasks that pass, the last changed first. */
export const filterTasks = <Row extends Pick<ProjectTaskRow, 'assigneeId' | 'status' | 'updatedAt'>>(
  rows: readonly Row[],
  { assigneeId, status }: SpaceTaskFilter,
): Row[] =>
  rows
    .filter((row) => (!assigneeId || row.assigneeId === assigneeId) && (!status || row.status === status))
    .sort((a, b) => Date.parse(b.updatedAt) - Date.parse(a.updatedAt));

/** Everybody who has one of the tasks, by the Chinese order of names. */
export function taskOwners(rows: readonly Pick<ProjectTaskRow, 'assigneeId' | 'assigneeName'>[]) {
  const names = new Map<string, string>();
  for (const { assigneeId, assigneeName } of rows) if (!names.has(assigneeId)) names.set(assigneeId, assigneeName);
  return [...names].map(([id, name]) => ({ id, name })).sort((a, b) => byName(a.name, b.name));
}

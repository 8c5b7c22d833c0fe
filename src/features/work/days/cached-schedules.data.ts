import type { QueryClient } from '@tanstack/react-query';
import { ScheduleDto } from '@/contracts/schedules';
import { markOutdated } from '@/core/query/fetch-anew';
import { SCHEDULE_ROOT, scheduleKeys } from '../cache-keys';

/** Shows a change everywhere in the calendar before the site has answered with its own lists. */
export function patchCachedSchedules(
  client: QueryClient,
  isMeant: (item: ScheduleDto) => boolean,
  patch: Partial<ScheduleDto>,
): void {
  const patched = (item: ScheduleDto) => (isMeant(item) ? { ...item, ...patch } : item);
  client.setQueriesData<ScheduleDto[]>({ queryKey: scheduleKeys.rangeRoot }, (list) => list?.map(patched));
  client.setQueriesData<ScheduleDto | null>({ queryKey: scheduleKeys.focusRoot }, (item) => item && patched(item));
  // What is patched would count as just fetched.
  markOutdated(client, { queryKey: [SCHEDULE_ROOT] });
}

/** Shows a new entry in the calendar at once. */
export function addCachedSchedule(client: QueryClient, made: Partial<ScheduleDto> & { id: string }): void {
  const item = ScheduleDto.parse({ status: 'active', source: 'personal', ...made });
  client.setQueriesData<ScheduleDto[]>(
    {
      queryKey: scheduleKeys.rangeRoot,
      predicate: ({ queryKey: [, , from, to] }) => item.startAt < String(to) && item.endAt > String(from),
    },
    (list) => list && [...list.filter(({ id }) => id !== item.id), item],
  );
  markOutdated(client, { queryKey: [SCHEDULE_ROOT] });
}

/** Takes a cancelled entry or meeting out of the calendar. */
export const strikeOut = (client: QueryClient, objectId: string): void =>
  patchCachedSchedules(client, (item) => [item.id, item.sourceMeetingId].includes(objectId), { status: 'cancelled' });

import type { RecurrenceScope, ScheduleDto } from '@/contracts/schedules';
import { pathId } from '@/core/http/client';
import type { Window } from '@/features/work/days/calendar';
import { onOfficeClock, sentWholeDays } from '@/features/work/days/whole-days';
import { type RecurrenceDraft, toRecurrenceRule } from '@/features/work/repetition/recurrence';

/** What a form says of an item. */
export type ScheduleFields = { title: string; description: string; location: string; allDay: boolean; times: Window };

export const fieldsOf = ({ title, description, location, allDay, startAt, endAt }: ScheduleDto): ScheduleFields => ({
  title,
  description: description ?? '',
  location: location ?? '',
  allDay,
  times: allDay
    ? { start: onOfficeClock(startAt), end: onOfficeClock(endAt) }
    : { start: new Date(startAt), end: new Date(endAt) },
});

/** The same as the site has it. */
function sent({ times, ...texts }: ScheduleFields) {
  const { start, end } = texts.allDay ? sentWholeDays(times) : times;
  return { ...texts, startAt: start.toISOString(), endAt: end.toISOString() };
}

export const newItemBody = (fields: ScheduleFields, repetition: RecurrenceDraft) => {
  const recurrence = toRecurrenceRule(repetition, fields.times.start, fields.allDay);
  return { ...(recurrence && { recurrence }), ...sent(fields) };
};

/** What a person changes of an item. Other items of its series keep whatever is left out. */
export function changesOf(item: ScheduleDto, changes: Partial<ScheduleFields>) {
  const { times, ...others } = changes;
  const { startAt, endAt } = sent({ ...fieldsOf(item), ...changes });
  const isMoved = times !== undefined || others.allDay !== undefined;
  return { ...others, ...(isMoved && { startAt, endAt }) };
}

export type ItemChanges = ReturnType<typeof changesOf>;

export type NewItem = ReturnType<typeof newItemBody>;

export const itemPath = ({ id }: Pick<ScheduleDto, 'id'>): string => `/schedules/${pathId(id)}`;

/** Tells of an item whether a write to another one, of such a scope, reaches it. */
export const reachedFrom =
  ({ id, seriesId, startAt }: ScheduleDto, scope: RecurrenceScope) =>
  (item: ScheduleDto): boolean => {
    if (item.id === id) return true;
    const isOther = scope === 'this' || !seriesId || item.seriesId !== seriesId;
    return !isOther && (scope === 'all' || Date.parse(item.startAt) >= Date.parse(startAt));
  };

/** Heads every write to an item; only one of a series has others that the write can reach. */
export const itemEnvelope = (actionId: string, { revision, seriesId }: ScheduleDto, scope: RecurrenceScope) => ({
  actionId,
  expectedRevision: revision,
  ...(seriesId && { scope }),
});

/** The item as it will be, until the site's own answer comes. */
export const patchOf = ({ description, location, ...others }: ItemChanges): Partial<ScheduleDto> => ({
  ...others,
  ...(description !== undefined && { description: description || null }),
  ...(location !== undefined && { location: location || null }),
});

import { dayKey } from '@/features/work/days/calendar';
import { atOfficeClock, officeClock, onOfficeClock } from '@/features/work/days/whole-days';
import { DEFAULT_MEETING_MINUTES } from '@/features/work/form/durations';
import { clock } from '@/i18n/date-texts';

// The times of a draft say what the enterprise's clocks show: "2025-03-01T09:30", or nothing when they aren't set. People
// see and choose them on their own clock, but for whole days, which are the same for everybody.

const MINUTE_MS = 60_000;

export function pickerDate(text: string, isWholeDay = false): Date | null {
  const instant = atOfficeClock(text);
  return instant && isWholeDay ? onOfficeClock(instant) : instant;
}

export const wallClockOf = (date: Date, isWholeDay = false): string =>
  isWholeDay ? `${dayKey(date)}T${clock(date)}` : officeClock(date);

/** What people see stays the same when it comes to last whole days, or no longer does. */
export function toldAnew(text: string, isWholeDay: boolean): string {
  const date = pickerDate(text, !isWholeDay);
  return date ? wallClockOf(date, isWholeDay) : text;
}

/** Nothing for a time that isn't set. */
const lengthBetween = (start: string, end: string): number =>
  (atOfficeClock(end)?.getTime() ?? Number.NaN) - (atOfficeClock(start)?.getTime() ?? Number.NaN);

/** The usual length when the times give none. */
export function wallMinutesBetween(start: string, end: string): number {
  const minutes = Math.round(lengthBetween(start, end) / MINUTE_MS);
  return minutes > 0 ? minutes : DEFAULT_MEETING_MINUTES;
}

export function addWallMinutes(text: string, minutes: number): string {
  const before = atOfficeClock(text);
  return before ? officeClock(new Date(before.getTime() + minutes * MINUTE_MS)) : '';
}

/** Moves a start and keeps the length. */
export const moveWallStart = (oldStart: string, oldEnd: string, startAt: string) => ({
  startAt,
  endAt: addWallMinutes(startAt, wallMinutesBetween(oldStart, oldEnd)),
});

export const endsTooEarly = (start: string, end: string): boolean => lengthBetween(start, end) <= 0;

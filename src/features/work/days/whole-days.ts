import type { Moment } from '@/i18n/date-texts';
import { dayKey, endOfDay, startOfDay, type Window } from './calendar';

// Enterprises of both regions keep the same time. By it the site reckons its days, and names times in its texts. What lasts
// whole days is sent with hours all the same, and stays on its days wherever somebody looks at it.

const AHEAD_MS = 8 * 3_600_000;
const MINUTE_MS = 60_000;
const DAY_MS = 1440 * MINUTE_MS;

/** What the enterprise's clocks show at an instant: "2027-03-01T15:00". */
export const officeClock = (instant: Date): string => new Date(instant.getTime() + AHEAD_MS).toISOString().slice(0, 16);

/** The instant at which they show that; null for any other text. */
export function atOfficeClock(shown: string): Date | null {
  const inUtc = /^\d{4}-\d\d-\d\dT\d\d:\d\d$/.test(shown) ? Date.parse(`${shown}Z`) : Number.NaN;
  // Most years have no 29th of February, and take it for the day after.
  const isThere = !Number.isNaN(inUtc) && new Date(inUtc).toISOString().startsWith(shown);
  return isThere ? new Date(inUtc - AHEAD_MS) : null;
}

/** How many days their calendar is ahead of the device's at an instant: -1, 0 or 1; none at a damaged one. */
export const officeDaysAhead = (instant: Date): number =>
  Number.isNaN(instant.getTime())
    ? 0
    : (Date.parse(officeClock(instant).slice(0, 10)) - Date.parse(dayKey(instant))) / DAY_MS;

/** What the enterprise's clocks show at an instant, as a date of the device. */
export function onOfficeClock(instant: Moment): Date {
  const there = new Date(new Date(instant).getTime() + AHEAD_MS);
  const day = [there.getUTCFullYear(), there.getUTCMonth(), there.getUTCDate()] as const;
  return new Date(
    ...day,
    there.getUTCHours(),
    there.getUTCMinutes(),
    there.getUTCSeconds(),
    there.getUTCMilliseconds(),
  );
}

/** The instant at which those clocks show the same as the device does at a date. */
const fromOfficeClock = (date: Date): number =>
  Date.UTC(date.getFullYear(), date.getMonth(), date.getDate(), date.getHours(), date.getMinutes()) - AHEAD_MS;

/** The first and the last moment of the days between two instants, whatever their hours. */
export function wholeDaysOf(start: number, end: number): { start: number; end: number } {
  // An end at midnight doesn't touch the day that begins there.
  const last = Math.max(end - 1, start);
  const spanOf = (from: Date, to: Date) => ({ start: startOfDay(from).getTime(), end: endOfDay(to).getTime() });
  const here = spanOf(new Date(start), new Date(last));
  // An enterprise elsewhere lets them begin and end at its own midnights.
  const isWholeHere = start === here.start && here.end - last < MINUTE_MS;
  return isWholeHere ? here : spanOf(onOfficeClock(new Date(start)), onOfficeClock(new Date(last)));
}

/** The times with which whole days are sent: as they were entered if they are on these days on both clocks. */
export function sentWholeDays({ start, end }: Window): Window {
  const from = Math.max(startOfDay(start).getTime(), fromOfficeClock(startOfDay(start)));
  const to = Math.min(endOfDay(end).getTime(), fromOfficeClock(endOfDay(end)));
  return start.getTime() >= from && end.getTime() <= to ? { start, end } : { start: new Date(from), end: new Date(to) };
}

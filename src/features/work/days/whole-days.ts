import type { Moment } from '@/i18n/date-texts';
import { endOfDay, startOfDay, type Window } from './calendar';

// What lasts whole days is sent with hours all the same, and stays on its days wherever somebody looks at it. Enterprises of
// both regions keep the same time, by which the site reckons these days.

const AHEAD_MS = 8 * 3_600_000;
const MINUTE_MS = 60_000;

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

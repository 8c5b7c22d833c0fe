import { pad2, sameDay } from '@/i18n/date-texts';

// Days are those of the device's time zone. They are moved with the calendar, not by 24 hours: a day on which the
// clocks change has 23 or 25.

const HOUR_MS = 3_600_000;

export type Period = 'week' | 'month';
export type Range = { from: Date; to: Date };

/** Midnight of the day that lies some days after a date's own. */
const dayAfter = (date: Date, days: number): Date =>
  new Date(date.getFullYear(), date.getMonth(), date.getDate() + days);

export const startOfDay = (date: Date): Date => dayAfter(date, 0);

/** The last moment of the day. */
export const endOfDay = (date: Date): Date => new Date(dayAfter(date, 1).getTime() - 1);

/** The same time of day, some days later. */
export function addDays(date: Date, days: number): Date {
  const moved = new Date(date);
  moved.setDate(date.getDate() + days);
  return moved;
}

/** 0 is Monday, 6 is Sunday. */
const weekdayIndex = (date: Date): number => (date.getDay() + 6) % 7;

const mondayOf = (date: Date): Date => dayAfter(date, -weekdayIndex(date));

/** The seven days of the date's week. */
export const weekDays = (date: Date): Date[] => {
  const monday = mondayOf(date);
  return [0, 1, 2, 3, 4, 5, 6].map((index) => dayAfter(monday, index));
};

/** "2026-06-03": a day in routes and in what is sent to the site. */
export const dayKey = (date: Date): string =>
  [String(date.getFullYear()).padStart(4, '0'), pad2(date.getMonth() + 1), pad2(date.getDate())].join('-');

/** Midnight of the day that a key names; null for any other text. */
export function parseDayKey(key: string): Date | null {
  const [, year, month, day] = key.match(/^(\d{4})-(\d{2})-(\d{2})$/) ?? [];
  return year ? new Date(Number(year), Number(month) - 1, Number(day)) : null;
}

/** What the calendar shows of a week or month: whole weeks, with the days of the months beside it that they hold. */
export function rangeFor(period: Period, date: Date): Range {
  const first = period === 'week' ? date : new Date(date.getFullYear(), date.getMonth(), 1);
  const last = period === 'week' ? date : new Date(date.getFullYear(), date.getMonth() + 1, 0);
  return { from: mondayOf(first), to: endOfDay(dayAfter(last, 6 - weekdayIndex(last))) };
}

/** The rows of the month's grid: four to six weeks. */
export function monthWeeks(date: Date): Date[][] {
  const { from, to } = rangeFor('month', date);
  const weeks: Date[][] = [];
  for (let monday = from; monday <= to; monday = dayAfter(monday, 7)) weeks.push(weekDays(monday));
  return weeks;
}

/** The day to select some weeks or months later; the 31st becomes the last day of a shorter month. */
export function shiftSelection(period: Period, date: Date, count: number): Date {
  if (period === 'week') return dayAfter(date, 7 * count);
  const lastDay = new Date(date.getFullYear(), date.getMonth() + count + 1, 0).getDate();
  return new Date(date.getFullYear(), date.getMonth() + count, Math.min(date.getDate(), lastDay));
}

/** When something new starts and ends, unless the person says otherwise. */
export type Window = { start: Date; end: Date };

/** An hour from the next full one on. */
export function defaultWindow(now = new Date()): Window {
  const start = new Date(now);
  start.setHours(now.getHours() + 1, 0, 0, 0);
  return { start, end: new Date(start.getTime() + HOUR_MS) };
}

/** From nine to ten on another day. */
export function windowForDay(day: Date, now = new Date()): Window {
  if (sameDay(day, now)) return defaultWindow(now);
  const [start, end] = [9, 10].map((hour) => new Date(day.getFullYear(), day.getMonth(), day.getDate(), hour));
  return { start: start!, end: end! };
}

/** Moves a start and keeps the length; what had none gets an hour. */
export function moveStart(oldStart: Date, oldEnd: Date, start: Date): Window {
  const length = oldEnd.getTime() - oldStart.getTime();
  return { start, end: new Date(start.getTime() + (length > 0 ? length : HOUR_MS)) };
}

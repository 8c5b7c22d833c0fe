import { DEFAULT_MEETING_MINUTES } from '@/features/work/form/durations';
import { pad2 } from '@/i18n/date-texts';

// The times of a draft say what the clock on the wall shows: "2025-03-01T09:30", or nothing when they aren't set. People
// see and choose them as times of the device's zone. Lengths are counted as if they were UTC: in the night when the
// clocks change, half past one and half past three are still two hours apart.

const MINUTE_MS = 60_000;

function fieldsOf(text: string): [number, number, number, number, number] | null {
  const found = /^(\d{4})-(\d{2})-(\d{2})T(\d{2}):(\d{2})$/.exec(text)?.slice(1).map(Number);
  if (!found) return null;
  const [year, month, day, hour, minute] = found as [number, number, number, number, number];
  return [year, month - 1, day, hour, minute];
}

const textOf = (year: number, month: number, ...[day, hour, minute]: [number, number, number]): string =>
  `${String(year).padStart(4, '0')}-${pad2(month + 1)}-${pad2(day)}T${pad2(hour)}:${pad2(minute)}`;

const inUtc = (text: string): number => {
  const fields = fieldsOf(text);
  return fields ? Date.UTC(...fields) : Number.NaN;
};

export function pickerDate(text: string): Date | null {
  const fields = fieldsOf(text);
  return fields && new Date(...fields);
}

export const wallClockOf = (date: Date): string =>
  textOf(date.getFullYear(), date.getMonth(), date.getDate(), date.getHours(), date.getMinutes());

/** The usual length when the times give none. */
export function wallMinutesBetween(start: string, end: string): number {
  const minutes = Math.round((inUtc(end) - inUtc(start)) / MINUTE_MS);
  return minutes > 0 ? minutes : DEFAULT_MEETING_MINUTES;
}

export function addWallMinutes(text: string, minutes: number): string {
  const moved = new Date(inUtc(text) + minutes * MINUTE_MS);
  if (Number.isNaN(moved.getTime())) return '';
  return textOf(
    moved.getUTCFullYear(),
    moved.getUTCMonth(),
    moved.getUTCDate(),
    moved.getUTCHours(),
    moved.getUTCMinutes(),
  );
}

/** Moves a start and keeps the length. */
export const moveWallStart = (oldStart: string, oldEnd: string, startAt: string) => ({
  startAt,
  endAt: addWallMinutes(startAt, wallMinutesBetween(oldStart, oldEnd)),
});

export const endsTooEarly = (start: string, end: string): boolean => inUtc(end) <= inUtc(start);

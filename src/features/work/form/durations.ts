import { clock, dayAndTime, numericDay, sameDay } from '@/i18n/date-texts';
import { t } from '@/i18n/locale';

const MINUTE_MS = 60_000;

/** The lengths on offer for a meeting, in minutes. */
const MEETING_DURATIONS: readonly number[] = [15, 30, 45, 60, 90, 120, 180, 240, 300, 360, 480];

/** Taken when two times give no length. */
export const DEFAULT_MEETING_MINUTES = 60;

export function minutesBetween(start: Date, end: Date): number {
  const minutes = Math.round((end.getTime() - start.getTime()) / MINUTE_MS);
  return minutes > 0 ? minutes : DEFAULT_MEETING_MINUTES;
}

export const endAfter = (start: Date, minutes: number): Date => new Date(start.getTime() + minutes * MINUTE_MS);

/** What is on offer, with the present length in its place among it. */
export const durationOptions = (minutes: number): number[] =>
  [...new Set([...MEETING_DURATIONS, minutes])].sort((a, b) => a - b);

export function durationLabel(minutes: number): string {
  if (minutes < 60) return t('{n} 分钟', { n: minutes });
  if (minutes % 30 === 0) return t('{n} 小时', { n: minutes / 60 });
  return t('{h} 小时 {m} 分钟', { h: Math.floor(minutes / 60), m: minutes % 60 });
}

/** The clock at the end, with the day before it when that is another one; empty unless both times hold. */
export function endLabel(start: Date, end: Date): string {
  if (Number.isNaN(start.getTime()) || Number.isNaN(end.getTime())) return '';
  if (sameDay(start, end)) return clock(end);
  return dayAndTime(numericDay(end, `${end.getMonth() + 1}/${end.getDate()}`), clock(end));
}

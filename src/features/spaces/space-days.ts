import { clock, dayAndTime, monthDay, pad2 } from '@/i18n/date-texts';
import { getLocale } from '@/i18n/locale';

const OFFICE_AHEAD_MS = 8 * 3_600_000;

/** The day on which a space is planned to end, as the site reckons it, wherever the device is; empty for none. */
export function planDay(instant: string | null | undefined): string {
  const time = Date.parse(instant ?? '');
  return Number.isNaN(time) ? '' : new Date(time + OFFICE_AHEAD_MS).toISOString().slice(0, 10);
}

/** "2025/03/07" */
export const slashDay = (key: string): string => key.replaceAll('-', '/');

/** "3-07" by the device's clock, "Mar 7" in English. */
export function shortDate(instant: string): string {
  const date = new Date(instant);
  if (getLocale() === 'en') return monthDay(date);
  return `${date.getMonth() + 1}-${pad2(date.getDate())}`;
}

/** "03-07 09:05" by the device's clock, "Mar 7, 09:05" in English. */
export function shortInstant(instant: string): string {
  const date = new Date(instant);
  if (getLocale() === 'en') return dayAndTime(monthDay(date), clock(date));
  return `${pad2(date.getMonth() + 1)}-${pad2(date.getDate())} ${clock(date)}`;
}

/** "03/07" for a day key. */
export const seriesDay = (key: string): string => key.slice(5).replace('-', '/');

import { clock, pad2 } from '@/i18n/date-texts';

const OFFICE_AHEAD_MS = 8 * 3_600_000;

/** The day on which a space is planned to end, as the site reckons it, wherever the device is; empty for none. */
export function planDay(instant: string | null | undefined): string {
  const time = Date.parse(instant ?? '');
  return Number.isNaN(time) ? '' : new Date(time + OFFICE_AHEAD_MS).toISOString().slice(0, 10);
}

/** "2025/03/07" */
export const slashDay = (key: string): string => key.replaceAll('-', '/');

/** "3-07", by the device's clock. */
export function shortDate(instant: string): string {
  const date = new Date(instant);
  return `${date.getMonth() + 1}-${pad2(date.getDate())}`;
}

/** "03-07 09:05", by the device's clock. */
export function shortInstant(instant: string): string {
  const date = new Date(instant);
  return `${pad2(date.getMonth() + 1)}-${pad2(date.getDate())} ${clock(date)}`;
}

/** "03/07" for a day key. */
export const seriesDay = (key: string): string => key.slice(5).replace('-', '/');

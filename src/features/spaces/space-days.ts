import { writtenDay } from '@/i18n/date-texts';

const OFFICE_AHEAD_MS = 8 * 3_600_000;

/** The day on which a space is planned to end, as the site reckons it, wherever the device is; empty for none. */
export function planDay(instant: string | null | undefined): string {
  const time = Date.parse(instant ?? '');
  return Number.isNaN(time) ? '' : new Date(time + OFFICE_AHEAD_MS).toISOString().slice(0, 10);
}

/** "2025/03/07" in Chinese, "Mar 7, 2025" in English. */
export const slashDay = (key: string): string => writtenDay(key, key.replaceAll('-', '/'));

/** "03/07" for a day key, "Mar 7" in English. */
export const seriesDay = (key: string): string => writtenDay(key, key.slice(5).replace('-', '/'));

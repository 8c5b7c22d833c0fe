import { dayKey } from '@/features/work/days/calendar';
import { onOfficeClock } from '@/features/work/days/whole-days';
import { writtenDay } from '@/i18n/date-texts';

/** The day on which a space is planned to end, as the site reckons it, wherever the device is; empty for none. */
export function planDay(instant: string | null | undefined): string {
  const time = Date.parse(instant ?? '');
  return Number.isNaN(time) ? '' : dayKey(onOfficeClock(new Date(time)));
}

/** "2025/03/07" in Chinese, "Mar 7, 2025" in English. */
export const slashDay = (key: string): string => writtenDay(key, key.replaceAll('-', '/'));

/** "03/07" for a day key, "Mar 7" in English. */
export const seriesDay = (key: string): string => writtenDay(key, key.slice(5).replace('-', '/'));

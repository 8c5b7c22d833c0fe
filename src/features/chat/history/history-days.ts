import { addDays, dayKey, parseDayKey, startOfDay } from '@/features/work/days/calendar';
import { monthDay } from '@/i18n/date-texts';
import { t } from '@/i18n/locale';

/** The beginning of a day; of today when the key names none. */
export const dayDate = (key: string, now = new Date()): Date => parseDayKey(key) ?? startOfDay(now);

export function dayChipLabel(key: string, now = new Date()): string {
  const day = parseDayKey(key);
  if (!day) return key;
  if (key === dayKey(now)) return t('今天');
  if (key === dayKey(addDays(now, -1))) return t('昨天');
  return monthDay(day, now);
}

import { monthDay } from '@/i18n/date-texts';
import { t } from '@/i18n/locale';

/** A local day, as the site is asked for it: "2026-03-05". */
export function dateKey(date: Date): string {
  const [month, day] = [date.getMonth() + 1, date.getDate()].map((part) => String(part).padStart(2, '0'));
  return `${String(date.getFullYear()).padStart(4, '0')}-${month}-${day}`;
}

const dayIn = (key: string): Date | null => (/^\d{4}-\d{2}-\d{2}$/.test(key) ? new Date(`${key}T00:00`) : null);

/** The beginning of a day; of today when the key names none. */
export const dayDate = (key: string, now = new Date()): Date =>
  dayIn(key) ?? new Date(now.getFullYear(), now.getMonth(), now.getDate());

export function dayChipLabel(key: string, now = new Date()): string {
  const day = dayIn(key);
  if (!day) return key;
  if (key === dateKey(now)) return t('今天');
  if (key === dateKey(new Date(now.getFullYear(), now.getMonth(), now.getDate() - 1))) return t('昨天');
  if (day.getFullYear() === now.getFullYear()) return monthDay(day);
  return t('{y}年{m}月{d}日', { y: day.getFullYear(), m: day.getMonth() + 1, d: day.getDate() });
}

import { writtenDay } from '@/i18n/date-texts';
import { tText } from '@/i18n/locale';

const DAY = /\d{4}-\d{2}-\d{2}/;

/**
 * How something repeats and, in brackets behind it, until when: 每周一 09:00（至 2027-03-01）. Nobody but the site
 * writes this, so even a text as short as 每天 09:00 is surely its own.
 */
export function repetitionText(label: string | null | undefined): string {
  const [rule = '', ...ends] = (label ?? '').split(/(?=（)/);
  const translate = (text: string) => tText(text, { trusted: true });
  const end = ends.map(translate).join('');
  return rule.split(' · ').map(translate).join(' · ') + end.replace(DAY, (day) => writtenDay(day));
}

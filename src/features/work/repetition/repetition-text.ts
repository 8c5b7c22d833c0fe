import { tText } from '@/i18n/locale';

/**
 * How something repeats and, in brackets behind it, until when: 每周一 09:00（至 2027-03-01）. Nobody but the site
 * writes this, so even a text as short as 每天 09:00 is surely its own.
 */
export function repetitionText(label: string | null | undefined): string {
  const [rule = '', ...ends] = (label ?? '').split(/(?=（)/);
  const translate = (text: string) => tText(text, { trusted: true });
  return rule.split(' · ').map(translate).join(' · ') + ends.map(translate).join('');
}

import { t } from '@/i18n/locale';

export type LengthState = { hint?: string; error?: string };

/**
 * What an `Input` says of its text's length: nothing for long, then how much room is left, then that it is too much.
 * The field itself never cuts a text.
 */
export function lengthState(text: string, max: number): LengthState {
  // What counts is what is sent: the text without the blanks around it.
  const count = text.trim().length;
  if (count > max) return { error: t('最多 {max} 个字符，当前 {count} 个', { max, count }) };
  return count >= max * 0.9 ? { hint: t('已输入 {count} / {max} 个字符', { count, max }) } : {};
}

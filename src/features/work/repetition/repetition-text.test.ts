import { setLocale } from '@/i18n/locale';
import { repetitionText } from './repetition-text';

afterEach(() => setLocale('zh-Hans'));

test.each([
  ['zh-Hans', '每天 09:00（至 2031-03-01）'],
  ['en', 'Every day at 09:00 until Mar 1, 2031'],
] as const)('%s says until when something repeats as it writes days', async (locale, said) => {
  await setLocale(locale);
  expect(repetitionText('每天 09:00（至 2031-03-01）')).toBe(said);
});

import { setLocale } from '@/i18n/locale';
import { onOwnClock, repetitionText } from './repetition-text';

afterEach(() => setLocale('zh-Hans'));

test.each([
  ['zh-Hans', '每天 09:00（至 2031-03-01）'],
  ['en', 'Every day at 09:00 until Mar 1, 2031'],
] as const)('%s says until when something repeats as it writes days', async (locale, said) => {
  await setLocale(locale);
  expect(repetitionText('每天 09:00（至 2031-03-01）')).toBe(said);
});

// These run in New York, 13 hours behind the enterprise in winter and 12 in summer.
test.each([
  ['每周二 04:00（至 2027-03-02）', '2027-01-04T20:00:00Z', '每周一 15:00（至 2027-03-01）'],
  ['每周一、三 04:00', '2027-07-04T20:00:00Z', '每周二、日 16:00'],
  ['每两周周一、三 15:00', '2027-01-04T07:00:00Z', '每两周周一、三 02:00'],
  ['每月 1 日 09:00 · 共 3 次', '2027-02-01T01:00:00Z', '每月 31 日 20:00 · 共 3 次'],
  ['每天 09:00、18:00', '2027-01-04T01:00:00Z', '每天 20:00、05:00'],
  ['每天', '2027-01-04T01:00:00Z', '每天'],
  ['每周二 04:00', 'damaged', '每周二 04:00'],
])('%s from %s on is %s here', (label, start, own) => {
  expect(onOwnClock(label, new Date(start))).toBe(own);
});

import {
  clock,
  formatDateTime,
  formatDay,
  formatListTime,
  formatMessageTime,
  ownDay,
  pickerValue,
  writtenDay,
} from './date-texts';
import { setLocale } from './locale';

const now = new Date(2026, 5, 3, 14, 30);
const at = (...parts: [number, number, number, number, number]) => new Date(...parts);

beforeEach(() => jest.useFakeTimers({ now }));
afterEach(() => jest.useRealTimers());

test.each([
  ['zh-Hans', at(2026, 5, 3, 14, 30), true, '6月3日(周三) 14:30'],
  ['zh-Hans', at(2026, 5, 3, 14, 30), false, '6月3日(周三)'],
  ['zh-Hans', at(2027, 0, 5, 9, 0), true, '2027年 1月5日(周二) 09:00'],
  ['zh-Hant', at(2026, 5, 3, 0, 5), true, '6月3日(週三) 00:05'],
  ['en', at(2025, 11, 31, 23, 59), true, 'Wed, Dec 31, 2025, 23:59'],
  ['en', at(2026, 5, 3, 14, 30), true, 'Wed, Jun 3, 14:30'],
] as const)('in %s a field shows %s (with time: %s) as %s', async (locale, date, withTime, shown) => {
  await setLocale(locale);
  expect(pickerValue(date, withTime)).toBe(shown);
});

test.each([
  [new Date(now.getTime() - 30_000), '刚刚', '14:29'],
  [new Date(now.getTime() + 300_000), '刚刚', '14:35'],
  [at(2026, 5, 3, 0, 0), '00:00', '00:00'],
  [at(2026, 5, 2, 23, 59), '昨天', '6-2 23:59'],
  [at(2025, 2, 3, 8, 5), '2025-3-3', '2025-3-3 08:05'],
])('a row of %s ends in %s, a message shows %s', async (date, row, message) => {
  await setLocale('zh-Hans');
  expect([formatListTime(date.toISOString()), formatMessageTime(date.toISOString())]).toEqual([row, message]);
});

test('English dates have one form', async () => {
  await setLocale('en');
  const date = at(2025, 2, 3, 8, 5);
  expect([formatListTime(date), formatMessageTime(date), formatDay(date)]).toEqual([
    'Mar 3, 2025',
    'Mar 3, 2025, 08:05',
    'Mar 3, 2025, 08:05',
  ]);
});

test.each([
  ['zh-Hans', '2026-06-03', '2026-06-03'],
  ['en', '2026-06-03', 'Jun 3'],
  ['en', '2025-12-31T23:30:00Z', 'Dec 31, 2025'],
] as const)("in %s the site's day %s reads %s", async (locale, text, shown) => {
  await setLocale(locale);
  expect(writtenDay(text)).toBe(shown);
});

test.each([
  ['zh-Hans', at(2026, 5, 3, 0, 30), '2026-06-03'],
  ['zh-Hans', at(2026, 5, 3, 23, 30), '2026-06-03'],
  ['en', at(2026, 5, 3, 23, 30), 'Jun 3'],
] as const)("in %s what happened at %s is told by the reader's own day", async (locale, date, shown) => {
  await setLocale(locale);
  expect(ownDay(date.toISOString())).toBe(shown);
});

test('a missing or damaged time shows nothing, or a dash where others stand around it', () => {
  expect([formatListTime(null), formatListTime('soon'), formatMessageTime('soon'), ownDay('soon')]).toEqual([
    '',
    '',
    '',
    '',
  ]);
  expect([clock('soon'), formatDay(new Date('soon')), formatDateTime('soon')]).toEqual(['—', '—', '—']);
  expect(clock('2026-06-03T09:05:00')).toBe('09:05');
});

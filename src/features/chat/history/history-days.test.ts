import { setLocale } from '@/i18n/locale';
import { dayChipLabel, dayDate } from './history-days';

const newYear = new Date(2026, 0, 1, 9);

test.each([
  ['2026-01-01', '今天', 'Today'],
  ['2025-12-31', '昨天', 'Yesterday'],
  ['2026-03-05', '3月5日', 'Mar 5'],
  ['2024-03-05', '2024年3月5日', 'Mar 5, 2024'],
])('%s shows as %s', async (key, chinese, english) => {
  await setLocale('zh-Hans');
  expect(dayChipLabel(key, newYear)).toBe(chinese);
  await setLocale('en');
  expect(dayChipLabel(key, newYear)).toBe(english);
});

test('a day begins at midnight where the reader is, and no day is today', () => {
  expect(dayDate('2026-03-05')).toEqual(new Date(2026, 2, 5));
  expect(dayDate('', newYear)).toEqual(new Date(2026, 0, 1));
});

import type { ScheduleDto } from '@/contracts/schedules';
import { scheduleItem } from '@/contracts/schedules.fixture';
import { setLocale } from '@/i18n/locale';
import { detailTime, metaLabel, periodLabel, rowTimes, titleOf } from './schedule-texts';

beforeEach(() => jest.useFakeTimers({ now: new Date(2026, 5, 3, 12) }));
afterEach(() => jest.useRealTimers());

const at = (day: number, hour: number) => new Date(2026, 5, day, hour).toISOString();

test.each<[string, Partial<ScheduleDto>, (string | null)[], string[]]>([
  ['an hour', {}, ['09:00', '10:00'], ['6月3日(周三) 09:00–10:00']],
  [
    'to midnight',
    { startAt: at(3, 23), endAt: at(4, 0) },
    ['从 6月3日 23:00', '到 6月4日 00:00'],
    ['6月3日(周三) 23:00', '6月4日(周四) 00:00'],
  ],
  [
    'an hour in another year',
    { startAt: '2025-06-03T09:00:00', endAt: '2025-06-03T10:00:00' },
    ['09:00', '10:00'],
    ['2025年 6月3日(周二) 09:00–10:00'],
  ],
  ['a whole day', { allDay: true }, ['全天', null], ['6月3日(周三) 全天']],
  ['whole days', { allDay: true, endAt: at(5, 10) }, ['从 6月3日', '到 6月5日'], ['6月3日(周三) – 6月5日(周五) 全天']],
  [
    'a whole day up to midnight',
    { allDay: true, startAt: at(3, 0), endAt: at(4, 0) },
    ['全天', null],
    ['6月3日(周三) 全天'],
  ],
])('the times of %s', async (_, given, row, detail) => {
  await setLocale('zh-Hans');
  const { primary, secondary } = rowTimes(scheduleItem(given));
  expect([primary, secondary]).toEqual(row);
  expect(detailTime(scheduleItem(given))).toEqual(detail);
});

test.each<[Partial<ScheduleDto>, string]>([
  [{ source: 'meeting', location: ' ', meetingPeopleCount: 3 }, '3 people'],
  [{ source: 'meeting', location: ' A1 ', meetingPeopleCount: 3 }, 'A1 · 3 people'],
  [{ source: 'approval', location: 'A1' }, 'A1'],
])('%j has the second line %s', async (given, line) => {
  await setLocale('en');
  expect(metaLabel(scheduleItem(given))).toBe(line);
});

test("of an approval's title only what the site wrote is translated", async () => {
  await setLocale('en');
  expect(titleOf(scheduleItem({ source: 'approval', title: '请假 · 日程' }))).toBe('Leave · 日程');
  expect(titleOf(scheduleItem({ title: '请假' }))).toBe('请假');
});

test('a week is named by its first and last day, in the order of the language', async () => {
  await setLocale('en');
  expect(periodLabel('week', new Date(2026, 11, 31))).toBe('Dec 28 – Jan 3');
  expect(periodLabel('week', new Date(2025, 5, 3))).toBe('Jun 2025');
  expect(periodLabel('month', new Date(2026, 5, 3))).toBe('Jun 2026');
});

import { clock } from '@/i18n/date-texts';
import {
  addDays,
  dayKey,
  defaultWindow,
  monthWeeks,
  moveStart,
  parseDayKey,
  rangeFor,
  shiftSelection,
  windowForDay,
} from './calendar';

const day = (key: string) => parseDayKey(key)!;
const keys = ({ from, to }: { from: Date; to: Date }) => [dayKey(from), dayKey(to)];

test.each([
  ['a week that ends on its Sunday', 'week', '2026-06-07', '2026-06-01', '2026-06-07', 4],
  ['a week across the new year', 'week', '2026-12-31', '2026-12-28', '2027-01-03', 5],
  ['a month that begins on a Monday', 'month', '2026-06-15', '2026-06-01', '2026-07-05', 5],
  ['a month of exactly four weeks', 'month', '2027-02-10', '2027-02-01', '2027-02-28', 4],
  ['a month that touches six weeks', 'month', '2026-03-31', '2026-02-23', '2026-04-05', 6],
  ['a leap February', 'month', '2028-02-29', '2028-01-31', '2028-03-05', 5],
] as const)('%s', (_, period, date, from, to, rows) => {
  const range = rangeFor(period, day(date));
  expect(keys(range)).toEqual([from, to]);
  expect([range.from.getHours(), range.to.getHours(), range.to.getMilliseconds()]).toEqual([0, 23, 999]);
  if (period === 'month') expect(monthWeeks(day(date))).toHaveLength(rows);
});

test.each([
  ['month', '2026-01-31', 1, '2026-02-28'],
  ['month', '2028-01-31', 1, '2028-02-29'],
  ['month', '2028-02-29', 12, '2029-02-28'],
  ['month', '2026-03-31', -1, '2026-02-28'],
  ['month', '2026-12-05', 1, '2027-01-05'],
  ['week', '2026-12-30', 1, '2027-01-06'],
] as const)('a %s on from %s by %i is %s', (period, date, count, moved) => {
  expect(dayKey(shiftSelection(period, day(date), count))).toBe(moved);
});

test('days are moved with the calendar, whatever the clocks do in between', () => {
  const date = new Date(2026, 0, 1, 9, 30);
  const times = Array.from({ length: 365 }, (_, days) => clock(addDays(date, days)));
  expect(new Set(times)).toEqual(new Set(['09:30']));
});

test('only a whole key names a day', () => {
  expect(['2026-6-3', '2026-06-03T00:00', '', '2026-02-30'].map(parseDayKey)).toEqual([
    null,
    null,
    null,
    new Date(2026, 2, 2),
  ]);
});

test('something new gets the next full hour today, and nine o’clock on any other day', () => {
  const late = new Date(2026, 5, 3, 23, 10, 5);
  expect(defaultWindow(late)).toEqual({ start: new Date(2026, 5, 4, 0), end: new Date(2026, 5, 4, 1) });
  expect(defaultWindow(new Date(2026, 5, 3, 14)).start).toEqual(new Date(2026, 5, 3, 15));
  expect(windowForDay(day('2026-06-03'), late)).toEqual(defaultWindow(late));
  expect(windowForDay(day('2026-06-01'), late)).toEqual({
    start: new Date(2026, 5, 1, 9),
    end: new Date(2026, 5, 1, 10),
  });
});

test('a moved start keeps the length, and gives an hour to what had none', () => {
  const [nine, ten, two] = [9, 10, 14].map((hour) => new Date(2026, 5, 3, hour));
  expect(moveStart(nine!, new Date(2026, 5, 3, 11, 30), two!).end).toEqual(new Date(2026, 5, 3, 16, 30));
  expect(moveStart(ten!, nine!, two!).end).toEqual(new Date(2026, 5, 3, 15));
});

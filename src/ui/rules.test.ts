import { initialOf } from './avatar';
import { bottomGap } from './bottom-gap';
import { localDateToUtcDayISOString, utcDayToLocalDate } from './utc-day';

test.each([
  [undefined, '?'],
  ['  ', '?'],
  [' ops ', 'O'],
  ['甲乙丙', '丙'],
  ['Ops 甲', '甲'],
  ['😀 team', '😀'],
])('the initial of %j is %s', (name, initial) => {
  expect(initialOf(name)).toBe(initial);
});

test.each([
  [0, 'android', undefined, 16],
  [10, 'android', undefined, 18],
  [34, 'android', undefined, 42],
  [10, 'android', 24, 24],
  [34, 'ios', undefined, 34],
  [0, 'ios', undefined, 16],
])('an inset of %i on %s with at least %s leaves %i', (inset, platform, min, gap) => {
  expect(bottomGap(inset, platform, min)).toBe(gap);
});

test('a day travels to UTC and back', () => {
  const late = new Date(2030, 0, 31, 23, 59);
  expect(localDateToUtcDayISOString(late)).toBe('2030-01-31T00:00:00.000Z');
  expect(utcDayToLocalDate(new Date('2030-02-28T00:00:00Z'), late)).toEqual(new Date(2030, 1, 28, 23, 59));
});

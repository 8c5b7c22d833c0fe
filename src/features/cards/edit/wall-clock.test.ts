import {
  addWallMinutes,
  endsTooEarly,
  moveWallStart,
  pickerDate,
  toldAnew,
  wallClockOf,
  wallMinutesBetween,
} from './wall-clock';

test.each([
  // In these nights the clocks of Europe and of North America change.
  ['2025-03-30T01:30', '2025-03-30T03:30', 120],
  ['2025-11-02T00:30', '2025-11-02T03:00', 150],
  ['2025-06-01T10:00', '2025-06-01T09:00', 60],
  ['2025-06-01T10:00', '', 60],
  ['2025-06-01 10:00', '2025-06-01T12:00', 60],
])('from %s to "%s" it takes %i minutes', (start, end, minutes) => {
  expect(wallMinutesBetween(start, end)).toBe(minutes);
});

test('a start takes its end along, over the night as well', () => {
  expect(moveWallStart('2025-06-01T09:00', '2025-06-01T10:30', '2025-12-31T23:30')).toEqual({
    startAt: '2025-12-31T23:30',
    endAt: '2026-01-01T01:00',
  });
  expect(addWallMinutes('', 30)).toBe('');
});

// These run in New York, 12 hours behind the enterprise in summer.
test('a time is picked on the own clock, and a whole day is the same everywhere', () => {
  const written = '2025-06-05T09:30';
  expect(pickerDate(written)).toEqual(new Date(2025, 5, 4, 21, 30));
  expect(pickerDate(written, true)).toEqual(new Date(2025, 5, 5, 9, 30));
  expect([false, true].map((isWholeDay) => wallClockOf(pickerDate(written, isWholeDay)!, isWholeDay))).toEqual([
    written,
    written,
  ]);
  expect(pickerDate(toldAnew(written, true), true)).toEqual(pickerDate(written));
});

test.each([
  ['2025-06-01T09:00', true],
  ['2025-06-01T09:01', false],
  ['', false],
])('from nine to "%s" ends too early: %p', (end, isTooEarly) => {
  expect(endsTooEarly('2025-06-01T09:00', end)).toBe(isTooEarly);
});

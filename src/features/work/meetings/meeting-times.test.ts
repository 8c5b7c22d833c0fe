import type { TranscriptSegmentDto } from '@/contracts/meeting-records';
import { formatClock } from '@/i18n/date-texts';
import { formatRange, formatStartedAt, parseDay, segmentTime } from './meeting-times';

const at = (day: number, hour: number, minute = 0) => new Date(2026, 5, day, hour, minute).toISOString();

test('a time names its day only where it differs', () => {
  expect(formatRange(at(3, 9), at(3, 10, 30))).toBe('2026-06-03 09:00 - 10:30');
  expect(formatRange(at(3, 23), at(4, 1))).toBe('2026-06-03 23:00 - 2026-06-04 01:00');
  expect(formatStartedAt(at(3, 9, 7), at(3, 9))).toBe('09:07');
  expect(formatStartedAt(at(4, 0, 10), at(3, 23, 50))).toBe('2026/06/04 00:10');
});

test('a clock has hours, a place in a recording has none', () => {
  expect([59.9, 3600, 3725, -5].map(formatClock)).toEqual(['00:59', '1:00:00', '1:02:05', '00:00']);
  const line = { startMs: 3_725_900, createdAt: at(3, 9, 7) } as TranscriptSegmentDto;
  expect([segmentTime(line), segmentTime({ ...line, startMs: null })]).toEqual(['62:05', '09:07']);
});

test('a day is that of the reader', () => {
  expect(parseDay('2026-03-05')).toEqual(new Date(2026, 2, 5));
  expect(parseDay('2026-03-05T02:00:00Z')).toEqual(new Date(2026, 2, 4));
  expect([parseDay('2026-03-05x'), parseDay(''), parseDay(null)]).toEqual([null, null, null]);
});

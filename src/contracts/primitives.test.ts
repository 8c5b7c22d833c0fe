import { uuid, zonedDateTime } from './primitives';

test.each([
  ['2026-03-09T10:00:00Z', true],
  ['2026-03-09T10:00:00.125+08:00', true],
  ['2026-03-09T10:00Z', false],
  ['2026-03-09T10:00:00', false],
  ['2026-02-30T10:00:00Z', false],
])('%s is an instant: %s', (text, valid) => {
  expect(zonedDateTime().safeParse(text).success).toBe(valid);
});

test('an id needs only the form of a UUID', () => {
  expect(uuid().safeParse('11111111-1111-1111-1111-111111111111').success).toBe(true);
  expect(uuid().safeParse('FFFFFFFF-ffff-ffff-ffff-ffffffffffff').success).toBe(true);
  expect(uuid().safeParse('11111111111111111111111111111111').success).toBe(false);
});

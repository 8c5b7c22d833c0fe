import { RecurrenceRule, UpdateScheduleInput } from './schedules';

test.each([
  [{ weekdays: [1, 2, 3, 4, 5, 6, 7] }, true],
  [{ weekdays: [] }, false],
  [{ weekdays: [0] }, false],
  [{ weekdays: [8] }, false],
  [{ monthday: 32 }, false],
  [{ count: 0 }, false],
  [{ count: 101 }, false],
  [{ until: '2025-12-31' }, true],
  [{ until: ' 2025-12-3 ' }, false],
])('a repetition with %j is accepted: %s', (limits, accepted) => {
  expect(RecurrenceRule.safeParse({ freq: 'weekly', ...limits }).success).toBe(accepted);
});

test('a change of a schedule item touches nothing that it does not name', () => {
  const change = { actionId: 'a1', expectedRevision: 2, remindAt: null };
  expect(UpdateScheduleInput.parse({ ...change, recurrence: { freq: 'daily' } })).toEqual(change);
});

import { EMPTY_RECURRENCE, type RecurrenceDraft, toggleWeekday, toRecurrenceRule } from './recurrence';

const wednesday = new Date(2025, 5, 4, 9);
const weekly = (weekdays: number[]): RecurrenceDraft => ({ freq: 'weekly', weekdays, until: '' });

test.each([
  ['another day joins that of the start', [], 5, [3, 5]],
  ["the start's own day stays, and is now picked", [], 3, [3]],
  ['a day goes', [1, 3], 1, [3]],
  ['the last day stays', [3], 3, [3]],
  ['days are kept in order', [2, 7], 4, [2, 4, 7]],
])('%s', (_, before, pressed, after) => {
  expect(toggleWeekday(weekly(before), pressed, wednesday).weekdays).toEqual(after);
});

test.each<[RecurrenceDraft, Date, object | undefined]>([
  [EMPTY_RECURRENCE, wednesday, undefined],
  [weekly([]), wednesday, { freq: 'weekly' }],
  [weekly([5]), wednesday, { freq: 'weekly', weekdays: [5] }],
  [{ freq: 'daily', weekdays: [2], until: '2025-07-01' }, wednesday, { freq: 'daily', until: '2025-07-01' }],
  [{ freq: 'daily', weekdays: [], until: '2025-06-04' }, wednesday, { freq: 'daily', until: '2025-06-04' }],
  [{ freq: 'daily', weekdays: [], until: '2025-06-03' }, wednesday, { freq: 'daily', until: '2025-06-04' }],
])('%j is sent as the site understands it', (draft, start, rule) => {
  expect(toRecurrenceRule(draft, start)).toEqual(rule);
});

// At three in the afternoon of New York it is the next day at the enterprise, and at nine in the morning the same.
test.each<[string, RecurrenceDraft, number, object]>([
  ['daily until Friday', { freq: 'daily', weekdays: [], until: '2027-01-08' }, 15, { until: '2027-01-09' }],
  ['on Mondays and Wednesdays', weekly([1, 3]), 15, { weekdays: [2, 4] }],
  ['on Sundays, too', weekly([1, 7]), 15, { weekdays: [1, 2] }],
  ['in the morning', { ...weekly([1, 3]), until: '2027-01-31' }, 9, { weekdays: [1, 3], until: '2027-01-31' }],
])('what repeats %s falls on these days here', (_, draft, hour, rule) => {
  expect(toRecurrenceRule(draft, new Date(2027, 0, 4, hour))).toMatchObject(rule);
  expect(toRecurrenceRule(draft, new Date(2027, 0, 4, hour), true)).toMatchObject({
    ...(draft.weekdays.length && { weekdays: draft.weekdays }),
    ...(draft.until && { until: draft.until }),
  });
});

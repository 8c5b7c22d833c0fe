import { workday } from './moments';

afterEach(() => jest.useRealTimers());

test.each([
  // Friday the 5th, late in the evening of the company, when UTC is still in its afternoon
  ['2027-03-05T15:30:00Z', 0, '2027-03-05'],
  ['2027-03-05T15:30:00Z', 1, '2027-03-08'],
  ['2027-03-05T15:30:00Z', -5, '2027-02-26'],
  // Saturday there, Friday in UTC
  ['2027-03-05T16:30:00Z', 0, '2027-03-08'],
  ['2027-03-05T16:30:00Z', -1, '2027-03-05'],
  ['2027-03-07T04:00:00Z', 6, '2027-03-16'],
])('at %s, %i working days from today is %s', (now, count, day) => {
  jest.useFakeTimers({ now: new Date(now) });
  expect(workday(count, '10:00')).toBe(`${day}T02:00:00.000Z`);
});

import { setLocale } from '@/i18n/locale';
import { ownParams, ownTimes, timesText } from './written-times';

beforeEach(() => jest.useFakeTimers({ now: new Date('2027-01-04T12:00:00Z') }));
afterEach(() => setLocale('zh-Hans'));

// These run in New York, 13 hours behind the enterprise in winter and 12 in summer.
test.each([
  ['a time of a card', '2027-01-05 15:00', '2027-01-05 02:00', 'Jan 5, 02:00'],
  ['a span', '2027-01-05 09:00 - 10:30', '2027-01-04 20:00 - 21:30', 'Jan 4, 20:00 - 21:30'],
  [
    'a span over midnight there',
    '2027-07-05 23:00 - 2027-07-06 01:00',
    '2027-07-05 11:00 - 13:00',
    'Jul 5, 11:00 - 13:00',
  ],
  [
    'a span over midnight here',
    '2027-01-05 12:30 - 14:00',
    '2027-01-04 23:30 - 2027-01-05 01:00',
    'Jan 4, 23:30 - Jan 5, 01:00',
  ],
  ['a time in the hour that New York leaves out', '2027-03-14 02:30', '2027-03-13 13:30', 'Mar 13, 13:30'],
  ['a day without its year', '12-30 09:00', '12-29 20:00', 'Dec 29, 20:00'],
  // Another year than the one that is meant lies closer.
  ['a far day without its year', '8月20日 09:00', '8月19日 21:00', 'Aug 19, 21:00'],
  ['a day that few years have', '02-29 09:00', '02-28 20:00', 'Feb 28, 20:00'],
  ['a time of a log', '1月5日 09:00', '1月4日 20:00', 'Jan 4, 20:00'],
  ['whole days', '2027-01-05 - 2027-01-06', '2027-01-05 - 2027-01-06', '2027-01-05 - 2027-01-06'],
  ['what people say', '改到 2027-01-05 15:00', '改到 2027-01-05 15:00', '改到 2027-01-05 15:00'],
])('%s reads as on the clock of whoever reads it', async (_, written, chinese, english) => {
  expect(timesText(written)).toBe(chinese);
  await setLocale('en');
  expect(timesText(written)).toBe(english);
});

test('of a sentence and of a name only the times change', () => {
  expect(ownTimes('改到 01-05 09:30（原 01-04 15:00）')).toBe('改到 01-04 20:30（原 01-04 02:00）');
  const told = { title: '01-05 站会 01-05 09:30', until: '01-05 09:30', reason: '01-05 09:30', count: 2 };
  expect(ownParams(told, '2027-01-04T12:00:00Z')).toEqual({
    ...told,
    title: '01-05 站会 01-04 20:30',
    until: '01-04 20:30',
  });
  expect(ownParams({ title: '比分 01-05 09:30 公布' }, '')).toEqual({ title: '比分 01-05 09:30 公布' });
});

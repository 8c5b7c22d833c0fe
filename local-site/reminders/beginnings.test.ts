import { InProcessSite } from '../in-process';
import { Schedules } from '../schedule/schedules';
import { Settings } from '../settings/settings';
import { Beginnings } from './beginnings';
import { Reminders } from './reminders';

const at = (minutes: number) => new Date(Date.now() + minutes * 60_000).toISOString();

test.each([
  ['as long ahead as is usual', 45, {}, 30],
  ['as long ahead as somebody likes', 45, { scheduleDefault: 10 }, 10],
  ['a minute ahead of what was entered late', 20, {}, 1],
  ['never, for who wants no reminder', 45, { scheduleDefault: 0 }, undefined],
] as const)('tells of a beginning once: %s', (_, startsIn, prefs, minutes) => {
  jest.useFakeTimers({ now: new Date('2027-03-06T02:00:00Z') });
  const site = new InProcessSite();
  const { id } = site.enterprise.named('ye');
  site.of(Settings).reminderPrefs.set(id, prefs);
  site.of(Schedules).add(id, { title: '牙医', startAt: at(startsIn), endAt: at(startsIn + 30) });
  const beginnings = site.of(Beginnings);
  jest.advanceTimersByTime(60 * 60_000);
  beginnings.close();
  const told = site.of(Reminders).of(id);
  expect(told.map(({ params }) => params)).toEqual(minutes ? [{ title: '牙医', minutes }] : []);
});

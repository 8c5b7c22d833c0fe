import type { ScheduleDto } from '@/contracts/schedules';
import { InProcessSite } from '../in-process';
import { Meetings } from '../meetings/meetings';
import { Schedules } from './schedules';

const site = new InProcessSite();
site.of(Schedules);
site.of(Meetings);
const chen = site.enterprise.named('chen');

const startsOf = (title: string) =>
  (site.ask(chen, 'GET', '/schedules') as ScheduleDto[])
    .filter((item) => item.title === title && item.status === 'active')
    .map(({ startAt }) => startAt.slice(5, 16));

test('a change reaches the rest of a series, which moves by as much', () => {
  const times = { startAt: '2027-03-01T09:00:00+08:00', endAt: '2027-03-01T10:00:00+08:00' };
  const recurrence = { freq: 'weekly', weekdays: [1, 3], until: '2027-03-10' };
  const series = { title: '晨会', ...times, recurrence, actionId: 'a' };
  const made = site.ask(chen, 'POST', '/schedules', series) as { id: string };
  expect(made).toMatchObject({ created: 4, skipped: 0, label: '每周一、三 09:00' });

  const [, second] = (site.ask(chen, 'GET', '/schedules') as ScheduleDto[]).filter(({ title }) => title === '晨会');
  const later = { startAt: '2027-03-03T09:30:00+08:00', endAt: '2027-03-03T10:30:00+08:00' };
  const change = { ...later, scope: 'following', expectedRevision: 1, actionId: 'b' };
  site.ask(chen, 'PATCH', `/schedules/${second!.id}`, change);
  expect(startsOf('晨会')).toEqual(['03-01T01:00', '03-03T01:30', '03-08T01:30', '03-10T01:30']);
  const day = { startAt: '2027-03-04T09:30:00+08:00', endAt: '2027-03-04T10:30:00+08:00' };
  const moved = { ...day, scope: 'following', expectedRevision: 2, actionId: 'd' };
  expect(site.ask(chen, 'PATCH', `/schedules/${second!.id}`, moved)).toMatchObject({
    recurrenceLabel: '每周二、四 09:30',
  });

  const all = { scope: 'all', expectedRevision: 1, actionId: 'c' };
  expect(site.ask(chen, 'POST', `/schedules/${made.id}/cancel`, all)).toEqual({ cancelled: 4 });
  expect(startsOf('晨会')).toEqual([]);
});

test.each(['/schedules', '/meetings'])('a series at %s that would end before it begins is refused in words', (path) => {
  const times = { startAt: '2027-03-03T09:00:00+08:00', endAt: '2027-03-03T10:00:00+08:00' };
  const recurrence = { freq: 'daily', until: '2027-03-02' };
  const series = { title: '晨会', ...times, mode: 'offline', participantIds: [], recurrence, actionId: path };
  expect(() => site.ask(chen, 'POST', path, series)).toThrow('截止日期之前没有任何一次');
});

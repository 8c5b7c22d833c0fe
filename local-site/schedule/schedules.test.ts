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
  expect(made).toMatchObject({ created: 4, skipped: 0, label: '每周一、三 09:00（至 2027-03-10）' });

  const [, second] = (site.ask(chen, 'GET', '/schedules') as ScheduleDto[]).filter(({ title }) => title === '晨会');
  const later = { startAt: '2027-03-03T09:30:00+08:00', endAt: '2027-03-03T10:30:00+08:00' };
  const change = { ...later, scope: 'following', expectedRevision: 1, actionId: 'b' };
  site.ask(chen, 'PATCH', `/schedules/${second!.id}`, change);
  expect(startsOf('晨会')).toEqual(['03-01T01:00', '03-03T01:30', '03-08T01:30', '03-10T01:30']);
  const day = { startAt: '2027-03-04T09:30:00+08:00', endAt: '2027-03-04T10:30:00+08:00' };
  const moved = { ...day, scope: 'following', expectedRevision: 2, actionId: 'd' };
  expect(site.ask(chen, 'PATCH', `/schedules/${second!.id}`, moved)).toMatchObject({
    recurrenceLabel: '每周一、四 09:30（至 2027-03-11）',
  });
  expect(startsOf('晨会')).toEqual(['03-01T01:00', '03-04T01:30', '03-08T01:30', '03-11T01:30']);

  const all = { scope: 'all', expectedRevision: 1, actionId: 'c' };
  expect(site.ask(chen, 'POST', `/schedules/${made.id}/cancel`, all)).toEqual({ cancelled: 4 });
  expect(startsOf('晨会')).toEqual([]);
});

test('what was given an hour of its own keeps it while all others are moved, and gives its hour to all when it is', () => {
  const times = { startAt: '2027-04-05T09:00:00+08:00', endAt: '2027-04-05T10:00:00+08:00' };
  const recurrence = { freq: 'daily', until: '2027-04-08' };
  site.ask(chen, 'POST', '/schedules', { title: '站立', ...times, recurrence, actionId: 'e' });
  const entries = () => (site.ask(chen, 'GET', '/schedules') as ScheduleDto[]).filter(({ title }) => title === '站立');
  const move = (index: number, from: string, to: string, scope: string) => {
    const { id, startAt, revision: expectedRevision } = entries()[index]!;
    const [start, end] = [from, to].map((time) => `${startAt.slice(0, 10)}T${time}:00+08:00`);
    const change = { startAt: start, endAt: end, scope, expectedRevision, actionId: `${index} ${from}` };
    site.ask(chen, 'PATCH', `/schedules/${id}`, change);
  };
  move(2, '15:00', '17:00', 'this');
  move(0, '09:30', '10:30', 'all');
  expect(startsOf('站立')).toEqual(['04-05T01:30', '04-06T01:30', '04-07T07:00', '04-08T01:30']);
  expect(entries()[2]).toMatchObject({
    endAt: '2027-04-07T09:00:00.000Z',
    recurrenceLabel: '每天 09:30（至 2027-04-08）',
  });
  // Whoever changes their mind has it go along with the others again.
  for (const [from, to] of [
    ['12:00', '13:00'],
    ['09:30', '10:30'],
  ] as const)
    move(1, from, to, 'this');
  move(3, '18:00', '19:00', 'this');
  move(2, '16:00', '17:00', 'all');
  expect(startsOf('站立')).toEqual(['04-05T08:00', '04-06T08:00', '04-07T08:00', '04-08T10:00']);
  const { id, revision: expectedRevision } = entries()[0]!;
  site.ask(chen, 'PATCH', `/schedules/${id}`, { allDay: true, scope: 'all', expectedRevision, actionId: 'whole' });
  expect(entries().map(({ allDay }) => allDay)).toEqual([true, true, true, false]);
});

test('a series of several weekdays that is moved over midnight goes on as often and as far apart', () => {
  const times = { startAt: '2027-06-07T23:30:00+08:00', endAt: '2027-06-08T00:30:00+08:00' };
  const recurrence = { freq: 'weekly', weekdays: [1, 3], count: 3 };
  const { id } = site.ask(chen, 'POST', '/schedules', { title: '发布', ...times, recurrence, actionId: 'g' }) as {
    id: string;
  };
  const later = { startAt: '2027-06-08T00:00:00+08:00', endAt: '2027-06-08T01:00:00+08:00' };
  const change = { ...later, scope: 'all', expectedRevision: 1, actionId: 'h' };
  expect(site.ask(chen, 'PATCH', `/schedules/${id}`, change)).toMatchObject({ recurrenceLabel: '每周二、四 00:00' });
  expect(startsOf('发布')).toEqual(['06-07T16:00', '06-09T16:00', '06-14T16:00']);
});

test('a whole day takes all of its hours, whatever it was entered with', () => {
  const day = { startAt: '2027-05-05T10:00:00+08:00', endAt: '2027-05-05T11:00:00+08:00', allDay: true };
  site.ask(chen, 'POST', '/schedules', { title: '年假', ...day, actionId: 'f' });
  const titlesAt = (from: string, to: string) =>
    (site.ask(chen, 'GET', `/schedules/conflicts?startAt=${from}&endAt=${to}`) as ScheduleDto[]).map(
      ({ title }) => title,
    );
  expect(titlesAt('2027-05-05T07:00:00.000Z', '2027-05-05T08:00:00.000Z')).toEqual(['年假']);
  expect(titlesAt('2027-05-05T16:00:00.000Z', '2027-05-05T17:00:00.000Z')).toEqual([]);
});

test.each(['/schedules', '/meetings'])('a series at %s that would end before it begins is refused in words', (path) => {
  const times = { startAt: '2027-03-03T09:00:00+08:00', endAt: '2027-03-03T10:00:00+08:00' };
  const recurrence = { freq: 'daily', until: '2027-03-02' };
  const series = { title: '晨会', ...times, mode: 'offline', participantIds: [], recurrence, actionId: path };
  expect(() => site.ask(chen, 'POST', path, series)).toThrow('截止日期之前没有任何一次');
});

import type { MeetingDto } from '@/contracts/meetings';
import type { ScheduleDto } from '@/contracts/schedules';
import type { ProjectDetail } from '@/contracts/spaces';

// Read as soon as the site is, which an import would do first.
process.env.OFFICE_ZONE = 'America/New_York';
const { InProcessSite } = require('./in-process') as typeof import('./in-process');
const { Meetings } = require('./meetings/meetings') as typeof import('./meetings/meetings');
const { Spaces } = require('./spaces/spaces') as typeof import('./spaces/spaces');

const site = new InProcessSite();
site.of(Meetings);
site.of(Spaces);
const lin = site.enterprise.named('lin');
const startsOf = (title: string) =>
  (site.ask(lin, 'GET', '/schedules') as ScheduleDto[])
    .filter((item) => item.title === title)
    .map(({ startAt }) => startAt.slice(5, 16));

test('what repeats keeps its time of the day when the clocks change, also when it is moved', () => {
  const times = { startAt: '2027-03-10T14:00:00Z', endAt: '2027-03-10T15:00:00Z' };
  const recurrence = { freq: 'weekly', count: 2 };
  const series = { title: 'Stand-up', ...times, mode: 'offline', participantIds: [], recurrence, actionId: 'a' };
  const { id } = site.ask(lin, 'POST', '/meetings', series) as MeetingDto;
  expect(startsOf('Stand-up')).toEqual(['03-10T14:00', '03-17T13:00']);
  const later = { startAt: '2027-03-15T14:00:00Z', endAt: '2027-03-15T15:00:00Z' };
  site.ask(lin, 'PATCH', `/meetings/${id}`, { ...later, scope: 'all', expectedRevision: 1, actionId: 'b' });
  expect(startsOf('Stand-up')).toEqual(['03-15T14:00', '03-22T14:00']);
});

test('a space ends on the day that was chosen, as the app reads it', () => {
  const form = { name: 'Office move', plannedEndAt: '2027-06-30' };
  expect(site.ask(lin, 'POST', '/projects', form) as ProjectDetail).toMatchObject({
    plannedEndAt: '2027-06-30T15:59:59.000Z',
  });
});

/*
 * Checks how times come out when the office keeps New York time and the app reads Beijing time.
 * The tests share one in-process site, so what one of them creates is still there for the next,
 * and startsOf picks schedules out by title. The zone has to be set before the site's modules are
 * required; the imports above it are types only and load nothing.
 */
import type { BusinessCardDto, DraftDto } from '@/contracts/cards';
import type { DraftEditView } from '@/contracts/drafts';
import type { MeetingDto } from '@/contracts/meetings';
import type { ScheduleDto } from '@/contracts/schedules';
import type { ProjectDetail } from '@/contracts/spaces';

// Read as soon as the site is, which an import would do first.
process.env.OFFICE_ZONE = 'America/New_York';
const { Cards } = require('./cards/cards') as typeof import('./cards/cards');
const { Talks } = require('./chats/talks') as typeof import('./chats/talks');
const { InProcessSite } = require('./in-process') as typeof import('./in-process');
const { Meetings } = require('./meetings/meetings') as typeof import('./meetings/meetings');
const { Spaces } = require('./spaces/spaces') as typeof import('./spaces/spaces');

const site = new InProcessSite();
site.of(Meetings);
site.of(Spaces);
const lin = site.enterprise.named('lin');
/**
 * Starts are compared in UTC, cut down to month, day and minute: '2027-03-10T14:00:00Z' becomes
 * '03-10T14:00'.
 */
const startsOf = (title: string) =>
  (site.ask(lin, 'GET', '/schedules') as ScheduleDto[])
    .filter((item) => item.title === title)
    .map(({ startAt }) => startAt.slice(5, 16));

test('what repeats keeps its time of the day when the clocks change, also when it is moved', () => {
  // New York goes over to summer time on 14 March 2027, between the two meetings. 14:00Z is 09:00
  // there on the 10th, and 09:00 a week later is 13:00Z.
  const times = { startAt: '2027-03-10T14:00:00Z', endAt: '2027-03-10T15:00:00Z' };
  const recurrence = { freq: 'weekly', count: 2 };
  const series = { title: 'Stand-up', ...times, mode: 'offline', participantIds: [], recurrence, actionId: 'a' };
  const { id } = site.ask(lin, 'POST', '/meetings', series) as MeetingDto;
  expect(startsOf('Stand-up')).toEqual(['03-10T14:00', '03-17T13:00']);
  // After the change, 14:00Z is 10:00 in New York in both weeks, so the hour in UTC no longer
  // shifts.
  const later = { startAt: '2027-03-15T14:00:00Z', endAt: '2027-03-15T15:00:00Z' };
  site.ask(lin, 'PATCH', `/meetings/${id}`, { ...later, scope: 'all', expectedRevision: 1, actionId: 'b' });
  expect(startsOf('Stand-up')).toEqual(['03-15T14:00', '03-22T14:00']);
});

test('the app is told every time on the clocks of Beijing, and tells its own in the same way', () => {
  const cards = site.of(Cards);
  // Sunday evening in New York
  const values = { title: 'Yoga', startAt: '2031-01-05T19:00', endAt: '2031-01-05T20:00' };
  const plan = {
    objectType: 'schedule',
    title: 'Yoga',
    values: { ...values, recurrence: { freq: 'weekly' } },
  } as const;
  const { id: draftId } = cards.propose(site.of(Talks).withAssistant(lin), lin, plan);
  const path = `/intents/drafts/${draftId}`;
  const draft = () => site.ask(lin, 'GET', `${path}/edit`) as DraftEditView;
  // 19:00 on Sunday in New York is 00:00Z on Monday and 08:00 in Beijing, so the date and the
  // weekday move along with the hour.
  expect(draft().values).toMatchObject({ startAt: '2031-01-06T08:00', endAt: '2031-01-06T09:00' });

  // Weekdays and the last day are meant as Beijing counts them. Monday and Tuesday at 08:00 there
  // are Sunday and Monday evening in the office, which is 00:00Z on the 6th and the 7th.
  const recurrence = { freq: 'weekly', weekdays: [1, 2], until: '2031-01-07' };
  const { revision } = draft();
  site.ask(lin, 'PUT', `${path}/edit`, { revision, values: { ...draft().values, recurrence } });
  expect(draft().values).toMatchObject({ startAt: '2031-01-06T08:00', recurrence });
  const { fields } = site.ask(lin, 'GET', path) as DraftDto;
  expect(fields.map(({ value }) => value)).toEqual(['2031-01-06 08:00 - 09:00', '每周一、二 08:00（至 2031-01-07）']);
  site.ask(lin, 'POST', '/intents/confirm', { draftId, actionId: 'c' });
  expect(startsOf('Yoga')).toEqual(['01-06T00:00', '01-07T00:00']);
  const { objectId } = site.ask(lin, 'GET', path) as DraftDto;
  const card = site.ask(lin, 'GET', `/intents/cards/schedule/${objectId}`) as BusinessCardDto;
  // The confirmed schedule has to read word for word like the draft that was agreed to.
  expect(card.fields).toEqual(fields);
});

test('a space ends on the day that was chosen, as the app reads it', () => {
  // 30 June ends in Beijing at 23:59:59, which is 15:59:59Z.
  const form = { name: 'Office move', plannedEndAt: '2027-06-30' };
  expect(site.ask(lin, 'POST', '/projects', form) as ProjectDetail).toMatchObject({
    plannedEndAt: '2027-06-30T15:59:59.000Z',
  });
});

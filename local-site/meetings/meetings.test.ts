import type { PendingItemDto } from '@/contracts/cards';
import type { MinutesDto } from '@/contracts/meeting-records';
import type { MeetingDto } from '@/contracts/meetings';
import { RECEIPT_COPY } from '@/contracts/receipts';
import type { ScheduleDto } from '@/contracts/schedules';
import { Talks } from '../chats/talks';
import { sampleId } from '../company';
import type { Person } from '../enterprise';
import { InProcessSite } from '../in-process';
import { Tasks } from '../tasks/tasks';
import { Meetings } from './meetings';
import { Minutes } from './minutes';

test('a meeting is planned, answered, moved, held, recorded and turned into tasks', async () => {
  const site = new InProcessSite();
  const minutes = site.of(Minutes);
  minutes.paceMs = 0;
  const [lin, chen] = [site.enterprise.named('lin'), site.enterprise.named('chen')];
  const times = { startAt: '2030-03-01T09:00:00+08:00', endAt: '2030-03-01T10:00:00+08:00' };
  const plan = { title: '复盘', ...times, agenda: '三件事', participantIds: [chen.id], actionId: 'a' };
  const { id } = site.ask(lin, 'POST', '/meetings', plan) as MeetingDto;
  const seen = (by = lin) => site.ask(by, 'GET', `/meetings/${id}`) as MeetingDto;
  const entries = () => (site.ask(chen, 'GET', '/schedules') as ScheduleDto[]).filter(({ title }) => title === '复盘');

  expect(entries()).toEqual([]);
  const { invitationId, revision } = seen(chen).myInvitation!;
  const yes = { actionId: 'b', expectedRevision: revision, action: 'accept' };
  site.ask(chen, 'POST', `/meetings/invitations/${invitationId}/respond`, yes);
  const later = { startAt: '2030-03-01T10:00:00+08:00', endAt: '2030-03-01T11:00:00+08:00' };
  const change = { actionId: 'c', expectedRevision: 2, ...later };
  site.ask(lin, 'PATCH', `/meetings/${id}`, change);
  expect(seen()).toMatchObject({ agenda: '三件事', participants: [{ status: 'accepted' }] });
  expect(entries()).toMatchObject([{ startAt: '2030-03-01T02:00:00.000Z', status: 'active' }]);

  const act = (action: string) =>
    site.ask(lin, 'POST', `/meetings/${id}/actions`, { action, actionId: action, expectedRevision: seen().revision });
  act('start');
  expect(entries()).toMatchObject([{ startAt: '2030-03-01T02:00:00.000Z', endAt: '2030-03-01T03:00:00.000Z' }]);
  minutes.hear(id, 'chen', '我来整理问答，周五发出。');
  act('complete');
  expect(Date.parse(seen().endAt)).toBeLessThanOrEqual(Date.now());
  expect(entries()).toMatchObject([{ startAt: seen().startedAt, endAt: seen().endAt }]);
  while (seen().minutesGenStatus !== 'done') await new Promise((resolve) => void setTimeout(resolve, 1));

  const write = (path: string, body?: object) => site.ask(lin, 'POST', `/meetings/${id}/minutes${path}`, body);
  write('/publish');
  const drafts = await write('/task-drafts');
  expect(drafts).toMatchObject([{ title: '整理问答', assigneeEmployeeId: chen.id }]);
  expect(write('/tasks/confirm', { drafts })).toEqual({ created: 1 });
  expect(site.ask(chen, 'GET', `/meetings/${id}/tasks`)).toMatchObject([{ title: '整理问答', status: 'in_progress' }]);
  expect((site.ask(chen, 'GET', `/meetings/${id}/minutes`) as MinutesDto).tasksGeneratedAt).toBeTruthy();
});

test('a series is answered as one, and called off as far as its host says', () => {
  const site = new InProcessSite();
  site.of(Meetings);
  const [lin, chen] = [site.enterprise.named('lin'), site.enterprise.named('chen')];
  const times = { startAt: '2030-03-01T09:00:00+08:00', endAt: '2030-03-01T10:00:00+08:00' };
  const plan = { title: '站会', ...times, participantIds: [chen.id], recurrence: { freq: 'daily', count: 3 } };
  const { id } = site.ask(lin, 'POST', '/meetings', { ...plan, actionId: 'a' }) as MeetingDto;
  const seen = (by: Person) => site.ask(by, 'GET', `/meetings/${id}`) as MeetingDto;
  const waiting = () =>
    (site.ask(chen, 'GET', '/intents/pending') as PendingItemDto[]).map(({ params }) => params.title);
  const entries = () =>
    (site.ask(chen, 'GET', '/schedules') as ScheduleDto[])
      .filter(({ title }) => title === '站会')
      .map(({ status, recurrenceLabel }) => `${recurrenceLabel} ${status}`);

  expect(waiting()).toEqual(['站会']);
  const { invitationId, revision } = seen(chen).myInvitation!;
  const yes = { actionId: 'b', expectedRevision: revision, action: 'accept' };
  site.ask(chen, 'POST', `/meetings/invitations/${invitationId}/respond`, yes);
  expect(waiting()).toEqual([]);
  expect(entries()).toEqual(Array(3).fill('每天 09:00 active'));

  const off = { action: 'cancel', expectedRevision: seen(lin).revision };
  site.ask(lin, 'POST', `/meetings/${id}/actions`, { ...off, actionId: 'c' });
  expect(entries()).toEqual(['null cancelled', '每天 09:00 active', '每天 09:00 active']);
});

test('a meeting that was moved as its guest wished waits for the guest, and for its host no longer', () => {
  const site = new InProcessSite();
  site.of(Meetings);
  const [lin, chen] = [site.enterprise.named('lin'), site.enterprise.named('chen')];
  const times = { startAt: '2030-03-01T09:00:00+08:00', endAt: '2030-03-01T10:00:00+08:00' };
  const plan = { title: '对稿', ...times, participantIds: [chen.id], actionId: 'a' };
  const { id } = site.ask(lin, 'POST', '/meetings', plan) as MeetingDto;
  const waiting = (who: Person) =>
    (site.ask(who, 'GET', '/intents/pending') as PendingItemDto[])
      .filter(({ params }) => params.title === '对稿')
      .map(({ templateKey }) => templateKey);
  const { invitationId, revision } = (site.ask(chen, 'GET', `/meetings/${id}`) as MeetingDto).myInvitation!;
  const wish = { actionId: 'b', expectedRevision: revision, action: 'feedback', feedback: '十点可以吗？' };
  site.ask(chen, 'POST', `/meetings/invitations/${invitationId}/respond`, wish);
  const change = (more: object) => {
    const { revision: expectedRevision } = site.ask(lin, 'GET', `/meetings/${id}`) as MeetingDto;
    site.ask(lin, 'PATCH', `/meetings/${id}`, { ...more, expectedRevision, actionId: `${expectedRevision}` });
  };
  change({ agenda: '三张图' });
  expect([waiting(lin), waiting(chen)]).toEqual([['meeting_feedback_pending'], []]);
  change({ startAt: '2030-03-01T10:00:00+08:00', endAt: '2030-03-01T11:00:00+08:00' });
  expect([waiting(lin), waiting(chen)]).toEqual([[], ['meeting_invitation_pending']]);
});

test('guests hear that they were taken off a meeting, and which of a series are called off', () => {
  const site = new InProcessSite();
  const meetings = site.of(Meetings);
  const [lin, chen] = [site.enterprise.named('lin'), site.enterprise.named('chen')];
  const told = () => {
    const { messages } = site.of(Talks).withAssistant(chen);
    return RECEIPT_COPY[messages.at(-1)!.content.templateKey!]!(messages.at(-1)!.content.params!);
  };
  const times = { startAt: '2030-03-01T09:00:00+08:00', endAt: '2030-03-01T10:00:00+08:00' };
  const plan = { title: '站会', ...times, participantIds: [chen.id], recurrence: { freq: 'daily', count: 4 } };
  site.ask(lin, 'POST', '/meetings', { ...plan, actionId: 'a' });
  const series = meetings.of(lin).filter(({ title }) => title === '站会');
  const off = { action: 'cancel', scope: 'following', expectedRevision: series[2]!.revision, actionId: 'b' };
  site.ask(lin, 'POST', `/meetings/${series[2]!.id}/actions`, off);
  expect(told()).toBe('会议「站会 03-03 09:00 – …」已取消');

  const takeOff = (index: number) => {
    const { id, revision: expectedRevision } = series[index]!;
    site.ask(lin, 'PATCH', `/meetings/${id}`, { participantIds: [], expectedRevision, actionId: `off ${index}` });
  };
  takeOff(1);
  expect(told()).toBe('你已被移出会议「站会 03-02 09:00」');
  takeOff(0);
  expect(told()).toBe('你已被移出会议「站会」');
});

test('what was agreed on in English becomes minutes and tasks, too', () => {
  const site = new InProcessSite();
  site.of(Minutes);
  const [amelia, ben] = [site.enterprise.named('amelia'), site.enterprise.named('ben')];
  const { content } = site.ask(
    amelia,
    'GET',
    `/meetings/${sampleId('meeting', 'Hong Kong weekly')}/minutes`,
  ) as MinutesDto;
  expect(content.summary).toBe(
    'Three things today: the hall, the guests and the poster. The hall is free all afternoon.',
  );
  const titles = site
    .of(Tasks)
    .of(ben)
    .map(({ title }) => title);
  expect(titles).toContain('Send the invitations to the press');
});

import type { MinutesDto } from '@/contracts/meeting-records';
import type { MeetingDto } from '@/contracts/meetings';
import type { ScheduleDto } from '@/contracts/schedules';
import { InProcessSite } from '../in-process';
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
  minutes.hear(id, 'chen', '我来整理问答，周五发出。');
  act('complete');
  while (seen().minutesGenStatus !== 'done') await new Promise((resolve) => void setTimeout(resolve, 1));

  const write = (path: string, body?: object) => site.ask(lin, 'POST', `/meetings/${id}/minutes${path}`, body);
  write('/publish');
  const drafts = await write('/task-drafts');
  expect(drafts).toMatchObject([{ title: '整理问答', assigneeEmployeeId: chen.id }]);
  expect(write('/tasks/confirm', { drafts })).toEqual({ created: 1 });
  expect(site.ask(chen, 'GET', `/meetings/${id}/tasks`)).toMatchObject([{ title: '整理问答', status: 'in_progress' }]);
  expect((site.ask(chen, 'GET', `/meetings/${id}/minutes`) as MinutesDto).tasksGeneratedAt).toBeTruthy();
});

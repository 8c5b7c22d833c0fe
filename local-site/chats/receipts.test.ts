import type { MeetingDto } from '@/contracts/meetings';
import type { ServerEvent } from '@/contracts/realtime';
import { RECEIPT_COPY } from '@/contracts/receipts';
import type { TaskDetailDto, TaskRequestDto } from '@/contracts/tasks';
import type { Person } from '../enterprise';
import { InProcessSite } from '../in-process';
import { Meetings } from '../meetings/meetings';
import { TaskRequests } from '../tasks/task-requests';
import { Talks } from './talks';

const banners: string[] = [];
const site = new InProcessSite((event: ServerEvent) => {
  if (event.type === 'notification.push') banners.push(event.notification.body);
});
site.of(TaskRequests);
site.of(Meetings);
const [lin, chen] = [site.enterprise.named('lin'), site.enterprise.named('chen')];
let writes = 0;
const write = (me: Person, path: string, body: object): unknown =>
  site.ask(me, 'POST', path, { actionId: `${++writes}`, ...body });

/** What the assistant has told somebody last, and the banner with it. */
function toldTo(person: Person): string {
  const { kind, content } = site.of(Talks).withAssistant(person).messages.at(-1)!;
  const sentence = kind === 'receipt' ? RECEIPT_COPY[content.templateKey!]!(content.params!) : '';
  expect(banners.at(-1)).toBe(sentence);
  return sentence;
}

test('whoever asks a colleague for something hears what becomes of it', () => {
  const plan = { plannedStartAt: '2030-03-01T01:00:00Z', plannedEndAt: '2030-03-05T10:00:00Z' };
  const asked = { title: '画原型', ...plan, assigneeId: chen.id, requiresAcceptance: true };
  const { id } = write(lin, '/tasks/requests', asked) as TaskRequestDto;
  expect(site.of(Talks).between(lin, chen).messages.at(-1)).toMatchObject({ kind: 'card', content: { objectId: id } });
  expect(banners.at(-1)).toBe('林晓雯 向你发起了任务请求「画原型 · 03-05 18:00」');

  const act = (me: Person, path: string, action: string, expectedRevision: number) =>
    write(me, `/tasks/${path}/actions`, { action, expectedRevision }) as TaskRequestDto & TaskDetailDto;
  const { taskId } = act(chen, `requests/${id}`, 'accept', 1);
  expect(toldTo(lin)).toBe('陈志远 接受了任务「画原型」');
  act(chen, taskId!, 'submit_completion', 1);
  expect(toldTo(lin)).toBe('任务「画原型」已提交完成，等待你验收');
  act(lin, taskId!, 'accept_pass', 2);
  expect(toldTo(chen)).toBe('任务「画原型」已验收通过');
});

test('host and guests hear of each other, the guests also of another time', () => {
  const times = { startAt: '2030-03-01T02:00:00Z', endAt: '2030-03-01T03:00:00Z' };
  const { id } = write(lin, '/meetings', { title: '复盘', ...times, participantIds: [chen.id] }) as MeetingDto;
  expect(banners.at(-1)).toBe('林晓雯 邀请你参加会议「复盘 · 03-01 10:00」');
  const { invitationId } = (site.ask(chen, 'GET', `/meetings/${id}`) as MeetingDto).myInvitation!;
  const feedback = { action: 'feedback', feedback: '能晚一小时吗？', expectedRevision: 1 };
  write(chen, `/meetings/invitations/${invitationId}/respond`, feedback);
  expect(toldTo(lin)).toBe('陈志远 反馈了：能晚一小时吗？');
  const later = { startAt: '2030-03-01T03:00:00Z', endAt: '2030-03-01T04:00:00Z' };
  site.ask(lin, 'PATCH', `/meetings/${id}`, { ...later, expectedRevision: 2, actionId: 'later' });
  expect(toldTo(chen)).toBe('会议「复盘」改到 03-01 11:00（原 03-01 10:00），请确认最新安排');
});

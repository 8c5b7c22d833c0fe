import type { TaskDetailDto, TaskRequestDto } from '@/contracts/tasks';
import { InProcessSite } from '../in-process';
import { TaskRequests } from './task-requests';

test('a request becomes a task, which its initiator accepts in the end, and keeps', () => {
  const site = new InProcessSite();
  site.of(TaskRequests);
  const [lin, chen] = [site.enterprise.named('lin'), site.enterprise.named('chen')];
  let writes = 0;
  const write = (expectedRevision: number, action: string) => ({ actionId: `${++writes}`, expectedRevision, action });

  const plan = { plannedStartAt: '2027-03-01T09:00:00Z', plannedEndAt: '2027-03-05T09:00:00Z' };
  const asked = { title: '画原型', ...plan, assigneeId: chen.id, requiresAcceptance: true, actionId: 'ask' };
  const request = site.ask(lin, 'POST', '/tasks/requests', asked) as TaskRequestDto;
  const act = `/tasks/requests/${request.id}/actions`;
  expect(() => site.ask(lin, 'POST', act, write(1, 'accept'))).toThrow('你没有权限进行此操作');
  const { taskId } = site.ask(chen, 'POST', act, write(1, 'accept')) as TaskRequestDto;

  const task = () => site.ask(lin, 'GET', `/tasks/${taskId}`) as TaskDetailDto;
  expect(task()).toMatchObject({ relation: 'created_by_me', allowedActions: ['edit_core_fields', 'cancel'] });
  site.ask(chen, 'POST', `/tasks/${taskId}/actions`, write(1, 'submit_completion'));
  expect(task()).toMatchObject({ status: 'pending_acceptance', allowedActions: ['accept_pass', 'accept_return'] });
  site.ask(lin, 'POST', `/tasks/${taskId}/actions`, write(2, 'accept_pass'));
  expect(task()).toMatchObject({ status: 'completed', allowedActions: [] });

  site.ask(chen, 'DELETE', `/tasks/${taskId}`);
  expect(() => site.ask(chen, 'GET', `/tasks/${taskId}`)).toThrow('任务不存在');
  expect(task()).toMatchObject({ status: 'completed' });
});

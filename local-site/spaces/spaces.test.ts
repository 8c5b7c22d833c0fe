import type { PendingItemDto } from '@/contracts/cards';
import type { ProjectDetail } from '@/contracts/spaces';
import { Talks } from '../chats/talks';
import { sampleId } from '../company';
import type { Person } from '../enterprise';
import { InProcessSite } from '../in-process';
import { Tasks } from '../tasks/tasks';
import { Spaces } from './spaces';

test.each([
  ['is archived', (id: string) => [`/projects/${id}/status`, { status: 'archived' }] as const],
  ['is left', (id: string, me: string) => [`/projects/${id}/members/${me}`] as const],
])('a question no longer waits once its space %s', async (_, endOf) => {
  jest.useFakeTimers();
  const site = new InProcessSite();
  site.of(Spaces);
  const [lin, chen] = [site.enterprise.named('lin'), site.enterprise.named('chen')];
  const waiting = () =>
    (site.ask(lin, 'GET', '/intents/pending') as PendingItemDto[]).filter(
      ({ objectType }) => objectType === 'project_question',
    );
  const before = waiting().length;
  const { id } = site.ask(lin, 'POST', '/projects', { name: '年度审计', memberIds: [chen.id] }) as ProjectDetail;
  await jest.runAllTimersAsync();
  expect(waiting()).toHaveLength(before + 1);
  site.ask(lin, 'POST', `/projects/${id}`, { name: '年度审计', ownerEmployeeId: chen.id });
  const [address, body] = endOf(id, lin.id);
  site.ask(lin, body ? 'POST' : 'DELETE', address, body);
  expect(waiting()).toHaveLength(before);
});

test('a task and a space bear their new names wherever they are named', () => {
  const site = new InProcessSite();
  site.of(Spaces);
  const [lin, song] = [site.enterprise.named('lin'), site.enterprise.named('song')];
  const write = (by: Person, address: string, body: object) => site.ask(by, 'POST', address, body);
  const task = (title: string) =>
    site
      .of(Tasks)
      .of(lin)
      .find((one) => one.title === title)!;

  const patch = { title: '准备年度评审' };
  const { id, revision: expectedRevision } = task('准备季度产品评审');
  write(lin, `/tasks/${id}/actions`, { action: 'edit_core_fields', patch, expectedRevision, actionId: 'a' });
  expect(site.of(Talks).called('竞品报告').linkedTask?.title).toBe('准备年度评审');

  write(song, `/projects/${sampleId('project', '官网改版')}`, { name: '新官网' });
  expect(task('整理竞品的功能清单').projectName).toBe('新官网');
});

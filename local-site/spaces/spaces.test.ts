import type { PendingItemDto } from '@/contracts/cards';
import type { ProjectDetail } from '@/contracts/spaces';
import { InProcessSite } from '../in-process';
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

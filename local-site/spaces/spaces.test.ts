import type { PendingItemDto } from '@/contracts/cards';
import type { ProjectDetail, ProjectPlanDraftDto, ProjectStageDto } from '@/contracts/spaces';
import { Talks } from '../chats/talks';
import { sampleId } from '../company';
import type { Person } from '../enterprise';
import { Library } from '../files/library';
import { InProcessSite } from '../in-process';
import { Tasks } from '../tasks/tasks';
import { Spaces } from './spaces';

test.each([
  ['is archived', '/status', () => ({ status: 'archived' })],
  ['has its manager switched off', '/manager', () => ({ enabled: false })],
  ['has another owner', '', (chen: Person) => ({ name: '年度审计', ownerEmployeeId: chen.id })],
])('a question to its owner no longer waits once a space %s', async (_, address, change) => {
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
  site.ask(lin, 'POST', `/projects/${id}${address}`, change(chen));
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

/** A space of Lin's, with Chen and Wei, whose plan has just been adopted. */
async function underWay() {
  jest.useFakeTimers();
  const site = new InProcessSite();
  site.of(Spaces);
  const [lin, chen, wei] = ['lin', 'chen', 'wei'].map((key) => site.enterprise.named(key)) as [Person, Person, Person];
  const members = { memberIds: [chen.id, wei.id] };
  const { id, conversationId } = site.ask(lin, 'POST', '/projects', { name: '客户日', ...members }) as ProjectDetail;
  const read = (by: Person, address = '') => site.ask(by, 'GET', `/projects/${id}${address}`);
  const write = (by: Person, address = '', body: object = {}) =>
    site.ask(by, 'POST', `/projects/${id}${address}`, body);
  const say = async (by: Person, text: string) => {
    site.ask(by, 'POST', `/conversations/${conversationId}/messages`, { text });
    await jest.runAllTimersAsync();
  };
  const task = (title: string) =>
    site
      .of(Tasks)
      .inSpace(id)
      .find((one) => one.title === title)!;
  const act = async (by: Person, title: string, action: string, more: object = {}) => {
    const { id: taskId, revision: expectedRevision } = task(title);
    const given = { action, expectedRevision, actionId: `${action} ${expectedRevision}`, ...more };
    site.ask(by, 'POST', `/tasks/${taskId}/actions`, given);
    await jest.runAllTimersAsync();
  };
  const stages = () => (read(lin, '/stages') as ProjectStageDto[]).map(({ status }) => status);
  await jest.runAllTimersAsync();
  await say(lin, '月底之前');
  write(lin, `/plans/${(read(lin, '/plans') as ProjectPlanDraftDto[])[0]!.id}/adopt`);
  await jest.runAllTimersAsync();
  return { site, lin, chen, wei, read, write, say, task, act, stages };
}

test('a space comes to its end with another owner once its first one is ill', async () => {
  const { site, lin, chen, wei, write, say, task, act, stages } = await underWay();
  write(lin, `/members/${chen.id}/role`, { role: 'admin' });
  write(chen, '', { name: '客户日', ownerEmployeeId: chen.id });
  const waiting = () => (site.ask(chen, 'GET', '/intents/pending') as PendingItemDto[]).map(({ params }) => params);
  expect(waiting()).toContainEqual(expect.objectContaining({ title: '收集已有的资料' }));
  await act(chen, '收集已有的资料', 'accept_pass');
  await act(chen, '确认目标与范围', 'cancel', { reason: '晓雯病了' });
  expect(waiting()).toContainEqual(
    expect.objectContaining({ question: '「明确范围」的任务都完成了，可以进入「分头准备」了吗？' }),
  );
  await say(chen, '可以');
  expect(stages()).toEqual(['done', 'active', 'pending']);

  await act(chen, '起草方案初稿', 'accept_return', { reason: '缺预算' });
  const made = task('起草方案初稿').deliverables.map(
    ({ fileRecordId }) => `${site.of(Library).get(fileRecordId).data}`,
  );
  expect(made).toEqual([expect.not.stringContaining('缺预算'), expect.stringContaining('缺预算')]);
  await act(chen, '起草方案初稿', 'accept_pass');
  await act(wei, '安排时间表和分工', 'submit_completion');
  expect(stages()).toEqual(['done', 'done', 'active']);
  for (const title of ['交付前检查', '写复盘纪要']) await act(chen, title, 'submit_completion');
  await say(chen, '可以');
  expect(stages()).toEqual(['done', 'done', 'done']);
  write(chen, '/status', { status: 'archived' });
  expect(waiting().filter(({ projectName }) => projectName === '客户日')).toEqual([]);
});

test.each([1, 2])(
  'whoever owns a space accepts what an owner before them gave out by hand: change %i',
  async (count) => {
    const { lin, chen, wei, write, task, act } = await underWay();
    const own = { title: '订花', assigneeId: wei.id, requiresAcceptance: true, plannedEndAt: '2030-03-01T09:00:00Z' };
    write(lin, '/tasks', { ...own, actionId: 'own' });
    await act(wei, '订花', 'submit_completion');
    const owners = [chen, wei].slice(0, count);
    for (const { id: ownerEmployeeId } of owners) write(lin, '', { name: '客户日', ownerEmployeeId });
    await act(owners.at(-1)!, '订花', 'accept_pass');
    expect(task('订花')).toMatchObject({ status: 'completed', initiatorId: lin.id });
  },
);

test.each([
  ['paused', '/manager', { status: 'paused' }, { status: 'active' }],
  ['archived', '/status', { status: 'archived' }, { status: 'active' }],
])('a space that is %s gives nothing out until it goes on, and nothing to those who have left', async (...given) => {
  const [, address, rest, goOn] = given;
  const { site, lin, chen, wei, write, say, task, act, stages } = await underWay();
  await act(lin, '收集已有的资料', 'accept_pass');
  await act(lin, '确认目标与范围', 'submit_completion');
  await say(lin, '可以');
  await act(chen, '起草方案初稿', 'accept_pass');
  site.ask(lin, 'DELETE', `/projects/${task('起草方案初稿').projectId}/members/${chen.id}`);
  write(lin, address, rest);
  await act(wei, '安排时间表和分工', 'submit_completion');
  expect(stages()).toEqual(['done', 'active', 'pending']);
  write(lin, address, goOn);
  expect(stages()).toEqual(['done', 'done', 'active']);
  expect(task('写复盘纪要').assigneeId).toBe(lin.id);
});

test('a space goes on without its manager', async () => {
  const { lin, chen, wei, write, say, act, stages } = await underWay();
  await act(lin, '收集已有的资料', 'accept_pass');
  await act(lin, '确认目标与范围', 'submit_completion');
  await say(lin, '可以');
  write(lin, '/manager', { enabled: false });
  await act(chen, '起草方案初稿', 'accept_pass');
  await act(wei, '安排时间表和分工', 'submit_completion');
  expect(stages()).toEqual(['done', 'done', 'active']);
});

test('whoever has deleted what is finished still sees it in its space, and can go on', async () => {
  const { site, lin, read, act, task, write, stages } = await underWay();
  await act(lin, '收集已有的资料', 'accept_pass');
  await act(lin, '确认目标与范围', 'submit_completion');
  const { id } = task('确认目标与范围');
  site.ask(lin, 'DELETE', `/tasks/${id}`);
  expect(site.ask(lin, 'GET', '/tasks')).not.toContainEqual(expect.objectContaining({ id }));
  const [first] = read(lin, '/stages') as ProjectStageDto[];
  expect(first!.tasks).toContainEqual(expect.objectContaining({ id, status: 'completed' }));
  expect(site.ask(lin, 'GET', `/tasks/${id}`)).toMatchObject({ status: 'completed' });
  write(lin, `/stages/${first!.id}/advance`);
  expect(stages()).toEqual(['done', 'active', 'pending']);
});

import type { Page } from '@playwright/test';
import { sampleId } from '../local-site/company';
import { Tasks } from '../local-site/tasks/tasks';
import { button, expect, test } from './fixtures';

const field = (page: Page) => page.getByRole('textbox');
const shown = (page: Page, text: string) => page.getByText(text, { exact: true }).filter({ visible: true });

test('what somebody wrote outlives its screen, the line and the app, and arrives once', async ({
  openAs,
  site,
  personNamed,
}) => {
  const talk = site.talks.between(personNamed('lin'), personNamed('chen'));
  const path = `/conversations/${talk.id}/messages`;
  const page = await openAs('lin', '/chats');
  const row = page.getByText('陈志远', { exact: true }).first();
  const say = async (text: string) => {
    await field(page).fill(text);
    await page.getByRole('button', { name: '发送' }).click();
  };

  await row.click();
  site.controls.answerNext({ path, method: 'POST', delayMs: 4000 });
  await say('慢慢来');
  await page.goBack();
  await row.click();
  await expect(shown(page, '慢慢来')).toBeInViewport();

  // The line goes just after the site has taken the message.
  await expect.poll(() => talk.messages.at(-1)?.content.text).toBe('慢慢来');
  site.controls.refuseSockets(true);
  await page.route(
    (url) => url.pathname.endsWith(path),
    async (route) => {
      await route.fetch();
      await page.context().setOffline(true);
      await route.abort();
    },
    { times: 1 },
  );
  await say('断在路上');
  await expect(field(page)).toHaveValue('断在路上');
  await field(page).fill('断在路上\n再说一句');
  await page.context().setOffline(false);
  site.controls.refuseSockets(false);
  await expect(field(page)).toHaveValue('再说一句');
  await expect(shown(page, '断在路上')).toBeInViewport();

  site.controls.answerNext({ path, method: 'POST', delayMs: 60_000, cut: 'before' });
  await page.getByRole('button', { name: '发送' }).click();
  await expect(field(page)).toHaveValue('');
  await page.reload();
  await expect(field(page)).toHaveValue('再说一句');
  expect(talk.messages.slice(-2).map(({ content }) => content.text)).toEqual(['慢慢来', '断在路上']);
});

test('words for a group that one was taken out of can still be taken elsewhere', async ({
  openAs,
  site,
  personNamed,
}) => {
  const { id } = personNamed('lin');
  const talk = site.talks.called('新品发布会');
  const page = await openAs('lin', `/project/${sampleId('project', '官网改版')}`);
  await field(page).fill('首页先上线');
  await page.goto(`/chat/${talk.id}`);
  await field(page).fill('印刷厂改到周五');
  talk.seats.delete(id);
  site.controls.send({ type: 'conversation.updated', conversationId: talk.id, patch: {} }, [id]);
  await expect(shown(page, '你已不在该群聊中')).toBeVisible();
  await expect(shown(page, '印刷厂改到周五')).toBeVisible();
  await expect(page.getByRole('button', { name: '历史记录' })).toBeHidden();
  await page.getByRole('button', { name: '复制' }).click();
  await expect(shown(page, '已复制')).toBeVisible();

  // The list leads there no more, unlike to where else somebody was writing.
  await page.goto('/chats');
  await expect(shown(page, '印刷厂改到周五')).toBeVisible();
  await page.getByRole('button', { name: '关闭' }).click();
  await expect(shown(page, '未发送的内容')).toBeHidden();
});

test('words for a colleague who has just left, or a group that is dissolved, can still be taken elsewhere', async ({
  openAs,
  site,
  personNamed,
}) => {
  const [lin, chen] = [personNamed('lin'), personNamed('chen')];
  const direct = await openAs('lin', `/chat/${site.talks.between(lin, chen).id}`);
  await field(direct).fill('交接文档在哪里？');
  chen.status = 'departed';
  await direct.getByRole('button', { name: '发送' }).click();
  await expect(shown(direct, '对方已离职，无法接收消息')).toBeVisible();
  await expect(shown(direct, '交接文档在哪里？')).toBeVisible();
  await expect(direct.getByRole('button', { name: '复制' })).toBeVisible();

  const talk = site.talks.called('新品发布会');
  const group = await openAs('lin', `/chat/${talk.id}`);
  await field(group).fill('印刷厂改到周五');
  talk.dissolvedAt = new Date().toISOString();
  site.talks.touch(talk);
  await expect(group.getByRole('button', { name: '复制' })).toBeVisible();
  await expect(field(group)).toHaveCount(0);
});

test('a form that is half filled in goes only when one means it, and by itself once it is sent', async ({ openAs }) => {
  const page = await openAs('lin');
  const button = (name: string) => page.getByRole('button', { name, exact: true }).last();
  const forms = {
    '/tasks/new': '任务标题',
    '/schedules/new': '标题',
    '/meetings/new': '会议主题',
    '/project/new': '空间名称',
  };
  for (const [path, label] of Object.entries(forms)) {
    await page.goto(path);
    await page.getByLabel(label).fill('写了一半');
    await button('取消').click();
    await button('返回').click();
    await expect(page.getByLabel(label)).toHaveValue('写了一半');
    await button('创建').click();
    await expect(page.getByLabel(label)).toBeHidden();
  }

  await page.goto('/chat/new-group');
  const colleague = page.getByRole('checkbox', { name: /陈志远/ });
  await colleague.click();
  await button('取消').click();
  await button('返回').click();
  await expect(colleague).toBeChecked();
  await button('创建群聊').click();
  await expect(colleague).toBeHidden();
});

test('a form that is left on a dead line tells what became of it, and comes back with its words', async ({
  openAs,
}) => {
  const page = await openAs('lin', `/tasks/${sampleId('task', '更新产品路线图')}`);
  const button = (name: string) => page.getByRole('button', { name, exact: true }).last();
  const note = page.getByLabel('进度说明');
  let breakLine = () => {};
  const broken = new Promise<void>((resolve) => {
    breakLine = resolve;
  });
  await page.route('**/actions', (route) => broken.then(() => route.abort()));

  await button('更新进度').click();
  await note.fill('还差两张图');
  await button('确认').click();
  await button('取消').click();
  await expect(note).toBeHidden();
  breakLine();
  await expect(shown(page, '更新进度：网络连接失败，请检查网络后重试')).toBeVisible();
  await page.getByRole('dialog', { name: '放弃已填写的内容？' }).getByRole('button', { name: '返回' }).click();
  await expect(note).toHaveValue('还差两张图');
  await page.unroute('**/actions');
  await button('确认').click();
  await expect(shown(page, '已更新')).toBeVisible();
  await expect(note).toBeHidden();
});

test('a new task whose screen was left on a dead line is there again, and is made once', async ({
  openAs,
  site,
  personNamed,
}) => {
  const page = await openAs('lin', '/schedule?view=tasks');
  const title = page.getByLabel('任务标题');
  let breakLine = () => {};
  const broken = new Promise<void>((resolve) => {
    breakLine = resolve;
  });
  await page.route('**/tasks', async (route) => {
    if (route.request().method() !== 'POST') return route.fallback();
    await route.fetch();
    await broken;
    await route.abort();
  });

  await button(page, '新建任务').click();
  await title.fill('订盒');
  // Android ends the app while one looks something up in another one.
  await page.goto('/schedule?view=tasks');
  await button(page, '新建任务').click();
  await expect(title).toHaveValue('订盒');
  await title.fill('订盒饭');
  await button(page, '创建').click();
  await button(page, '取消').click();
  await expect(title).toBeHidden();
  breakLine();
  await expect(shown(page, '提交失败，重新打开即可继续填写').first()).toBeVisible();

  await page.unroute('**/tasks');
  await button(page, '新建任务').click();
  await expect(title).toHaveValue('订盒饭');
  await title.fill('订十份盒饭');
  await button(page, '创建').click();
  await expect(shown(page, '任务已创建')).toBeVisible();
  const made = site
    .of(Tasks)
    .of(personNamed('lin'))
    .filter((task) => task.title.includes('盒饭'));
  expect(made.map((task) => task.title)).toEqual(['订十份盒饭']);
});

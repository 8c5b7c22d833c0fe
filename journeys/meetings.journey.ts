import type { Page } from '@playwright/test';
import { sampleId } from '../local-site/company';
import { Meetings } from '../local-site/meetings/meetings';
import { Minutes } from '../local-site/meetings/minutes';
import { button, expect, loseAnswer, test, text } from './fixtures';

const answer = (page: Page, name: string) => page.getByRole('dialog').getByRole('button', { name }).click();

test('a meeting is planned, answered, moved, held, written up and turned into tasks, as its guest sees at once', async ({
  openAs,
  personNamed,
  site,
}) => {
  const lin = await openAs('lin', '/schedule');
  await button(lin, '新建').click();
  await button(lin, '新建会议').click();
  await lin.getByLabel('会议主题').fill('发布会问答演练');
  await button(lin, /选择参会人/).click();
  await lin.getByRole('checkbox', { name: /陈志远/ }).click();
  await button(lin, '完成').click();
  await button(lin, '创建').click();
  await expect(text(lin, '待确认')).toBeVisible();

  const chen = await openAs('chen', `/chat/${site.talks.between(personNamed('lin'), personNamed('chen')).id}`);
  await button(chen, '查看会议').click();
  await button(chen, '确认参加').click();
  await expect(text(lin, '已确认')).toBeVisible();

  const edit = async () => {
    await button(lin, '更多会议操作').click();
    await button(lin, '修改会议信息').click();
  };
  await edit();
  await lin.getByLabel('会议主题').fill('不要了');
  await button(lin, '取消').click();
  await answer(lin, '确认放弃');
  await edit();
  await expect(lin.getByLabel('会议主题')).toHaveValue('发布会问答演练');
  await button(lin, '时长').click();
  await button(lin, '30 分钟').click();
  await lin.getByLabel('会议说明').fill('各自带上最难的三个问题');
  await button(lin, '保存并同步日程').click();
  await expect(text(chen, '各自带上最难的三个问题')).toBeVisible();
  await expect(text(chen, /:00 - \d\d:30$/)).toBeVisible();

  await button(lin, '开始会议').click();
  await expect(text(chen, '进行中')).toBeVisible();
  const minutes = site.of(Minutes);
  minutes.paceMs = 300;
  const { id } = site.of(Meetings).of(personNamed('lin')).at(-1)!;
  minutes.hear(id, 'lin', '决定由研发回答性能的问题。');
  minutes.hear(id, 'chen', '我来整理性能数据，周三发出。');
  await expect(text(chen, '我来整理性能数据，周三发出。')).toBeVisible();
  await button(lin, '结束会议').click();
  await answer(lin, '确认结束');
  await expect(text(chen, 'AI 正在生成会议纪要…')).toBeVisible();

  await button(lin, '会议纪要').click();
  await button(lin, '发布纪要').click();
  await answer(lin, '发布纪要');
  await button(chen, '会议纪要').click();
  await expect(text(chen, '已发布')).toBeVisible();
  await expect(text(chen, '林晓雯：决定由研发回答性能的问题。')).toBeVisible();

  await button(lin, '生成会后任务').click();
  await expect(button(lin, /整理性能数据.*陈志远/)).toBeVisible();
  await button(lin, '主持人确认生成任务').click();
  await button(lin, /整理性能数据.*进行中/).click();
  await expect(text(lin, '任务详情')).toBeVisible();
});

test('whoever comes late to a long meeting reads what is said now, unless they look back', async ({ openAs, site }) => {
  const id = sampleId('meeting', '发布会彩排');
  let said = 0;
  const say = () => {
    said += 1;
    site.of(Minutes).hear(id, said % 2 ? 'chen' : 'wei', `${'好'.repeat((37 * (said - 1)) % 120)}${said}。`);
  };
  while (said < 450) say();
  const [lin, song] = [await openAs('lin', `/meetings/${id}/live`), await openAs('song', `/meetings/${id}/live`)];
  const last = (page: Page) => page.getByText(new RegExp(`^好*${said}。$`));
  for (const page of [lin, song]) await expect(last(page)).toBeInViewport();
  // What came before has not rolled past.
  await expect(text(lin, '1。')).toHaveCount(0);
  say();
  for (const page of [lin, song]) await expect(last(page)).toBeInViewport();
  await song.mouse.move(195, 500);
  await song.mouse.wheel(0, -2000);
  await expect(last(song)).not.toBeInViewport();
  say();
  await expect(last(lin)).toBeInViewport();
  await expect(last(song)).not.toBeInViewport();
});

test('what is written outlives a lost line, and a lost answer makes no second meeting', async ({
  openAs,
  personNamed,
  site,
}) => {
  const page = await openAs('lin', '/meetings/new');
  await page.getByLabel('会议主题').fill('演示复核');
  // The site makes the meeting, and its answer is lost.
  await loseAnswer(page, /\/meetings$/);
  await button(page, '创建').click();
  await expect(text(page, '网络连接失败，请检查网络后重试')).toBeVisible();
  await page.context().setOffline(false);
  await button(page, '创建').click();
  await expect(text(page, '会议详情')).toBeVisible();
  const meetings = site.of(Meetings).of(personNamed('lin'));
  expect(meetings.filter(({ title }) => title === '演示复核')).toHaveLength(1);

  await button(page, '会议纪要').click();
  await button(page, '编辑纪要').first().click();
  await page.getByLabel('会议概要').fill('演示可以开始了');
  await button(page, '取消').click();
  await answer(page, '返回');
  await page.context().setOffline(true);
  await button(page, '保存').click();
  await expect(text(page, '网络连接失败，请检查网络后重试')).toBeVisible();
  await page.context().setOffline(false);
  await button(page, '保存').click();
  await expect(button(page, '发布纪要')).toBeEnabled();
  await expect(text(page, '演示可以开始了')).toBeVisible();
});

test('a draft that opens by itself is in sight, however many there are', async ({ openAs }) => {
  const page = await openAs('lin', `/meetings/${sampleId('meeting', '客户访谈复盘')}/minutes`);
  await button(page, '发布纪要').click();
  await answer(page, '发布纪要');
  await button(page, '生成会后任务').click();
  await expect(button(page, /评估接口的改动/)).toBeVisible();
  for (let added = 1; added <= 8; added++) await button(page, '手动新增任务').click();
  const title = page.getByRole('textbox', { name: '任务标题' });
  await expect(title).toBeInViewport();
  await title.fill('约下一轮访谈');
  await button(page, '主持人确认生成任务').click();
  await answer(page, '确定');
  await expect(title).toHaveValue('');
  await expect(title).toBeInViewport();
});

test('drafts that were all deleted come back from the minutes, also while the meeting is read late', async ({
  openAs,
}) => {
  const id = sampleId('meeting', '客户访谈复盘');
  const page = await openAs('lin', `/meetings/${id}/minutes`);
  await button(page, '发布纪要').click();
  await page.route(
    (url) => url.pathname.endsWith(`/meetings/${id}`),
    async (route) => {
      await page.waitForTimeout(2000);
      await route.fallback();
    },
  );
  await answer(page, '发布纪要');
  await button(page, '生成会后任务').click();
  const draft = button(page, /评估接口的改动/);
  await expect(draft).toBeVisible();
  await page.unrouteAll();
  const drafts = page.getByRole('button', { expanded: false }).locator('visible=true');
  while (await drafts.count()) {
    await drafts.first().click();
    await button(page, '删除').click();
    await answer(page, '确认删除');
  }
  await button(page, '从纪要提取').click();
  await expect(draft).toBeVisible();
});

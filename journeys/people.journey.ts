import { sampleId } from '../local-site/company';
import { Reminders } from '../local-site/reminders/reminders';
import { expect, test } from './fixtures';

test('a group from creation to dissolution', async ({ openAs, site }) => {
  const page = await openAs('lin', '/chats');
  await page.getByRole('button', { name: '新建对话' }).click();
  await page.getByRole('button', { name: '群组对话' }).click();

  const create = page.getByRole('button', { name: '创建群聊' });
  await expect(create).toBeDisabled();
  await page.getByLabel('群聊主题').fill('秋游');
  await page.getByRole('checkbox', { name: /^陈志远/ }).click();
  // Whoever a search hides stays chosen.
  await page.getByLabel('搜索成员').fill('市场');
  await page.getByRole('checkbox', { name: /^韦嘉敏/ }).click();
  await create.click();
  await expect(page).toHaveURL(/\/chat\/[0-9a-f-]{36}$/);
  const conversation = page.url();

  const chen = await openAs('chen', `${new URL(conversation).pathname}/settings`);
  await expect(chen.getByRole('button', { name: '退出群聊' })).toBeVisible();
  await expect(chen.getByRole('button', { name: '解散群聊' })).toBeHidden();

  await page.goto(`${conversation}/settings`);
  await expect(page.getByLabel('陈志远, 在线', { exact: true })).toBeVisible();
  await page.getByRole('button', { name: '添加成员' }).click();
  await page.getByRole('checkbox', { name: /^何俊杰/ }).click();
  await page.getByLabel('搜索成员姓名或职位').fill('宋');
  await page.getByRole('checkbox', { name: /^宋雨桐/ }).click();
  await page.getByRole('button', { name: '确定（2）' }).click();
  await expect(page.getByText('已添加 2 名成员')).toBeVisible();
  await expect(chen.getByLabel('宋雨桐, 离线')).toBeVisible();

  await page.getByRole('button', { name: '移出 韦嘉敏' }).click();
  await page.getByRole('button', { name: '确认移出' }).click();
  await expect(page.getByLabel('韦嘉敏, 离线')).toBeHidden();

  await page.getByLabel('群聊名称').fill('周末秋游');
  await page.getByLabel('群聊名称').press('Enter');
  await expect(chen.getByText('周末秋游').first()).toBeVisible();

  await page.getByRole('button', { name: '解散群聊' }).click();
  await page.getByRole('button', { name: '解散群聊' }).last().click();
  await expect(page).toHaveURL(conversation);
  await expect(chen.getByText('已解散', { exact: true })).toBeVisible();
  await expect(chen.getByRole('button', { name: '退出群聊' })).toBeHidden();
  expect(site.talks.called('周末秋游').dissolvedAt).toBeTruthy();
});

test('whoever leaves a group goes back to a list without it', async ({ openAs }) => {
  const page = await openAs('song', '/chats');
  await page.getByRole('button', { name: /^官网改版/ }).click();
  await page.goto(`${page.url()}/settings`);
  await page.getByRole('button', { name: '退出群聊' }).click();
  await expect(page.getByText('你是群主，退出后群主将自动转让给最新加入的成员。')).toBeVisible();
  await page.getByRole('button', { name: '退出群聊' }).last().click();
  await expect(page.getByText('已退出，群主转让给 方明哲')).toBeVisible();
  await expect(page).toHaveURL(/\/chats$/);
  await expect(page.getByRole('button', { name: /^官网改版/ })).toBeHidden();
});

test('reminders come by themselves and lead to their object', async ({ openAs, site, personNamed }) => {
  const page = await openAs('lin', '/chats');
  await expect(page.getByRole('button', { name: '提醒, 5 条未读' })).toBeVisible();
  const taskId = sampleId('task', '更新产品路线图');
  site.of(Reminders).add(personNamed('lin').id, {
    kind: 'tasks_overdue',
    templateKey: 'tasks_overdue_next_day',
    params: { count: 1 },
    objectType: 'task',
    objectId: taskId,
  });
  await page.getByRole('button', { name: '提醒, 6 条未读' }).click();
  await expect(page.getByRole('link', { name: '提醒偏好' })).toBeInViewport({ ratio: 1 });
  // The banner says the same, without the time.
  const added = page.getByRole('button', { name: /^任务, .*已于计划结束日次日进入逾期/ });
  await added.click();
  await expect(page).toHaveURL(new RegExp(`/tasks/${taskId}$`));

  await page.goBack();
  await page.getByRole('button', { name: '提醒, 5 条未读' }).click();
  await expect(added).toBeHidden();
  await page.getByRole('button', { name: /周报待提交/ }).click();
  await expect(page.getByText('汇报请在网页端查看')).toBeVisible();
  await page.getByRole('button', { name: '全部标为已读' }).click();
  await expect(page.getByText('没有未读提醒')).toBeVisible();
});

test('two quick presses open one direct chat', async ({ openAs, site }) => {
  const page = await openAs('lin', '/chats');
  await page.getByRole('button', { name: '新建对话' }).click();
  await page.getByRole('button', { name: '同事对话', exact: true }).click();
  await page.getByLabel('搜索成员').fill('周子轩');
  site.controls.answerNext({ path: '/conversations/direct', delayMs: 300 });
  const row = page.getByRole('button', { name: /^周子轩/ });
  await row.evaluate((button: HTMLElement) => {
    button.click();
    button.click();
  });
  await expect(page).toHaveURL(/\/chat\/[0-9a-f-]{36}$/);
  expect(site.controls.requests.filter(({ path }) => path === '/conversations/direct')).toHaveLength(1);
  await page.goBack();
  await expect(page).toHaveURL(/\/chats$/);
  await expect(page.getByRole('button', { name: /^周子轩/ })).toBeVisible();
});

test('whoever gives up a new chat while it opens stays where they went', async ({ openAs, site }) => {
  const page = await openAs('lin', '/chats');
  await page.getByRole('button', { name: '新建对话' }).click();
  await page.getByRole('button', { name: '同事对话', exact: true }).click();
  site.controls.answerNext({ path: '/conversations/direct', delayMs: 500 });
  const answered = page.waitForResponse(/conversations\/direct/);
  await page.getByRole('button', { name: /^周子轩/ }).click();
  await page.goBack();
  await answered;
  await expect(page.getByRole('button', { name: /^周子轩/ })).toBeVisible();
  await expect(page).toHaveURL(/\/chats$/);
});

test('a search shows from its first hit, however far one has scrolled', async ({ openAs }) => {
  const page = await openAs('lin', '/chat/new-direct');
  const row = (name: RegExp) => page.getByRole('button', { name });
  await row(/^周子轩/).hover();
  await page.mouse.wheel(0, 3000);
  await expect(row(/^陈志远/)).not.toBeInViewport();
  await page.getByLabel('搜索成员').fill('部');
  await expect(row(/^陈志远/)).toBeInViewport({ ratio: 1 });
});

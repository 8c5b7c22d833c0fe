import { button, expect, test, text } from './fixtures';

test('what somebody writes moves the others’ row up and marks it', async ({ openAs }) => {
  const lin = await openAs('lin', '/chats');
  const rows = lin.getByRole('button', { name: /^(新品发布会|官网改版|周五羽毛球群),/ });
  await expect(rows.last()).toHaveAccessibleName(/^周五羽毛球群/);
  const badge = lin.getByRole('tab', { name: /对话/ });
  await expect(badge).toContainText('5');

  const chen = await openAs('chen', '/chats');
  await chen.getByRole('button', { name: /^周五羽毛球群/ }).click();
  // The site's list comes late, and Chen chooses the next chat already.
  await chen.route(/\/conversations$/, () => {});
  await chen.getByRole('textbox').fill('我晚到十分钟');
  await chen.getByRole('button', { name: '发送' }).click();
  await chen.goBack();
  await expect(button(chen, /^[^,]*(群|发布会),/).first()).toHaveAccessibleName('周五羽毛球群, 刚刚, 我晚到十分钟');

  await expect(rows.first()).toHaveAccessibleName('周五羽毛球群, 有未读消息, 刚刚, 我晚到十分钟');
  await expect(badge).toContainText('6');
});

test('pressing the tab again leads to what is unread, and what is folded is so after a restart', async ({ openAs }) => {
  const page = await openAs('lin', '/chats');
  const groups = page.getByRole('button', { name: /^群聊 · / });
  const unread = button(page, /^新品发布会, 有未读消息/);
  await groups.click();
  await expect(unread).toBeHidden();
  await page.getByRole('tab', { name: /对话/ }).click();
  await expect(unread).toBeInViewport({ ratio: 1 });
  await page.reload();
  await expect(groups).toHaveAccessibleName(/有未读消息/);
  await expect(unread).toBeHidden();
});

test('the rows are there again after one was opened right after a scroll', async ({ openAs, site, personNamed }) => {
  const { id } = personNamed('lin');
  for (let number = 1; number <= 80; number++) site.talks.open({ type: 'group', title: `第 ${number} 组` }, [id]);
  const page = await openAs('lin', '/chats');
  await expect(button(page, /^第 2 组/)).toBeAttached();
  const isRowInSight = () =>
    page.evaluate(() => /^第 [3-8]\d 组/.test(document.elementFromPoint(190, 400)?.closest('button')?.ariaLabel ?? ''));
  await page.mouse.move(190, 400);
  await expect
    .poll(async () => {
      await page.mouse.wheel(0, 700);
      return isRowInSight();
    })
    .toBe(true);
  await page.mouse.wheel(0, 30);
  await page.mouse.click(190, 400);
  await expect(page.getByRole('textbox')).toBeVisible();
  await page.waitForTimeout(500);
  await page.goBack();
  await expect(button(page, '新建对话')).toBeVisible();
  await page.waitForTimeout(500);
  expect(await isRowInSight()).toBe(true);
});

test('a few letters lead to the right chat, by its name or by what was said', async ({ openAs, site, personNamed }) => {
  const page = await openAs('lin', '/chats');
  const talk = site.talks.between(personNamed('lin'), personNamed('chen'));
  await page.getByRole('button', { name: '搜索对话、成员、聊天记录' }).click();
  const field = page.getByRole('textbox', { name: '搜索对话、成员、聊天记录' });

  await field.fill('志远');
  await page.getByRole('button', { name: /^陈志远, 同事对话/ }).click();
  await expect(page).toHaveURL(new RegExp(`/chat/${talk.id}`));
  await expect(page.getByText('今晚先发你一版')).toBeVisible();

  await page.goBack();
  await field.fill('鉴权');
  await page.getByRole('button', { name: /^陈志远, …?.*鉴权/ }).click();
  await expect(page).toHaveURL(new RegExp(`/chat/${talk.id}`));

  // Also to what was said from here a while ago.
  await page.getByRole('textbox').fill('合同上午寄出');
  await button(page, '发送').click();
  await expect(text(page, '合同上午寄出')).toBeVisible();
  for (let number = 1; number <= 30; number++)
    site.talks.append(talk, {
      senderType: 'user',
      senderId: personNamed('chen').id,
      content: { text: `第 ${number} 页` },
    });
  await expect(text(page, '第 30 页')).toBeVisible();
  await page.goBack();
  await field.fill('合同');
  await page.getByRole('button', { name: /^陈志远, 合同/ }).click();
  await expect(text(page, '合同上午寄出')).toBeInViewport();
});

test('a group that one leaves is found no more', async ({ openAs }) => {
  const page = await openAs('lin', '/chats');
  await button(page, '搜索对话、成员、聊天记录').click();
  await page.getByRole('textbox', { name: '搜索对话、成员、聊天记录' }).fill('羽毛球');
  const found = button(page, /^周五羽毛球群/);
  await found.click();
  await button(page, '群设置').click();
  await button(page, '退出群聊').click();
  await button(page, '退出群聊').last().click();
  await expect(page).toHaveURL(/\/chats$/);
  await expect(text(page, '没有找到相关对话或聊天记录')).toBeVisible();
  await expect(found).toHaveCount(0);
});

test('a row put away by its menu comes back with the next message', async ({ openAs, site, personNamed }) => {
  const page = await openAs('lin', '/chats');
  const row = page.getByRole('button', { name: /^宋雨桐/ });
  await row.click({ delay: 700 });
  await page.getByRole('button', { name: '归档', exact: true }).click();
  await expect(page.getByText('已归档，有新消息时会回到列表')).toBeVisible();
  await expect(row).toBeHidden();

  const song = personNamed('song');
  const talk = site.talks.between(personNamed('lin'), song);
  site.talks.append(talk, { senderType: 'user', senderId: song.id, content: { text: '稿子改好了' } });
  await expect(row).toHaveAccessibleName(/稿子改好了/);
});

test('a row moved aside opens no chat, and shows what can be done with it', async ({ openAs }) => {
  const page = await openAs('lin', '/chats');
  const row = page.getByRole('button', { name: /^宋雨桐/ });
  const { x, y, width, height } = (await row.boundingBox())!;
  await page.mouse.move(x + width - 20, y + height / 2);
  await page.mouse.down();
  await page.mouse.move(x + width - 200, y + height / 2, { steps: 5 });
  await page.mouse.up();
  await page.getByRole('button', { name: '置顶', exact: true }).click();
  await expect(page.getByRole('button', { name: /^宋雨桐, .*已置顶/ })).toBeEnabled();
  await expect(page).toHaveURL(/\/chats$/);
});

test('work conversations are deleted together, but for the one in progress', async ({ openAs }) => {
  const page = await openAs('lin', '/chats');
  await page.getByRole('button', { name: '更早的工作对话' }).click();
  await expect(page.getByRole('button', { name: /^工作对话 · 5/ })).toBeVisible();
  await page.getByRole('button', { name: '管理' }).click();
  await page.getByRole('checkbox', { name: '全选' }).click();
  await page.getByRole('button', { name: '删除 4 个' }).click();
  await page.getByRole('button', { name: '确认删除' }).click();
  await expect(page.getByText('已删除 4 个工作对话')).toBeVisible();
  await expect(page.getByRole('button', { name: /^工作对话 · 1/ })).toBeVisible();
});

test('whoever is sent away from a group while its settings are open comes back to the list', async ({
  openAs,
  personNamed,
  site,
}) => {
  const group = site.talks.called('新品发布会');
  const page = await openAs('lin', `/chat/${group.id}/settings`);
  await expect(button(page, '退出群聊')).toBeVisible();
  site.talks.leave(group, personNamed('lin').id);
  await expect(text(page, '你已不在该群聊中')).toBeVisible();
  await expect(page).toHaveURL(/\/chats$/);
});

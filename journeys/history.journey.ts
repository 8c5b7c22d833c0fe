import { sampleLongTalk } from '../local-site/chats/long-samples';
import { dayOf } from '../local-site/moments';
import { expect, test } from './fixtures';

const SEARCH = { name: '搜索消息、卡片、附件、图片' };

test('what was said long ago is found, shown where it stands, and left again with one tap', async ({
  openAs,
  personNamed,
  site,
}) => {
  const talk = sampleLongTalk(site.talks, [personNamed('lin'), personNamed('chen')], 400);
  const page = await openAs('lin', `/chat/${talk.id}`);
  await page.getByRole('button', { name: '历史记录' }).click();
  await page.getByRole('textbox', SEARCH).fill('57：');
  await page.getByRole('button', { name: /, 57：/ }).click();

  await expect(page.getByRole('textbox', SEARCH)).toBeHidden();
  const shown = (text: RegExp) => page.getByText(text).filter({ visible: true });
  await expect(shown(/^57：/)).toBeInViewport();
  await page.getByRole('button', { name: '回到最新' }).click();
  await expect(shown(/^400：/)).toBeInViewport();
});

test('the search leads to what was said more than once, and longer ago than the history reaches', async ({
  openAs,
  personNamed,
  site,
}) => {
  const talk = sampleLongTalk(site.talks, [personNamed('lin'), personNamed('chen')], 2200);
  for (const at of [20, 40]) talk.messages[at]!.content.text = `蓝鲸合同第 ${at} 条`;
  const page = await openAs('lin', '/chats');
  await page.getByRole('button', { name: '搜索对话、成员、聊天记录' }).click();
  await page.getByRole('textbox', { name: '搜索对话、成员、聊天记录' }).fill('蓝鲸');
  await page.getByRole('button', { name: /2 条相关记录/ }).click();
  await expect(page.getByRole('textbox', SEARCH)).toHaveValue('蓝鲸');
  await page.getByRole('button', { name: '查看更早的相关消息' }).click();
  const found = page.getByText('蓝鲸合同第 40 条').filter({ visible: true });
  await expect(found).toBeInViewport();

  // The chat is at that place also for whoever goes back from the history.
  await page.goto('/chats');
  await page.getByRole('button', { name: '搜索对话、成员、聊天记录' }).click();
  await page.getByRole('textbox', { name: '搜索对话、成员、聊天记录' }).fill('蓝鲸');
  await page.getByRole('button', { name: /2 条相关记录/ }).click();
  await expect(page.getByRole('textbox', SEARCH)).toBeVisible();
  await page.goBack();
  await expect(found).toBeInViewport();
});

test('one day of a conversation shows from its first message on', async ({ openAs, personNamed, site }) => {
  const talk = sampleLongTalk(site.talks, [personNamed('lin'), personNamed('chen')], 400);
  const day = dayOf(talk.messages[100]!.createdAt);
  const first = talk.messages.find(({ createdAt }) => dayOf(createdAt) === day)!;

  const page = await openAs('lin', `/chat/${talk.id}/history`);
  await page.getByRole('button', { name: '按日期查看' }).click();
  await page.getByLabel('按日期查看').and(page.locator('input')).fill(day);
  await page.getByRole('button', { name: '确认', exact: true }).click();
  const rows = page.getByRole('button', { name: /, \d+：/ });
  await expect(rows.first()).toHaveAccessibleName(new RegExp(`, ${first.content.text}`));

  await page.getByRole('button', { name: '清除日期' }).click();
  await expect(rows.first()).toHaveAccessibleName(/, 400：/);
});

test('my message tells at once when a colleague has read it, which nobody does under another screen', async ({
  openAs,
  site,
}) => {
  const talk = site.talks.called('新品发布会');
  const theirs = await openAs('chen', `/chat/${talk.id}`);
  await theirs.getByRole('button', { name: '历史记录' }).click();
  await expect(theirs.getByRole('textbox', SEARCH)).toBeVisible();

  const mine = await openAs('lin', `/chat/${talk.id}`);
  await mine.getByRole('textbox').fill('彩排改到明天上午十点');
  await mine.getByRole('button', { name: '发送' }).click();
  await mine.getByRole('button', { name: '5 人未读' }).click();
  const unread = mine.getByRole('group', { name: /人未读$/ });
  await expect(unread).toContainText('陈志远');
  await expect(theirs.getByText('彩排改到明天上午十点').first()).toBeAttached();
  await expect(unread).toContainText('陈志远');

  await theirs.goBack();
  await expect(mine.getByRole('group', { name: '1 人已读' })).toContainText('陈志远');
  await expect(unread).not.toContainText('陈志远');
});

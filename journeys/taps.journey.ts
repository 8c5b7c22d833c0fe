import { Assistant } from '../local-site/assistant/assistant';
import { button, expect, microphone, tapTwice, test, text } from './fixtures';

test.use({ launchOptions: microphone() });

test('of two taps at one place the second one deletes, sends, opens and chooses nothing', async ({ openAs, site }) => {
  const page = await openAs('lin', '/settings/memory');
  await expect(button(page, '删除')).toHaveCount(4);
  await tapTwice(page, '删除');
  await expect(button(page, '删除')).toHaveCount(3);

  await page.goto(`/chat/${site.talks.called('新品发布会').id}`);
  await button(page, '预览 主视觉终稿.jpg').click();
  await button(page, '更多操作').click();
  await tapTwice(page, '转发');
  await expect(button(page, /^转发给 宋雨桐/)).toBeVisible();
  expect(site.controls.requests.map(({ path }) => path).filter((path) => path.endsWith('/forward'))).toEqual([]);

  await page.goto('/chats');
  await button(page, '新建对话').click();
  await tapTwice(page, '同事对话');
  await expect(page).toHaveURL(/\/new-direct$/);

  // The next month fills the same cells.
  await page.clock.setFixedTime(new Date('2027-01-15T10:00:00+08:00'));
  await page.goto('/schedule');
  await page.getByRole('tab', { name: '月' }).click();
  await tapTwice(page, '12月31日 周四');
  await expect(text(page, '12月31日 周四')).toBeVisible();
});

test('whoever always taps twice gets an answer, can stop it at once, and dictates', async ({
  openAs,
  site,
  personNamed,
}) => {
  site.of(Assistant).paceMs = 200;
  const page = await openAs('lin', `/chat/${site.talks.withAssistant(personNamed('lin')).id}`);
  const field = page.getByRole('textbox');
  await field.fill('项目进展如何？');
  await tapTwice(page, '发送');
  await expect(text(page, '整体进度正常')).toBeVisible();
  await button(page, '停止生成').click();
  await expect(text(page, '已停止生成')).toBeVisible();

  await field.fill('另外');
  await tapTwice(page, '语音输入');
  await expect(button(page, '结束录音')).toBeVisible();
});

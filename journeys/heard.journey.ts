import { Assistant } from '../local-site/assistant/assistant';
import { button, expect, test, text } from './fixtures';

test('with the screen off somebody follows a chat, takes a task for what it is, and fills in a form', async ({
  openAs,
  site,
  personNamed,
}) => {
  const [lin, chen] = [personNamed('lin'), personNamed('chen')];
  const talk = site.talks.between(lin, chen);
  const page = await openAs('lin', `/chat/${talk.id}`);
  const said = page.getByRole('log').locator('div');
  const field = (name: string) => page.getByRole('textbox', { name, exact: true });

  // What comes in a burst is summed up.
  await expect(text(page, /^接口文档放到知识库了/)).toBeVisible();
  for (const words of ['在吗', '评审改到三点', '带上样机']) {
    site.talks.append(talk, { senderType: 'user', senderId: chen.id, content: { text: words } });
  }
  await expect(said).toHaveText(['陈志远：在吗', '2 条新消息']);

  // An answer is said once, when it is whole.
  site.of(Assistant).paceMs = 20;
  await page.goto(`/chat/${site.talks.withAssistant(lin).id}`);
  await field('输入消息...').fill('项目进展如何？');
  await button(page, '发送').click();
  await expect(said).toHaveText([/^我的助理：.*整体进度正常.*要我把第三步直接约成会议吗？$/]);
  // Each side of the chat has a name.
  await expect(text(page, '我').last()).toBeInViewport();

  await page.goto('/schedule?view=tasks');
  await button(page, /^进行中, 已逾期, 中, 更新产品路线图, 我负责的 · 秦川, 计划结束 .*, 60%$/).click();
  await expect(page.getByRole('heading', { name: '更新产品路线图' })).toBeVisible();
  await page.goBack();

  await button(page, '新建任务').click();
  await expect(button(page, '创建')).toBeDisabled();
  await field('任务标题').fill('订会议室');
  await page.getByRole('tab', { name: '高', exact: true }).click();
  await field('任务内容').fill('二十人，带投影');
  await button(page, '创建').click();
  await expect(page.locator('[aria-live=assertive]')).toHaveText('任务已创建');
});

test('a sheet has the focus at its title, and what opened it gets it back', async ({ openAs, site }) => {
  const page = await openAs('lin', `/chat/${site.talks.called('新品发布会').id}/settings`);
  const opener = button(page, '添加成员');
  await opener.press('Enter');
  await expect(page.getByRole('heading', { name: '添加成员' })).toBeFocused();
  await page.keyboard.press('Escape');
  await expect(opener).toBeFocused();
});

test('a search and the names after an at-sign say how many there are, and a chat no more than its row shows', async ({
  openAs,
  site,
  personNamed,
}) => {
  const [lin, chen] = [personNamed('lin'), personNamed('chen')];
  const page = await openAs('lin', '/chats');
  const said = page.getByRole('log').locator('div').last();
  site.talks.append(site.talks.between(lin, chen), {
    senderType: 'user',
    senderId: chen.id,
    content: { text: '评审改到三点，'.repeat(400) },
  });
  await expect(button(page, /^陈志远, 有未读消息, .*评审改到三点.{0,20}…$/)).toBeVisible();

  await button(page, '搜索对话、成员、聊天记录').press('Enter');
  await page.keyboard.type('羽毛球');
  await expect(said).toHaveText(/^\d 个结果$/);
  await page.keyboard.type('比赛夏令营');
  await expect(said).toHaveText('无匹配结果');

  await page.goto(`/chat/${site.talks.called('新品发布会').id}`);
  await page.getByRole('textbox', { name: /输入群聊消息$/ }).press('@');
  await expect(said).toHaveText(/^\d 个结果$/);
});

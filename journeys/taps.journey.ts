import type { Page } from '@playwright/test';
import { Assistant } from '../local-site/assistant/assistant';
import type { Person } from '../local-site/enterprise';
import { button, expect, microphone, tapTwice, test, text } from './fixtures';

test.use({ launchOptions: microphone() });

test('of two taps at one place the second one deletes, sends, opens and chooses nothing', async ({ openAs, site }) => {
  const page = await openAs('lin', '/settings/memory');
  await expect(button(page, '删除')).toHaveCount(4);
  await tapTwice(page, '删除');
  await expect(button(page, '删除')).toHaveCount(4);
  await tapTwice(page, '确认删除');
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

/** Taps somewhere in the moment in which a button comes to lie there by itself. */
const tapAsItComes = (page: Page, name: string, place?: { x: number; y: number }) =>
  page.evaluate(
    async ([begins, given]) => {
      for (;;) {
        for (const button of document.querySelectorAll(`[role=button][aria-label^="${begins}"]`)) {
          const { x, y, width, height } = button.getBoundingClientRect();
          const at = given ?? { x: x + width / 2, y: y + height / 2 };
          if (x <= at.x && at.x < x + width && y <= at.y && at.y < y + height) {
            const event = new MouseEvent('click', { bubbles: true, clientX: at.x, clientY: at.y });
            return void document.elementFromPoint(at.x, at.y)?.dispatchEvent(event);
          }
        }
        await new Promise(requestAnimationFrame);
      }
    },
    [name, place] as const,
  );

test('what comes or moves by itself takes no tap that was meant for something else', async ({
  openAs,
  site,
  personNamed,
}) => {
  const [lin, chen, song] = (['lin', 'chen', 'song'] as const).map(personNamed) as [Person, Person, Person];
  const write = (from: Person, text: string) =>
    site.talks.append(site.talks.between(lin, from), { senderType: 'user', senderId: from.id, content: { text } });
  const page = await openAs('lin', '/chats');
  await expect.poll(() => site.realtime.isOnline(lin.id)).toBe(true);
  const row = (await button(page, /^陈志远, /).boundingBox())!;
  const sorted = tapAsItComes(page, '宋雨桐', { x: row.x + 150, y: row.y + 30 });
  write(song, '周报发我一下');
  await sorted;
  await button(page, /^宋雨桐, /).click();
  await expect(page).toHaveURL(new RegExp(site.talks.between(lin, song).id));

  const back = (await button(page, '返回').boundingBox())!;
  const covered = tapAsItComes(page, '陈志远, 在吗', { x: back.x + 22, y: back.y + 22 });
  site.talks.notify(site.talks.between(lin, chen), write(chen, '在吗'));
  await covered;
  await expect(page).toHaveURL(/\/chats$/);

  const caller = await openAs('chen', `/chat/${site.talks.between(lin, chen).id}`);
  const rung = tapAsItComes(page, '拒绝');
  await button(caller, '语音通话').click();
  await rung;
  await button(page, '拒绝').click();
  await expect(button(page, '拒绝')).toHaveCount(0);
});

import type { Page } from '@playwright/test';
import { Assistant } from '../local-site/assistant/assistant';
import type { RunningSite } from '../local-site/server';
import { expect, test } from './fixtures';

/** Where Lin talks with the assistant, which answers at once. */
function assistantChat(site: RunningSite): string {
  site.of(Assistant).paceMs = 1;
  const lin = site.enterprise.named('lin');
  return `/chat/${site.talks.of(lin.id).find(({ type }) => type === 'assistant')!.id}`;
}

async function say(page: Page, text: string) {
  await page.getByRole('textbox').fill(text);
  await page.getByRole('button', { name: '发送' }).click();
}

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

test('the assistant drafts a task, which is confirmed, worked on and finished on its card', async ({
  openAs,
  site,
}) => {
  const page = await openAs('lin', assistantChat(site));
  await say(page, '建一个任务「整理发布会问答」');
  await expect(page.getByText('确认后才会真正创建。')).toBeVisible();
  await button(page, '确认').click();
  await expect(page.getByText('已创建')).toBeVisible();

  await button(page, '更新进度').click();
  await page.getByLabel('完成进度').fill('60');
  await button(page, '确认').click();
  await expect(page.getByText('60%')).toBeVisible();
  await button(page, '提交完成').click();
  await expect(page.getByText('已完成', { exact: true })).toBeVisible();
});

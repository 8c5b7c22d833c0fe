import type { Page } from '@playwright/test';
import { Assistant } from '../local-site/assistant/assistant';
import { sampleId } from '../local-site/company';
import { expect, test } from './fixtures';

const LAUNCH_PLAN = sampleId('document', '新品发布计划');

async function askAssistant(page: Page, question: string) {
  await page.getByRole('button', { name: /^我的助理/ }).click();
  const field = page.getByRole('textbox', { name: '输入消息' });
  await field.fill(question);
  await page.getByRole('button', { name: '发送' }).click();
  // An empty field grows lower when it is left, which would move the answer away under a press.
  await field.blur();
}

test('an answer leads to the passage that it cites', async ({ openAs, site }) => {
  site.of(Assistant).paceMs = 2;
  const page = await openAs('lin', '/chats');
  await askAssistant(page, '出差报销有什么规定？');

  await page.getByRole('link', { name: /^《差旅与报销制度.*第九条/ }).click();
  const quote = page.getByText('一类城市每晚不超过 600 元，二类城市每晚不超过 450 元', { exact: true });
  await expect(quote).toBeInViewport();
  await expect(page.getByText('原文一致')).toBeVisible();
  await page.getByRole('button', { name: '关闭' }).last().click();
  await expect(quote).toBeHidden();

  await page.getByRole('button', { name: '企业知识（2）' }).click();
  await page.getByRole('button', { name: '第三季度经营分析 [3]' }).click();
  await expect(page.getByText('引文：九月 6.8%')).toBeVisible();
});

test('a source that is closed to the reader says so', async ({ openAs, site }) => {
  site.of(Assistant).paceMs = 2;
  const page = await openAs('lin', '/chats');
  await askAssistant(page, '发布会准备得怎么样？');
  const citation = page.getByRole('link', { name: /^《新品发布计划》/ });
  await expect(citation).toBeVisible();
  site.controls.answerNext({ path: `/knowledge/items/${LAUNCH_PLAN}/node`, status: 403 });
  await citation.click();
  await expect(page.getByText('当前无权打开该来源。')).toBeVisible();
  await expect(page.getByText('引用来源')).toBeHidden();
});

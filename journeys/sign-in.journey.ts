import type { Page } from '@playwright/test';
import { button, expect, rememberedBy, signIn, test } from './fixtures';

/** One of the app's own tabs, which are links; a screen may have others of the same name. */
const tab = (page: Page, name: string) => page.locator('a[role="tab"]', { hasText: name });

test('a new person comes to the tabs and stays signed in, also while the site is down', async ({ page, site }) => {
  await page.goto('/');
  await button(page, '不同意').click();
  await button(page, '重新阅读').click();
  await button(page, '同意并继续').click();
  await page.getByRole('radio', { name: '香港' }).click();
  await button(page, '继续').click();
  await signIn(page, ' lin@example.com ');
  await expect(page.getByRole('heading', { name: 'AI 服务说明' })).toBeVisible();
  await button(page, '同意并继续').click();
  for (const name of ['日程', '协同', '我的', '对话']) {
    await tab(page, name).click();
    await expect(tab(page, name)).toHaveAttribute('aria-selected', 'true');
  }

  await page.reload();
  await expect(tab(page, '对话')).toBeVisible();

  site.controls.answerNext({ path: '*', cut: 'before', times: 1000 });
  await page.evaluate(() => localStorage.removeItem('vl.query-cache:hk'));
  await page.reload();
  await expect(tab(page, '对话')).toBeVisible();
});

test('a second person on the same device is asked about the AI services', async ({ page, site, personNamed }) => {
  const { 'secure:vl.session.hk': _, ...remembered } = rememberedBy(site, personNamed('lin'));
  await page.addInitScript((values) => {
    if (!localStorage.getItem('vl.server')) for (const key in values) localStorage.setItem(key, values[key] ?? '');
  }, remembered);
  // Whatever the address, there is no way around the sign-in.
  await page.goto('/chat/any');
  await signIn(page, 'chen@example.com');
  await button(page, '不同意').click();
  await button(page, '退出登录').click();
  await expect(button(page, '立即登录')).toBeVisible();
  expect(site.controls.requests.map(({ path }) => path)).toContain('/auth/logout');

  await signIn(page, 'chen@example.com');
  await button(page, '同意并继续').click();
  await expect(tab(page, '对话')).toBeVisible();
});

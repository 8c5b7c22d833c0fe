import type { Page } from '@playwright/test';
import { expect, rememberedBy, signIn, test } from './fixtures';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const tab = (page: Page, name: string) => page.getByRole('tab', { name });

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
  await page.goto('/');
  await signIn(page, 'chen@example.com');
  await button(page, '不同意').click();
  await button(page, '退出登录').click();
  await expect(button(page, '立即登录')).toBeVisible();
  expect(site.controls.requests.map(({ path }) => path)).toContain('/auth/logout');

  await signIn(page, 'chen@example.com');
  await button(page, '同意并继续').click();
  await expect(tab(page, '对话')).toBeVisible();
});

type Fact = 'privacy' | 'site' | 'signed in' | 'AI services' | 'suspended';

const GATES: { facts: Fact[]; gate: string }[] = [
  { facts: [], gate: '/privacy' },
  { facts: ['site', 'signed in', 'AI services'], gate: '/privacy' },
  { facts: ['privacy'], gate: '/server' },
  { facts: ['privacy', 'site'], gate: '/login' },
  { facts: ['privacy', 'site', 'suspended'], gate: '/suspended' },
  { facts: ['privacy', 'site', 'signed in', 'AI services', 'suspended'], gate: '/suspended' },
  { facts: ['privacy', 'site', 'signed in'], gate: '/ai-notice' },
  { facts: ['privacy', 'site', 'signed in', 'AI services'], gate: '/chats' },
];

const ROADS = ['/', '/login'];
/** Only whoever has passed every gate stays here. */
const INSIDE = '/chat/any';

for (const { facts, gate } of GATES) {
  test(`with ${facts.join(', ') || 'nothing'}, every road leads to ${gate}`, async ({ page, site, personNamed }) => {
    const all = rememberedBy(site, personNamed('lin'));
    const consents = JSON.parse(all['vl.consents'] ?? '');
    if (!facts.includes('privacy')) delete consents.privacy;
    if (!facts.includes('AI services')) delete consents.ai_services;
    all['vl.consents'] = JSON.stringify(consents);
    if (!facts.includes('site')) delete all['vl.server'];
    if (!facts.includes('signed in')) delete all['secure:vl.session.hk'];
    if (facts.includes('suspended')) site.controls.suspend();
    await page.addInitScript((values) => {
      localStorage.clear();
      for (const key in values) localStorage.setItem(key, values[key] ?? '');
    }, all);

    for (const road of gate === '/chats' ? ROADS : [...ROADS, INSIDE]) {
      await page.goto(road);
      await expect(page, `from ${road}`).toHaveURL(gate);
    }
  });
}

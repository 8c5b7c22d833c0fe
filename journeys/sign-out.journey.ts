import type { Page } from '@playwright/test';
import { button, expect, signIn, test } from './fixtures';

const stored = (page: Page) => page.evaluate(() => ({ ...localStorage }));

for (const line of ['a working', 'a cut'])
  test(`nothing of a person stays who signs out over ${line} line`, async ({ openAs, site }) => {
    const group = site.talks.called('新品发布会');
    const page = await openAs('lin', `/chat/${group.id}`);
    await page.getByRole('textbox').fill('只有我知道');
    await page.goto('/projects');
    await expect.poll(async () => (await stored(page))['vl.query-cache:hk']).toContain('新品发布会');
    expect(await stored(page)).toMatchObject({ 'vl.drafts:hk': expect.stringContaining('只有我知道') });

    await page.goto('/settings/profile');
    await expect(button(page, '退出登录')).toBeVisible();
    await page.context().setOffline(line === 'a cut');
    await button(page, '退出登录').click();
    await expect(page.getByText(/^还有未发送的内容，退出后会从本机删除。/)).toBeVisible();
    await button(page, '退出登录').last().click();
    await expect(button(page, '立即登录')).toBeVisible();
    // Without a line the site may never have said that it mails new passwords.
    if (line === 'a working') await expect(page.getByText('忘记密码？')).toBeVisible();
    const left = ['vl.consents', 'vl.query-cache:hk', 'vl.server'];
    await expect.poll(async () => Object.keys(await stored(page)).sort()).toEqual(left);
    expect(JSON.parse((await stored(page))['vl.query-cache:hk']!).clientState.queries).toEqual([]);
  });

test('what somebody wrote waits for them when the site ends their sign-in, and for nobody else', async ({
  openAs,
  site,
  personNamed,
}) => {
  const { id } = site.talks.called('新品发布会');
  const page = await openAs('lin', `/chat/${id}`);
  const field = page.getByRole('textbox').locator('visible=true');
  await field.fill('还没写完');
  site.controls.revoke(personNamed('lin').id);
  await expect(page.getByText('登录已过期，请重新登录')).toBeVisible();
  await signIn(page, 'lin@example.com');
  await page.getByText('新品发布会').first().click();
  await expect(field).toHaveValue('还没写完');

  site.controls.revoke(personNamed('lin').id);
  await signIn(page, 'chen@example.com');
  await button(page, '同意并继续').click();
  await page.getByText('新品发布会').first().click();
  await expect(field).toHaveValue('');
  expect(JSON.stringify(await stored(page))).not.toContain('还没写完');
});

import { expect, sendSignal, test } from './fixtures';

test('a system link opens its screen, and one without a screen says so', async ({ openAs, site, personNamed }) => {
  const page = await openAs('lin', '/chats');
  const open = (link: string) => sendSignal(page, 'link', link);
  await expect.poll(() => site.realtime.isOnline(personNamed('lin').id)).toBe(true);
  await open(`${site.origin}/work/tasks?focus=7`);
  await expect(page).toHaveURL(/\/tasks\/7$/);
  await open('velmora://tasks/8');
  await expect(page).toHaveURL(/\/tasks\/8$/);
  await page.getByRole('button', { name: '返回' }).locator('visible=true').click();
  await expect(page).toHaveURL(/\/tasks\/7$/);
  await open('velmora://project/7/members');
  await expect(page).toHaveURL(/\/project\/7\/members$/);
  await open(`${site.origin}/settings`);
  await expect(page.getByText('该页面暂不支持在手机上查看，请在网页端打开')).toBeVisible();
  await expect(page).toHaveURL(/\/project\/7\/members$/);

  await page.goto('/no/such/screen');
  await expect(page).toHaveURL(/\/chats$/);
});

test('whatever leads to a tab, there is one set of them', async ({ openAs, site, personNamed }) => {
  const page = await openAs('lin', '/schedule?view=tasks');
  const open = (link: string) => sendSignal(page, 'link', link);
  const tabs = page.getByRole('tab', { name: '协同', includeHidden: true });
  await expect.poll(() => site.realtime.isOnline(personNamed('lin').id)).toBe(true);
  await page.getByRole('button', { name: '新建任务' }).click();
  await page.getByLabel('任务标题').fill('订会议室');
  await open(`${site.origin}/work?reminders=1`);
  await page.getByRole('button', { name: /^任务, .*1 项任务仍处于逾期状态/ }).click();
  await expect(page.getByRole('button', { name: /更新产品路线图/ })).toBeVisible();
  await expect(tabs).toHaveCount(1);

  for (const [link, address] of [
    ['velmora://tasks/8', /\/tasks\/8$/],
    ['velmora://me', /\/me$/],
  ] as const) {
    await open('velmora://connect?url=https%3A%2F%2Fcompany.example');
    await expect(page).toHaveURL(/\/connect/);
    await open(link);
    await expect(page).toHaveURL(address);
    await expect(tabs).toHaveCount(1);
  }
});

test('an error that nobody caught reaches the site without anything private', async ({ openAs, site, uncaught }) => {
  const page = await openAs('lin', '/chats');
  await expect(page.getByText('陈志远').first()).toBeVisible();
  await page.evaluate(() => {
    setTimeout(() => {
      throw new TypeError('Authorization: Bearer abc123 refused for lin@example.com');
    });
    void Promise.reject(new Error('nobody waits for /data/user/0/app/a.txt'));
  });
  const reports = () => site.controls.requests.filter(({ path }) => path === '/errors/tunnel');
  await expect.poll(() => reports().length).toBe(2);
  const errors = reports().map(({ body }) => JSON.parse(body.split('\n')[2]!).exception.values[0]);
  expect(errors.map(({ type, value }) => `${type}: ${value}`).sort()).toEqual([
    'Error: nobody waits for [path]',
    'TypeError: Authorization: Bearer [token] refused for [email]',
  ]);
  for (const { headers, status } of reports()) expect([headers.authorization, status]).toEqual([undefined, 200]);
  expect(uncaught.splice(0)).toHaveLength(2);
});

test('a start goes on without stored records that cannot be drawn, and loses no words', async ({ openAs, site }) => {
  const page = await openAs('lin', '/chats');
  const row = page.getByRole('button', { name: /^陈志远/ });
  await row.click();
  const field = page.getByRole('textbox').locator('visible=true');
  await field.fill('改天再说');
  const stored = () => page.evaluate(() => localStorage.getItem('vl.query-cache:hk') ?? '');
  await expect.poll(stored).toContain('["conversations"]');
  await page.goto('/servers.json');
  await page.evaluate(() => {
    const cache = JSON.parse(localStorage.getItem('vl.query-cache:hk') ?? '');
    for (const query of cache.clientState.queries) if (query.queryKey[0] === 'conversations') query.state.data = [null];
    localStorage.setItem('vl.query-cache:hk', JSON.stringify(cache));
  });

  site.controls.answerNext({ path: '/conversations', delayMs: 5000 });
  await page.goto('/chats');
  await expect(row).toBeVisible({ timeout: 20_000 });
  expect(await stored()).not.toContain('[null]');
  await row.click();
  await expect(field).toHaveValue('改天再说');
});

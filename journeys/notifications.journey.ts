import { expect, test } from './fixtures';

test('a refused version is led to the update once, and back when the site accepts it', async ({ openAs, site }) => {
  const page = await openAs('lin', '/chats');
  const shown: string[] = [];
  page.on('framenavigated', (frame) => {
    if (frame.url().endsWith('/update')) shown.push(frame.url());
  });
  await expect(page.getByText('陈志远').first()).toBeVisible();
  site.controls.demandVersion('99.0.0');
  // Its screen asks for a lot, and every call is refused.
  await page.getByText('陈志远').first().click();
  await expect(page.getByText('当前版本已不再支持，请更新到最新版本后继续使用。')).toBeVisible();

  site.controls.demandVersion(null);
  await page.getByRole('button', { name: '重新检查' }).click();
  await page.getByRole('button', { name: '继续使用' }).click();
  await expect(page).toHaveURL(/\/chats$/);
  expect(shown).toHaveLength(1);
});

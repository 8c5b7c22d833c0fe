import { expect, test } from './fixtures';

const LANGUAGES = ['简体中文', '繁體中文', 'English'];

// Sharper pictures, as high as these are, would take longer than all else here.
test.use({ deviceScaleFactor: 1 });

test('every control of the kit can be seen at a glance', async ({ openAs }, testInfo) => {
  const page = await openAs('lin', '/?kit');
  // As high as the page, so that one picture holds it all.
  await page.setViewportSize({ width: 390, height: 7400 });
  for (const language of LANGUAGES) {
    await page.getByRole('tab', { name: language }).click();
    await expect(page.getByRole('tab', { name: language })).toHaveAttribute('aria-selected', 'true');
    await page.screenshot({ path: testInfo.outputPath(`${language}.png`) });
  }
});

test('bars scroll where large letters leave no room for them', async ({ page }) => {
  // As wide as letters of 130 % make a small phone.
  await page.setViewportSize({ width: 250, height: 844 });
  await page.goto('/?kit');
  await page.getByRole('tab', { name: 'English' }).click();
  const tabs = page.getByRole('tab');
  for (const tab of await tabs.all()) {
    const label = tab.getByText(/./).last();
    expect(await label.evaluate(({ scrollWidth, clientWidth }) => scrollWidth - clientWidth)).toBe(0);
  }
  await tabs.filter({ hasText: 'Tasks' }).first().scrollIntoViewIfNeeded();
  const last = tabs.filter({ hasText: 'Settings' });
  await expect(last).not.toBeInViewport();
  await last.dispatchEvent('click');
  await expect(last).toBeInViewport({ ratio: 1 });
});

test('a sheet follows the finger, and a form in it is filled in through dialogs', async ({ page }) => {
  await page.goto('/?kit');
  await page.getByRole('tab', { name: '简体中文' }).click();
  const panel = page.getByTestId('sheet-panel');

  await page.getByRole('button', { name: 'FormSheet' }).click();
  const parts = panel.getByRole('button', { name: '截止时间' });
  const confirm = page.getByRole('dialog', { name: '截止时间' }).getByRole('button', { name: '确认' });
  await parts.first().click();
  await page.locator('input[type=date]').fill('2030-02-14');
  await confirm.click();
  await parts.last().click();
  await page.locator('input[type=time]').fill('18:45');
  await confirm.click();
  await expect(panel.getByText('2月14日(周四)')).toBeVisible();
  await expect(panel.getByText('18:45')).toBeVisible();

  const { y } = (await panel.boundingBox())!;
  await page.mouse.move(195, y + 10);
  await page.mouse.down();
  await page.mouse.move(195, y + 70, { steps: 5 });
  await expect.poll(async () => (await panel.boundingBox())!.y).toBeCloseTo(y + 60, 0);
  await page.mouse.move(195, y + 140, { steps: 5 });
  await page.mouse.up();
  await expect(panel).toBeHidden();
});

test('an alert waits for its answer', async ({ page }) => {
  await page.goto('/?kit');
  await page.getByRole('tab', { name: '简体中文' }).click();
  await page.getByRole('button', { name: 'Alert' }).click();
  await page.keyboard.press('Escape');
  await page.getByRole('button', { name: '删除' }).last().click();
  await expect(page.getByText('操作失败').last()).toBeVisible();
  await expect(page.getByRole('dialog')).toBeHidden();
});

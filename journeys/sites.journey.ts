import { startSite } from '../local-site/server';
import { expect, signIn, test } from './fixtures';

test('the app closes while the site is suspended and opens again after', async ({ openAs, site }) => {
  const page = await openAs('lin');
  const talk = page.getByText('韦嘉敏').first();
  await expect(talk).toBeVisible();
  // A call of the start that is refused would take the row away from under the click.
  await page.waitForLoadState('networkidle');
  site.controls.suspend('系统维护中');
  const notice = page.getByText('系统维护中');
  // Whatever the app asks the site for closes it, so that the row may be gone before it is pressed.
  await talk.or(notice).first().click();
  await expect(notice).toBeVisible();

  const checkAgain = page.getByRole('button', { name: '重新检查' });
  await checkAgain.click();
  await expect(checkAgain).toBeEnabled();
  await expect(page).toHaveURL('/suspended');

  site.controls.resume();
  await checkAgain.click();
  await expect(page.getByRole('tab', { name: '对话' })).toBeVisible();
});

test('whoever leaves a suspended site for that of the company can sign in there', async ({ openAs, site }) => {
  const company = await startSite({ onPremises: true });
  site.controls.suspend();
  const page = await openAs('lin');
  await page.getByRole('button', { name: '切换服务器' }).click();
  await page.getByRole('button', { name: '私有部署' }).click();
  await page.getByLabel('服务器地址').fill(company.origin);
  await page.getByRole('button', { name: '连接', exact: true }).click();
  await page.getByRole('button', { name: '连接到 示例科技私有部署' }).click();
  await signIn(page, 'chen@example.com');
  await expect(page.getByRole('heading', { name: 'AI 服务说明' })).toBeVisible();
  await company.close();
});

test('a connect link leads on also when it is the first thing on a new phone', async ({ page }) => {
  const company = await startSite({ onPremises: true });
  await page.goto(`/connect?url=${encodeURIComponent(company.origin)}`);
  await page.getByRole('button', { name: '连接到 示例科技私有部署' }).click();
  await page.getByRole('button', { name: '同意并继续' }).click();
  await expect(page.getByRole('button', { name: '服务器 示例科技私有部署' })).toBeVisible();
  await company.close();
});

test('a site that turns old versions away leads to the update screen and leaves it in peace', async ({
  openAs,
  site,
}) => {
  const policy = '/mobile/release-policy';
  site.controls.demandVersion('99.0.0');
  site.controls.answerNext({ path: policy, status: 426, code: 'CLIENT_OUTDATED', times: 1000 });
  const page = await openAs('lin', '/schedule');
  await expect(page).toHaveURL('/update');
  await page.waitForTimeout(1000);
  // Once by the look for a newer version, and once by the screen.
  expect(site.controls.requests.filter(({ path }) => path === policy).length).toBeLessThan(3);
});

test('a site of the company is found by its address and left again, each with its own sign-in and words', async ({
  openAs,
  site,
}) => {
  const company = await startSite({ onPremises: true });
  const page = await openAs('lin', `/chat/${site.talks.called('新品发布会').id}`);
  const field = page.getByRole('textbox').locator('visible=true');
  await field.fill('还没写完');
  await page.goto(`/connect?url=${encodeURIComponent(company.origin)}`);
  await page.getByRole('button', { name: '连接到 示例科技私有部署' }).click();

  await signIn(page, 'chen@example.com');
  await page.getByRole('button', { name: '同意并继续' }).click();
  await expect(page.getByRole('tab', { name: '对话' })).toBeVisible();

  await page.goto('/servers');
  await page.getByRole('radio', { name: '香港' }).click();
  await page.getByRole('button', { name: '切换服务器' }).click();
  await expect(page.getByRole('button', { name: '服务器 香港' })).toBeVisible();

  for (const { controls } of [site, company]) {
    const refused = controls.requests.filter(({ status }) => status === 401);
    expect(refused, 'a token of the other site').toEqual([]);
    expect(controls.requests.map(({ path }) => path)).toContain('/auth/logout');
  }
  await signIn(page, 'lin@example.com');
  await page.getByText('新品发布会').first().click();
  await expect(field).toHaveValue('还没写完');
  await company.close();
});

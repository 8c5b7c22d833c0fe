import { PASSWORD } from '../local-site/company';
import { expect, loseAnswer, signIn, test } from './fixtures';

test('a new name and face reach the colleagues', async ({ openAs, personNamed, site }) => {
  const page = await openAs('lin', '/me');
  await page.getByRole('button', { name: '个人信息' }).click();
  await page.getByLabel('姓名').fill(' 林晓 ');
  // The field is still in use when the arrow is pressed.
  await page.getByRole('button', { name: '返回' }).click();
  await expect(page.getByText('已保存')).toBeVisible();
  await expect(page.getByRole('button', { name: '个人信息' })).toContainText('林晓');
  const saves = site.controls.requests.filter(({ method, path }) => method === 'POST' && path === '/settings');
  expect(saves.map(({ body }) => JSON.parse(body))).toEqual([{ name: '林晓' }]);

  await page.getByRole('button', { name: '个人信息' }).click();
  const chooser = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: '点击更换头像' }).click();
  const picture = await page.evaluate(async () => {
    const canvas = new OffscreenCanvas(80, 80);
    const ink = canvas.getContext('2d')!;
    ink.fillStyle = 'teal';
    ink.fillRect(0, 0, 80, 80);
    return [...new Uint8Array(await (await canvas.convertToBlob()).arrayBuffer())];
  });
  await (await chooser).setFiles({ name: '我.png', mimeType: 'image/png', buffer: Buffer.from(picture) });
  await expect(page.getByText('头像已更新')).toBeVisible();

  const chen = await openAs('chen', '/chats');
  const row = chen.getByRole('button', { name: /^林晓/ });
  await expect(row).toBeVisible();
  const { id, avatarFileId } = personNamed('lin');
  await expect(row.locator(`img[src*="${id}/avatar?v=${avatarFileId}"], img[src^="blob:"]`)).toBeVisible();
});

test('another language is spoken on every open screen at once', async ({ openAs }) => {
  const page = await openAs('lin', '/me');
  await page.getByRole('button', { name: '个人信息' }).click();
  await page.getByRole('button', { name: /^界面语言/ }).click();
  await page.getByRole('radio', { name: 'English' }).click();
  await expect(page.getByRole('heading', { name: 'Language' })).toBeVisible();
  await page.goBack();
  await expect(page.getByText('Sign out', { exact: true })).toBeVisible();
  await page.goBack();
  for (const name of ['Chats', 'Schedule', 'Collaboration', 'Me'])
    await expect(page.getByRole('tab', { name })).toBeVisible();
  await expect(page.getByText('Reminder preferences')).toBeVisible();
  expect(await page.locator('body').innerText()).not.toMatch(/设置|我的|语言/);
  await page.reload();
  await expect(page.getByText('Reminder preferences')).toBeVisible();
});

test('a consent that was withdrawn while the site was away stays withdrawn', async ({ openAs, site }) => {
  const page = await openAs('lin', '/settings/legal');
  /** How the site answered to each decision that it was told. */
  const told = () =>
    site.controls.requests
      .filter(({ method, path }) => method === 'POST' && path === '/settings/consents')
      .map(({ status }) => status);
  await expect.poll(told).toEqual([200, 200]);
  site.controls.answerNext({ path: '/settings/consents', method: 'POST', status: 503, times: 2 });
  await page.getByRole('button', { name: '撤回 AI 服务同意' }).click();
  await page.getByRole('button', { name: '撤回', exact: true }).click();
  const notice = page.getByRole('button', { name: '同意并继续' });
  for (const answers of [
    [200, 200, 503],
    [200, 200, 503, 503],
    [200, 200, 503, 503, 200],
  ]) {
    await expect(notice).toBeVisible();
    await expect.poll(told).toEqual(answers);
    await page.reload();
  }
  await expect(notice).toBeVisible();
});

test('whoever changes the password signs in with the new one', async ({ openAs, site }) => {
  const page = await openAs('lin', '/settings/security');
  const change = async (current: string) => {
    await page.getByLabel('当前密码').fill(current);
    await page.getByLabel('新密码', { exact: true }).fill('a-new-password-1');
    await page.getByLabel('确认新密码').fill('a-new-password-1');
    await page.getByRole('button', { name: '确认修改' }).click();
  };
  await change('wrong');
  await expect(page.getByRole('alert')).toHaveText('当前密码不正确');
  await change(PASSWORD);
  await expect(page.getByText('密码已修改，请重新登录')).toBeVisible();
  await expect(page.getByLabel('账号')).toBeVisible();
  await expect(page.getByText('登录已过期')).toHaveCount(0);
  await signIn(page, 'lin@example.com');
  await expect(page.getByText('邮箱或密码错误')).toBeVisible();
  expect(site.controls.requests.filter(({ path }) => path === '/auth/logout')).toEqual([]);
});

test('a password that was changed without an answer is no sign-in that has expired', async ({ openAs, site }) => {
  const page = await openAs('lin', '/settings/security');
  await page.getByLabel('当前密码').fill(PASSWORD);
  await page.getByLabel('新密码', { exact: true }).fill('a-new-password-1');
  await page.getByLabel('确认新密码').fill('a-new-password-1');
  await loseAnswer(page, /\/auth\/password$/);
  await page.getByRole('button', { name: '确认修改' }).click();
  // The app may hear of the end of its sign-in before it misses the answer.
  await expect(page.getByText(/网络连接失败|密码已修改/).first()).toBeVisible();
  await page.context().setOffline(false);
  site.controls.dropSockets();
  await expect(page.getByText('密码已修改，请重新登录')).toBeVisible();
  await expect(page.getByLabel('账号')).toBeVisible();
  await expect(page.getByText('登录已过期')).toHaveCount(0);
});

test('the assistant forgets what it is told to forget', async ({ openAs }) => {
  const page = await openAs('lin', '/settings/memory');
  await page.getByRole('textbox', { name: '添加' }).fill(' 会议纪要用表格 ');
  await page.getByRole('button', { name: '添加' }).click();
  const added = page.getByText('会议纪要用表格', { exact: true });
  await expect(added).toBeVisible();
  await expect(page.getByRole('textbox', { name: '添加' })).toHaveValue('');
  await page.getByRole('button', { name: '编辑' }).first().click();
  await page.getByRole('textbox', { name: '编辑' }).fill('会议纪要用列表');
  await page.getByRole('radio', { name: '工作背景' }).last().click();
  await page.getByRole('button', { name: '保存' }).click();
  await expect(page.getByText('工作背景 · 2')).toBeVisible();
  await page.getByRole('button', { name: '清空全部' }).click();
  await expect(page.getByText(/全部 5 条内容/)).toBeVisible();
  await page.getByRole('button', { name: '清空', exact: true }).click();
  await expect(page.getByText('助理还没有记住任何内容')).toBeVisible();
  await expect(added).toBeHidden();
});

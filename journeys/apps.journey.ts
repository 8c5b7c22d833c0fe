import { PHOTO_FIELD_PROBE } from '../src/features/apps/app-messages';
import { expect, test } from './fixtures';

test("an enterprise's own app knows who opens it, and speaks to the app around it", async ({ openAs, site }) => {
  const page = await openAs('lin', '/apps/hr?r=/leave/7');
  const app = page.frameLocator('iframe');
  await expect(app.getByText('你好，林晓雯')).toBeVisible();
  await expect(app.getByText('示例科技 · /leave/7')).toBeVisible();
  await app.getByText('给开发者').click();
  await app.getByText('显示提示').click();
  await expect(page.getByText('已保存到草稿')).toBeVisible();
  await app.getByText('更改标题').click();
  await expect(page.getByRole('heading', { name: '我的假期' })).toBeVisible();
  await app.getByText('关闭').click();
  site.controls.answerNext({ path: '/apps/hr/embed-token', status: 503, message: '服务暂停' });
  await app.getByText('更新令牌').click();
  await expect(page.getByText('服务暂停')).toBeVisible();
  await app.getByText('更新令牌').click();
  await expect(app.getByText('令牌已更新')).toBeVisible();
  await app.getByText('打开协同空间').click();
  await expect(page).toHaveURL(/\/projects$/);
});

test("an app's to-do is handled in a drawer and leaves what waits", async ({ openAs, site }) => {
  const page = await openAs('lin', '/chats');
  await page.getByRole('button', { name: /^我的助理/ }).click();
  const bar = page.getByRole('button', { name: /^待处理 · / });
  const todo = page.getByRole('button', { name: /宋雨桐的年假申请/ });
  await bar.click();
  site.controls.answerNext({ path: '/apps/hr/embed-token', status: 503, message: '服务暂停' });
  await todo.click();
  await expect(page.getByRole('heading', { name: '审批 · 宋雨桐的年假申请' })).toBeVisible();
  await expect(page.getByText('服务暂停')).toBeVisible();
  await page.getByRole('button', { name: '重试' }).click();
  await page.frameLocator('iframe').getByRole('button', { name: '同意' }).click();
  await expect(page).toHaveURL(/\/chat\//);
  await bar.click();
  await expect(page.getByRole('button', { name: /确认发布会演示流程/ })).toBeVisible();
  await expect(todo).toBeHidden();
});

test('a field for photos is noticed once, however late it comes', async ({ page }) => {
  await page.setContent('<input type="file" accept="application/pdf">');
  const noticed = await page.evaluate(async (probe) => {
    const heard: string[] = [];
    Object.assign(window, { ReactNativeWebView: { postMessage: (text: string) => heard.push(text) } });
    const settle = () => new Promise((resolve) => setTimeout(resolve, 20));
    const run = () => new Function(probe)();
    run();
    run();
    await settle();
    const before = heard.length;
    for (const accept of ['image/*', '']) {
      const field = Object.assign(document.createElement('input'), { type: 'file', accept });
      document.body.append(field);
      await settle();
    }
    return { before, heard };
  }, PHOTO_FIELD_PROBE);
  expect(noticed).toEqual({ before: 0, heard: ['{"type":"vl-native:photo-field"}'] });
});

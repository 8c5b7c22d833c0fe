import { PASSWORD } from '../local-site/company';
import { expect, test } from './fixtures';

const LANGUAGES = [
  {
    device: 'zh-CN',
    agree: '同意并继续',
    region: '香港',
    next: '继续',
    account: '账号',
    password: '密码',
    signIn: '立即登录',
    tabs: ['对话', '日程', '协同', '我的'],
    foreign: /[繁個開關學]/,
  },
  {
    device: 'zh-HK',
    agree: '同意並繼續',
    region: '香港',
    next: '繼續',
    account: '帳號',
    password: '密碼',
    signIn: '立即登入',
    tabs: ['對話', '日程', '協同', '我的'],
    foreign: /[务个这们录账户设]/,
  },
  {
    device: 'en-GB',
    agree: 'Agree and continue',
    region: 'Hong Kong',
    next: 'Continue',
    account: 'Account',
    password: 'Password',
    signIn: 'Sign in',
    tabs: ['Chats', 'Schedule', 'Collaboration', 'Me'],
    foreign: /[\u4e00-\u9fff]/,
  },
];

for (const { device, foreign, ...texts } of LANGUAGES) {
  test.describe(`on a device in ${device}`, () => {
    test.use({ locale: device });

    test('the road to the tabs speaks its language', async ({ page }) => {
      const pressWhenRead = async (name: string) => {
        const button = page.getByRole('button', { name, exact: true });
        await expect(button).toBeVisible();
        expect(await page.locator('body').innerText()).not.toMatch(foreign);
        await button.click();
      };
      await page.goto('/');
      await pressWhenRead(texts.agree);
      await page.getByRole('radio', { name: texts.region }).click();
      await pressWhenRead(texts.next);
      await page.getByLabel(texts.account, { exact: true }).fill('lin@example.com');
      await page.getByLabel(texts.password, { exact: true }).fill(PASSWORD);
      await pressWhenRead(texts.signIn);
      await pressWhenRead(texts.agree);
      for (const name of texts.tabs) await expect(page.getByRole('tab', { name })).toBeVisible();
    });
  });
}

test('a new language of the phone reaches all that is open, and takes nothing away', async ({ openAs }) => {
  const page = await openAs('lin', '/tasks/new');
  await page.getByLabel('任务标题').fill('写了一半');
  await page.getByRole('button', { name: '负责人' }).click();
  await page.getByLabel('搜索同事').fill('陈');
  await page.evaluate(() => {
    Object.defineProperty(navigator, 'languages', { value: ['en'] });
    window.dispatchEvent(new Event('languagechange'));
  });
  await expect(page.getByLabel('Search colleagues')).toHaveValue('陈');
  await expect(page.getByLabel('Task title')).toHaveValue('写了一半');
  await expect(page.getByRole('heading', { name: 'New task' })).toBeVisible();
  await expect(page.getByRole('button', { name: 'Back' })).toBeVisible();
});

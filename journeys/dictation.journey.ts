import type { Page } from '@playwright/test';
import { button, expect, microphone, SOUND_RATE, test } from './fixtures';

/** Three seconds of something like a voice, which rises and falls as syllables do, and then silence. */
function speak(): Int16Array {
  const samples = new Int16Array(10 * SOUND_RATE);
  for (let i = 0; i < 3 * SOUND_RATE; i++) {
    const time = i / SOUND_RATE;
    const tone = [1, 2, 3, 4].reduce((sum, n) => sum + Math.sin(2 * Math.PI * 140 * n * time) / n, 0);
    samples[i] = 9000 * tone * (0.6 + 0.4 * Math.sin(2 * Math.PI * 4 * time));
  }
  return samples;
}

/** The site hears five letters a second. */
const HEARD = /^各位 下周一上午十点开产品评审会，.?$/;

test.use({ launchOptions: microphone({ name: 'voice', samples: speak(), once: true }) });

const field = (page: Page) => page.getByRole('textbox', { name: '@群成员或自己的助理，输入群聊消息' });

async function dictate(page: Page) {
  await page.getByText('新品发布会', { exact: true }).click();
  await field(page).fill('各位');
  await button(page, '语音输入').click();
}

test('spoken words appear while they are said, and a pause ends the dictation', async ({ openAs, site }) => {
  const page = await openAs('lin', '/chats');
  await dictate(page);
  await expect(page.getByText(/^录音中 \d+s · 停顿后自动结束$/)).toBeVisible();
  await expect(field(page)).toHaveValue(/^各位 下周一/);
  await expect(button(page, '结束录音')).toBeVisible();
  await expect(button(page, '发送')).toBeDisabled();
  await expect(button(page, '语音输入')).toBeVisible();
  await expect(field(page)).toHaveValue(HEARD);
  await expect(button(page, '发送')).toBeEnabled();
  expect(site.controls.requests.map(({ path }) => path)).not.toContain('/transcribe');
});

test('without a live connection the recording is sent when it ends', async ({ openAs, site }) => {
  site.controls.refuseSockets(true);
  const page = await openAs('lin', '/chats');
  await dictate(page);
  await expect(page.getByText(/^录音中 4s/)).toBeVisible();
  await expect(field(page)).toHaveValue('各位');
  await button(page, '结束录音').click();
  await expect(field(page)).toHaveValue(HEARD);
  expect(site.controls.requests.map(({ path }) => path)).toContain('/transcribe');
});

test('what was said without any line is written down once there is one, unless somebody surely gives it up', async ({
  openAs,
}) => {
  const page = await openAs('lin', '/chats');
  await page.getByText('新品发布会', { exact: true }).click();
  await field(page).fill('各位');
  await page.context().setOffline(true);
  await button(page, '语音输入').click();
  await expect(page.getByText('有一段录音还没有转成文字')).toBeVisible();
  await page.context().setOffline(false);
  await page.reload();
  await button(page, '放弃录音').click();
  await page.getByRole('dialog').getByRole('button', { name: '返回' }).click();
  await button(page, '重试').click();
  await expect(field(page)).toHaveValue(HEARD);
});

test('what was said without any line can still be taken from a group that one is no longer in', async ({
  openAs,
  site,
  personNamed,
}) => {
  const page = await openAs('lin', '/chats');
  await page.getByText('新品发布会', { exact: true }).click();
  await page.context().setOffline(true);
  await button(page, '语音输入').click();
  await expect(page.getByText('有一段录音还没有转成文字')).toBeVisible();
  site.talks.leave(site.talks.called('新品发布会'), personNamed('lin').id);
  await page.context().setOffline(false);
  await expect(page.getByText('你已不在该群聊中')).toBeVisible();
  await button(page, '重试').click();
  await expect(page.getByText(/^下周一上午十点开产品评审会，.?$/)).toBeVisible();
  await expect(button(page, '复制')).toBeVisible();
});

import { mkdirSync, writeFileSync } from 'node:fs';
import { resolve } from 'node:path';
import type { Page } from '@playwright/test';
import { encodeWav } from '../src/features/composer/voice/wav';
import { expect, test } from './fixtures';

const RATE = 16_000;
const VOICE = resolve('build/journeys-voice.wav');

/** Three seconds of something like a voice, which rises and falls as syllables do, and then silence. */
function speak(): Uint8Array {
  const samples = new Int16Array(10 * RATE);
  for (let i = 0; i < 3 * RATE; i++) {
    const time = i / RATE;
    const tone = [1, 2, 3, 4].reduce((sum, n) => sum + Math.sin(2 * Math.PI * 140 * n * time) / n, 0);
    samples[i] = 9000 * tone * (0.6 + 0.4 * Math.sin(2 * Math.PI * 4 * time));
  }
  return encodeWav([samples], RATE);
}

mkdirSync('build', { recursive: true });
writeFileSync(VOICE, speak());

/** The site hears five letters a second. */
const HEARD = /^各位 下周一上午十点开产品评审会，.?$/;

test.use({
  launchOptions: {
    executablePath: process.env.CHROMIUM,
    args: [
      '--use-fake-ui-for-media-stream',
      '--use-fake-device-for-media-stream',
      `--use-file-for-fake-audio-capture=${VOICE}%noloop`,
    ],
  },
});

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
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

import { type ChildProcess, spawn } from 'node:child_process';
import { once } from 'node:events';
import { rmSync } from 'node:fs';
import { button, expect, signIn, test, text } from './fixtures';

let app: ChildProcess | undefined;

/** Types `npm start` into a terminal of its own, and waits for the address at which the app is ready. */
async function start(port: string): Promise<string> {
  app = spawn('npm', ['start'], { env: { ...process.env, PORT: port }, detached: true });
  let said = '';
  for (const output of [app.stdout, app.stderr]) output?.on('data', (more) => (said += more));
  await expect.poll(() => said).toContain('lin@example.com');
  return /http:\S+/.exec(said)?.[0] ?? '';
}

async function pressCtrlC() {
  if (!app) return;
  const closed = once(app, 'close');
  process.kill(-app.pid!, 'SIGINT');
  app = undefined;
  await closed;
}

test.afterEach(pressCtrlC);

test('a newcomer starts the app, signs in, and goes on with all that they wrote when it is started again', async ({
  page,
}) => {
  const address = await start('0');
  const { port } = new URL(address);
  await page.goto(address);
  await button(page, '同意并继续').click();
  await page.getByRole('radio', { name: '香港' }).click();
  await button(page, '继续').click();
  await signIn(page, 'lin@example.com');
  await button(page, '同意并继续').click();
  const talk = page.getByText('新品发布会').first();
  await expect(talk).toBeVisible();
  await button(page, /^我的助理/).click();
  const say = async (words: string, answer: RegExp) => {
    await page.getByRole('textbox').fill(words);
    await button(page, '发送').click();
    await expect(text(page, answer)).toBeVisible();
  };
  await say('谢谢', /^不客气/);
  await pressCtrlC();

  expect(await start(port)).toBe(address);
  await say('晚安', /^再见/);
  await page.reload();
  for (const words of ['谢谢', /^不客气/, '晚安', /^再见/]) await expect(text(page, words)).toBeVisible();
  await page.goto(`${address}/chats`);
  await talk.click();
  await expect(button(page, '预览 主视觉终稿.jpg')).toBeVisible();
  await pressCtrlC();
  rmSync(`.local-site/${port}`);
});

import { type ChildProcess, spawn } from 'node:child_process';
import { once } from 'node:events';
import { rmSync } from 'node:fs';
import { button, expect, signIn, test } from './fixtures';

let app: ChildProcess | undefined;

/** Types `npm start` into a terminal of its own, and waits for the address at which the app is ready. */
async function start(port: string): Promise<string> {
  app = spawn('npm', ['start'], { env: { ...process.env, PORT: port }, detached: true });
  let said = '';
  for (const output of [app.stdout, app.stderr]) output?.on('data', (text) => (said += text));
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

test('a newcomer starts the app, signs in, and is still signed in when it is started again', async ({ page }) => {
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
  await pressCtrlC();

  expect(await start(port)).toBe(address);
  await page.reload();
  await talk.click();
  await expect(button(page, '预览 主视觉终稿.jpg')).toBeVisible();
  await pressCtrlC();
  rmSync(`node_modules/.sign-ins-${port}`);
});

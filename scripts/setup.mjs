// Installs what the other commands need. It runs before them, also when node_modules is not there yet.
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { findChromium, fingerprint, main, run, step } from './tools.mjs';

const STAMP = 'node_modules/.installed';

async function installPackages() {
  const wanted = fingerprint(['package.json', 'package-lock.json']);
  if (existsSync(STAMP) && readFileSync(STAMP, 'utf8') === wanted) return;
  await step('packages installed', () => run('npm', ['ci', '--no-audit', '--no-fund']));
  writeFileSync(STAMP, wanted);
}

const HOW_TO_GET_CHROMIUM =
  'The tests play in Chromium, and none was found. Install Chromium or Chrome, or set CHROMIUM to its full path.';

async function installChromium() {
  if (findChromium()) return;
  const canInstall = !process.env.CHROMIUM && process.getuid?.() === 0 && existsSync('/usr/bin/apt-get');
  if (!canInstall) throw new Error(HOW_TO_GET_CHROMIUM);
  const env = { DEBIAN_FRONTEND: 'noninteractive' };
  await step('Chromium installed', async () => {
    await run('apt-get', ['update'], { env });
    await run('apt-get', ['install', '-y', '--no-install-recommends', 'chromium', 'fonts-noto-cjk'], { env });
  });
  if (!findChromium()) throw new Error(HOW_TO_GET_CHROMIUM);
}

await main(async () => {
  await installPackages();
  if (process.argv.includes('--browser')) await installChromium();
});

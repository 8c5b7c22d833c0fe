// Installs what the other commands need. It runs before them, also when node_modules is not there yet.
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { findChromium, findHeadlessShell, fingerprint, main, run, step } from './tools.mjs';

const STAMP = 'node_modules/.installed';

async function installPackages() {
  const wanted = fingerprint(['package.json', 'package-lock.json']);
  if (existsSync(STAMP) && readFileSync(STAMP, 'utf8') === wanted) return;
  await step('packages installed', () => run('npm', ['ci', '--no-audit', '--no-fund']));
  writeFileSync(STAMP, wanted);
}

const HOW_TO_GET_CHROMIUM =
  'The tests play in Chromium, and none was found. Install Chromium or Chrome, or set CHROMIUM to its full path.';

/** Both come from one source, so that they are of the same version. */
async function installBrowsers() {
  const env = { DEBIAN_FRONTEND: 'noninteractive' };
  await run('apt-get', ['update'], { env });
  const packages = ['chromium', 'chromium-headless-shell', 'fonts-noto-cjk'];
  await run('apt-get', ['install', '-y', '--no-install-recommends', ...packages], { env });
}

async function provideBrowsers() {
  const canInstall = !process.env.CHROMIUM && process.getuid?.() === 0 && existsSync('/usr/bin/apt-get');
  if (findChromium() && (findHeadlessShell() || !canInstall)) return;
  // The headless shell only saves time, so that its lack stops nobody.
  if (canInstall) await step('Chromium installed', installBrowsers).catch(() => {});
  if (!findChromium()) throw new Error(HOW_TO_GET_CHROMIUM);
}

await main(async () => {
  await installPackages();
  if (process.argv.includes('--browser')) await provideBrowsers();
});

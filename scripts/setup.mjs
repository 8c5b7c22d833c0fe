// Installs what the other commands need. It runs before them, also when node_modules is not there yet.
import { existsSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { findChromium, findHeadlessShell, fingerprint, main, run, step } from './tools.mjs';

/** An older one fails much later, and says nothing of the reason. */
function checkNode() {
  const { engines } = JSON.parse(readFileSync('package.json', 'utf8'));
  const lowest = engines.node.replace('>=', '');
  if (process.versions.node.localeCompare(lowest, 'en', { numeric: true }) < 0)
    throw new Error(`Velmora needs Node ${lowest} or later, and this is Node ${process.versions.node}.`);
}

const STAMP = 'node_modules/.installed';

async function installPackages() {
  const wanted = fingerprint(['package.json', 'package-lock.json']);
  if (existsSync(STAMP) && readFileSync(STAMP, 'utf8') === wanted) return;
  // It says that all packages are there, which holds no longer when this is given up half-way.
  rmSync(STAMP, { force: true });
  await step('packages installed', () => run('npm', ['ci', '--no-audit', '--no-fund'], { detached: true }), {
    begins: 'Installing the packages, which takes one or two minutes …',
  });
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
  if (canInstall)
    await step('Chromium installed', installBrowsers, {
      begins: 'Installing Chromium for the tests, which takes about a minute …',
    }).catch(() => {});
  if (!findChromium()) throw new Error(HOW_TO_GET_CHROMIUM);
}

await main(async () => {
  checkNode();
  await installPackages();
  if (process.argv.includes('--browser')) await provideBrowsers();
});

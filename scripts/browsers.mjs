// The browsers in which the app is tried: where they are, and how a machine gets them that has none.
import { spawnSync } from 'node:child_process';
import { existsSync, readdirSync } from 'node:fs';
import { createRequire } from 'node:module';
import { delimiter, join } from 'node:path';
import { run, step } from './tools.mjs';

/** Where a system lacks the browser, there may still be a script of its name that tells how to get it. */
const starts = (path) => existsSync(path) && spawnSync(path, ['--version'], { stdio: 'ignore' }).status === 0;

const NAMES = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];
/** Debian's package has a script on PATH as well; ending that one would leave the browser running. */
const DEBIANS_SHELL = '/usr/lib/chromium/chromium-headless-shell';

function onPath() {
  const folders = (process.env.PATH ?? '').split(delimiter);
  const CHROMIUM = NAMES.flatMap((name) => folders.map((folder) => join(folder, name))).find(starts);
  return CHROMIUM && { CHROMIUM, HEADLESS_SHELL: existsSync(DEBIANS_SHELL) ? DEBIANS_SHELL : '' };
}

const PLAYWRIGHTS_CHROMIUM = /^chromium-\d+.*\/(chrome|Chromium|Google Chrome for Testing)$/;
const PLAYWRIGHTS_SHELL = /^chromium_headless_shell-\d+.*\/(chrome-headless-shell|headless_shell)$/;

/** The newest that Playwright has installed. In an image for tests it need not be the one that its package asks for. */
function fromPlaywright() {
  const { chromium } = createRequire(import.meta.url)('@playwright/test');
  const [folder] = chromium.executablePath().split(/chromium-\d/);
  if (!existsSync(folder)) return undefined;
  const files = readdirSync(folder, { recursive: true }).sort((a, b) => b.localeCompare(a, 'en', { numeric: true }));
  const newest = (name) => files.filter((file) => name.test(file)).find((file) => starts(join(folder, file)));
  const [whole, shell] = [newest(PLAYWRIGHTS_CHROMIUM), newest(PLAYWRIGHTS_SHELL)];
  return whole && { CHROMIUM: join(folder, whole), HEADLESS_SHELL: shell ? join(folder, shell) : '' };
}

/**
 * Names the browsers for those who use them: CHROMIUM, and as HEADLESS_SHELL, where there is one, the same without a
 * window and all that belongs to one, which loads the app in half the time.
 */
function find() {
  const { CHROMIUM } = process.env;
  if (CHROMIUM) return starts(CHROMIUM) ? { CHROMIUM, HEADLESS_SHELL: '' } : undefined;
  return onPath() ?? fromPlaywright();
}

export function browsers() {
  const found = find();
  if (found) return found;
  throw new Error(
    'The tests play in Chromium, and none was found that starts. Install Chromium or Chrome, or set CHROMIUM to its full path.',
  );
}

async function installFromDebian() {
  const env = { DEBIAN_FRONTEND: 'noninteractive' };
  await run('apt-get', ['update'], { env });
  // Not every system like Debian has it.
  const [shell] = (await run('apt-cache', ['search', '--names-only', '^chromium-headless-shell$'])).split(' ');
  const packages = ['chromium', 'fonts-noto-cjk', shell].filter(Boolean);
  await run('apt-get', ['install', '-y', '--no-install-recommends', ...packages], { env });
}

async function install() {
  const isRoot = process.getuid?.() === 0;
  if (isRoot && existsSync('/usr/bin/apt-get')) await installFromDebian().catch(() => {});
  if (!find()) await run('playwright', ['install', ...(isRoot ? ['--with-deps'] : []), 'chromium']);
}

export async function provideBrowsers() {
  // Whoever names one wants no other.
  if (!find() && !process.env.CHROMIUM)
    await step('Chromium installed', install, {
      begins: 'Installing Chromium for the tests, which takes about a minute …',
    }).catch(() => {});
  browsers();
}

// Installs what the other commands need. It runs before them, also when node_modules is not there yet.
import { existsSync, readFileSync, rmSync } from 'node:fs';
import { provideBrowsers } from './browsers.mjs';
import { main, run, step } from './tools.mjs';

/** An older one fails much later, and says nothing of the reason. */
function checkNode() {
  const { engines } = JSON.parse(readFileSync('package.json', 'utf8'));
  const lowest = engines.node.replace('>=', '');
  if (process.versions.node.localeCompare(lowest, 'en', { numeric: true }) < 0)
    throw new Error(`Velmora needs Node ${lowest} or later, and this is Node ${process.versions.node}.`);
}

/** npm's own record of what is there. */
const RECORD = 'node_modules/.package-lock.json';

/** Whether all packages are there, whoever installed them; those that only other systems need may be missing. */
function arePackagesThere() {
  if (!existsSync(RECORD)) return false;
  const [there, wanted] = [RECORD, 'package-lock.json'].map((file) => JSON.parse(readFileSync(file, 'utf8')).packages);
  return Object.entries(wanted).every(
    ([path, { version, optional }]) => !path || (there[path] ? there[path].version === version : optional),
  );
}

async function installPackages() {
  if (arePackagesThere()) return;
  // It would speak of packages that are gone when this is given up half-way.
  rmSync(RECORD, { force: true });
  const args = ['ci', '--include=dev', '--no-audit', '--no-fund'];
  await step('packages installed', () => run('npm', args, { detached: true }), {
    begins: 'Installing the packages, which takes one or two minutes …',
  });
}

await main(async () => {
  checkNode();
  await installPackages();
  if (process.argv.includes('--browser')) await provideBrowsers();
});

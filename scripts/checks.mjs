import { existsSync, mkdirSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { browsers } from './browsers.mjs';
import { buildAndroidScript, buildBrowserVersion } from './build.mjs';
import { fingerprint, run } from './tools.mjs';

/** Writes the types of the routes anew when a route was added or removed. */
async function writeRouteTypes() {
  const routes = readdirSync('src/app', { recursive: true }).sort().join('\n');
  const wanted = fingerprint([], routes);
  const stamp = '.expo/types/.routes';
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === wanted) return;
  const settings = readFileSync('tsconfig.json', 'utf8');
  await run('expo', ['customize', 'tsconfig.json'], { env: { CI: '1' } });
  writeFileSync('tsconfig.json', settings);
  mkdirSync('.expo/types', { recursive: true });
  writeFileSync(stamp, wanted);
}

/** The phone's variants and the browser's are checked apart, so that neither drifts from the other. */
export async function checkTypes() {
  await writeRouteTypes();
  await Promise.all([run('tsc', ['-p', 'tsconfig.android.json']), run('tsc', ['-p', 'tsconfig.web.json'])]);
}

export async function lint() {
  await run('biome', ['check', '--error-on-warnings', '.']);
  await run('node', ['scripts/check-imports.mjs']);
}

/** Plays the journeys of a folder whose file names hold one of the given texts, or all; Playwright's options follow. */
async function play(project, folder, args, env = {}) {
  const firstOption = args.findIndex((arg) => arg.startsWith('-'));
  const names = firstOption < 0 ? args : args.slice(0, firstOption);
  // A name is sought in the whole path, in which the project's own folder may hold it too.
  const files = names.map((name) => `${folder}/${name}`);
  const reporter = args.length ? [] : ['--reporter=dot'];
  const options = [`--project=${project}`, ...reporter, ...args.slice(names.length)];
  await run('playwright', ['test', ...files, ...options], { loud: true, env });
}

export async function playOnPhone(args = []) {
  await buildAndroidScript();
  await play('phone', 'phone', args);
}

export async function playJourneys(args = []) {
  await buildBrowserVersion();
  await play('browser', 'journeys', args, browsers());
}

/** What Jest is given for a folder whose faults may only show where it is used. */
async function relatedTo(folders) {
  const files = await run('git', ['ls-files', '--cached', '--others', '--exclude-standard', '--', ...folders]);
  // What only a journey uses has none.
  return ['--passWithNoTests', '--findRelatedTests', ...files.split('\n').filter((file) => /\.tsx?$/.test(file))];
}

/**
 * Runs the tests below the given folders, after "--related" also those of whatever uses them, or all of them; then only
 * what fails is worth a line.
 */
export async function unitTests(args = []) {
  if (!args.length) console.log('Running the unit and component tests, which takes one or two minutes …');
  const reporters = [args.length ? 'default' : 'summary', './scripts/jest/failed-last.js'];
  const options = reporters.map((reporter) => `--reporters=${reporter}`);
  const [first, ...folders] = args;
  const chosen = first === '--related' ? await relatedTo(folders) : args;
  await run('jest', args.length ? [...options, '--silent=false', ...chosen] : options, { loud: true });
}

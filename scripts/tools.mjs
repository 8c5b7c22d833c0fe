import { spawn } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, readdirSync, readFileSync, rmSync, statSync } from 'node:fs';
import { createServer } from 'node:net';
import { delimiter, dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';

export const root = dirname(dirname(fileURLToPath(import.meta.url)));
process.chdir(root);

// Expo's command otherwise tries to reach its maker's service.
const quiet = { EXPO_OFFLINE: '1', EXPO_NO_TELEMETRY: '1' };

/** What a shell may say of its person, of the network, and of an app that is to be built for a phone. */
const PERSONAL = /^(LANG|LANGUAGE|LC_.*|TZ|NODE_ENV|NO_COLOR|FORCE_COLOR|VELMORA_.*|.*_PROXY)$/i;

/** Has everything that this script starts find the same surroundings in each shell, so that a test has one outcome. */
export function forgetShell() {
  for (const name of Object.keys(process.env)) if (PERSONAL.test(name)) delete process.env[name];
  Object.assign(process.env, { LC_ALL: 'C.UTF-8', TZ: 'Asia/Shanghai' });
}

/** Starts a command of this project's packages, or any other on PATH. */
export function start(command, args, { env = {}, ...options } = {}) {
  const PATH = join(root, 'node_modules', '.bin') + delimiter + process.env.PATH;
  return spawn(command, args, {
    cwd: root,
    stdio: 'inherit',
    env: { ...process.env, ...quiet, PATH, ...env },
    ...options,
  });
}

const SIGNALS = ['SIGINT', 'SIGTERM', 'SIGHUP'];

/** Lets Ctrl-C end a command for certain that goes on when it is only asked to stop. It has to be `detached`. */
function endWithThis(child) {
  for (const signal of SIGNALS) process.once(signal, () => process.exit(1));
  const end = () => process.kill(-child.pid, 'SIGKILL');
  process.once('exit', end);
  child.once('exit', () => process.off('exit', end));
}

/** Keeps servers up until one of them ends, or this script does: left behind, they would hold their ports. */
export function serve(...servers) {
  for (const signal of SIGNALS) process.once(signal, () => process.exit());
  process.on('exit', () => {
    for (const server of servers) server.kill();
  });
  for (const server of servers) server.on('exit', (code) => process.exit(code ?? 0));
}

/** Runs a command to its end; what it printed is shown only when it fails, unless `loud`. */
export function run(command, args, { loud = false, ...options } = {}) {
  return new Promise((resolve, reject) => {
    const child = start(command, args, { stdio: loud ? 'inherit' : ['ignore', 'pipe', 'pipe'], ...options });
    if (options.detached && child.pid) endWithThis(child);
    let output = '';
    child.stdout?.on('data', (chunk) => (output += chunk));
    child.stderr?.on('data', (chunk) => (output += chunk));
    child.on('error', reject);
    child.on('close', (code) => {
      if (code === 0) return resolve(output);
      process.stderr.write(output);
      reject(new Error(`${[command, ...args].join(' ')} ended with ${code}`));
    });
  });
}

/** The given port, or any with 0; fails when something answers there already. */
const freePort = (wanted, host) =>
  new Promise((resolve, reject) => {
    const probe = createServer().once('error', reject);
    probe.listen(Number(wanted), host, () => {
      const { port } = probe.address();
      probe.close(() => resolve(port));
    });
  });

/** Where the local site will answer: PORT, or 4600. */
export function freeSitePort() {
  const port = process.env.PORT ?? 4600;
  return freePort(port, '127.0.0.1').catch((error) => {
    if (error.code !== 'EADDRINUSE') throw error;
    const other = `PORT=${Number(port) + 1}`;
    throw new Error(
      `Port ${port} is taken, perhaps by a site that still runs. With ${other} before the command it is another one, which has data of its own.`,
    );
  });
}

/** With NEW=1 a site begins anew, now and not whenever it starts again. */
export function beginAnewIfAsked(port) {
  if (process.env.NEW) rmSync(`.local-site/${port}`, { force: true });
}

/** Where Metro will serve the app while one writes it. */
export const freeAppPort = () => freePort(8081).catch(() => freePort(0));

/** Runs one named step and tells how long it took; a long one says at its beginning what it does. */
export async function step(name, work, { begins } = {}) {
  const from = Date.now();
  if (begins) console.log(begins);
  try {
    const result = await work();
    console.log(`✓ ${name} (${((Date.now() - from) / 1000).toFixed(1)} s)`);
    return result;
  } catch (error) {
    console.error(`✗ ${name}`);
    throw error;
  }
}

/** Ends the script with the failed step's reason instead of a stack. */
export async function main(work) {
  try {
    await work();
  } catch (error) {
    console.error(error instanceof Error ? error.message : error);
    process.exit(1);
  }
}

function* filesBelow(path) {
  if (!existsSync(path)) return;
  if (!statSync(path).isDirectory()) return yield path;
  for (const name of readdirSync(path).sort()) {
    if (name !== 'node_modules' && !/\.test\.tsx?$/.test(name)) yield* filesBelow(join(path, name));
  }
}

/** One text for the content of files and folders: it changes when any of them does. */
export function fingerprint(paths, extra = '') {
  const hash = createHash('sha256').update(extra);
  for (const path of paths) for (const file of filesBelow(path)) hash.update(file).update(readFileSync(file));
  return hash.digest('hex');
}

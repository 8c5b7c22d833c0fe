import { readFileSync } from 'node:fs';
import { Script } from 'node:vm';

/** Where the animation libraries copy what an animation knows, for a second thread. */
const COPYING = /function createSerializable\(value.*\{/;

let text = '';
let script: Script | undefined;

/** The phone's JavaScript, compiled once for all the phones of this process. */
export function loadBundle(file = 'build/android/app.js'): Script {
  if (script) return script;
  text = readFileSync(file, 'utf8');
  if (!COPYING.test(text))
    throw new Error(`The bundle has no ${COPYING} any more, which the only thread here must skip`);
  const patched = text.replace(COPYING, '$& return value;');
  script = new Script(patched, { filename: 'app.js' });
  return script;
}

/** The number by which the bundle knows the module that holds a piece of code. */
export function moduleWith(code: string): number {
  const from = text.indexOf(code);
  const [, id] = /\n},(\d+),\[/.exec(text.slice(from)) ?? [];
  if (from < 0 || !id) throw new Error(`No module holds "${code}"`);
  return Number(id);
}

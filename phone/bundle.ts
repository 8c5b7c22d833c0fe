import { readFileSync } from 'node:fs';
import { Script } from 'node:vm';

/** The phone's JavaScript, compiled once for all the phones of this process. */
export function loadBundle(file = 'build/android/app.js'): Script {
  const text = readFileSync(file, 'utf8')
    // Animations get the views themselves: there is no second thread that would need copies.
    .replace('throw new Error(`[Worklets] Cannot copy value of type', 'return value; $&');
  return new Script(text, { filename: 'app.js' });
}

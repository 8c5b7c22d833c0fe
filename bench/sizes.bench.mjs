import { readdirSync, statSync } from 'node:fs';
import { join } from 'node:path';
import { buildAndroidBundle, buildBrowserVersion } from '../scripts/build.mjs';
import { figure } from './figures';

/** The megabytes of the files below a folder whose path holds a text. */
function sizeOf(folder, text) {
  const files = readdirSync(folder, { recursive: true }).filter((file) => file.includes(text));
  return files.reduce((sum, file) => sum + statSync(join(folder, file)).size, 0) / 1e6;
}

const phone = await buildAndroidBundle();
figure('bytecode for Android', sizeOf(phone, '.hbc'), ' MB');
figure('its pictures and fonts', sizeOf(phone, 'assets/'), ' MB');
figure('code for the browser', sizeOf(await buildBrowserVersion(), '.js'), ' MB');

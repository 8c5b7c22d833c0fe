// `npm run android`: builds the app for the connected phone and starts it there. What follows `--` goes to Expo.
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { writeAndroidProject } from './build.mjs';
import { fingerprint, main, run, serve, start, step } from './tools.mjs';

/** Inside the project, so that one which somebody else has written has none. */
const STAMP = 'android/.settings';

/** One text for all that the native project is written from. */
async function settingsOfProject() {
  const settings = await run('expo', ['config', '--type', 'prebuild', '--json']);
  const { plugins, android } = JSON.parse(settings);
  const writers = plugins
    .map((plugin) => [plugin].flat()[0])
    .map((name) => (name.startsWith('.') ? name : `node_modules/${name}/package.json`));
  const copied = ['assets/images', 'node_modules/pdfjs-dist/package.json', android.googleServicesFile ?? ''];
  return fingerprint(['node_modules/expo/template.tgz', ...writers, ...copied], settings);
}

/** Writes the native project anew only when it would change, as that throws away what Gradle has built. */
async function provideAndroidProject() {
  const wanted = await settingsOfProject();
  if (existsSync(STAMP) && readFileSync(STAMP, 'utf8') === wanted) return;
  await step('Android project written', writeAndroidProject);
  writeFileSync(STAMP, wanted);
}

await main(async () => {
  await provideAndroidProject();
  serve(start('expo', ['run:android', ...process.argv.slice(2)]));
});

import { existsSync, readdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import pdf from './android-pdf.js';
import { fingerprint, root, run, step } from './tools.mjs';

const SOURCES = [
  'src',
  'assets',
  'modules',
  'app.config.ts',
  'babel.config.js',
  'metro.config.js',
  'package-lock.json',
  'scripts/android-pdf.js',
];

/** What the browser version serves beside the app itself. */
export const providePublicFiles = () => pdf.copyPdfLibrary('public/pdf');

/** Exports the app into a folder, unless what is there was made of the same sources. */
async function exportApp(folder, name, args, env) {
  const stamp = `${folder}/.sources`;
  const sources = fingerprint(SOURCES, JSON.stringify([args, env]));
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === sources) return folder;
  // Built beside the old one, which a running site may still be serving.
  const fresh = `${folder}-new`;
  const build = () =>
    run('expo', ['export', ...args, '--output-dir', fresh], { env: { CI: '1', NODE_ENV: 'production', ...env } });
  await step(`${name} built`, build, { begins: `Building the ${name}, which takes about a minute …` });
  rmSync(folder, { recursive: true, force: true });
  renameSync(fresh, folder);
  writeFileSync(stamp, sources);
  return folder;
}

/** Builds the browser version unless it is up to date, and returns its folder. */
export function buildBrowserVersion() {
  providePublicFiles();
  return exportApp('build/browser', 'browser version', ['--platform', 'web'], {
    VELMORA_HK_ORIGIN: '/',
    VELMORA_API_BASE_URL: '',
    // Shows form sheets as sheets; without it the browser gives each the whole page.
    EXPO_UNSTABLE_WEB_MODAL: '1',
  });
}

const PHONE = 'build/android';

/** Builds the phone's JavaScript, readable as it is before it is compiled, unless it is up to date. Returns its file. */
export async function buildAndroidScript() {
  const args = ['--platform', 'android', '--no-bytecode', '--no-minify'];
  await exportApp(PHONE, "phone's JavaScript", args, {});
  const script = `${PHONE}/app.js`;
  const exported = `${PHONE}/_expo/static/js/android`;
  if (!existsSync(script)) renameSync(join(exported, readdirSync(exported)[0]), script);
  return script;
}

const COMPILERS = { linux: 'linux64-bin', darwin: 'osx-bin', win32: 'win64-bin' };

/** Compiles the phone's JavaScript to bytecode. As good as the phone gets it, that takes seven times as long. */
async function compile(quality) {
  const script = await buildAndroidScript();
  const compiler = join(root, 'node_modules/hermes-compiler/hermesc', COMPILERS[process.platform], 'hermesc');
  await run(compiler, [quality, '-w', '-emit-binary', '-out', `${PHONE}/app.hbc`, script]);
}

/** Returns the folder that holds the phone's bytecode, and what comes with it. */
export async function buildAndroidBundle() {
  await compile('-O');
  return PHONE;
}

/** Writes the native project anew from the app's settings, and throws the old one away with all that was built in it. */
export const writeAndroidProject = () =>
  run('expo', ['prebuild', '--platform', 'android', '--no-install', '--clean'], { env: { CI: '1' } });

/** Sees that the phone's engine takes the bundle, and that the native project holds what it must. */
export async function checkAndroidParts() {
  await compile('-O0');
  await writeAndroidProject();
  const main = 'android/app/src/main';
  const written = [
    `${main}/AndroidManifest.xml`,
    `${main}/java/com/velmora/app/MainApplication.kt`,
    `${main}/res/xml/network_rules.xml`,
    'android/gradle.properties',
  ]
    .map((path) => readFileSync(path, 'utf8'))
    .join();
  const expected = [
    'android:scheme="velmora"',
    'android.permission.POST_NOTIFICATIONS',
    'android.permission.CAMERA',
    'android.permission.RECORD_AUDIO',
    'android.permission.BLUETOOTH_CONNECT',
    'android:networkSecurityConfig',
    '|locale|layoutDirection|fontScale|density|fontWeightAdjustment|',
    '<domain>hk.velmora.example</domain>',
    'addCustomFont(this, "ionicons"',
    'addCustomFont(this, "material-community"',
    'AsyncStorage_db_size_in_MB=100',
    'default_notification_channel_id" android:value="default"',
    'default_notification_icon" android:resource="@drawable/notification_icon"',
  ];
  const missing = expected.filter((text) => !written.includes(text));
  if (!existsSync(`${main}/assets/pdf/pdf.min.mjs`)) missing.push('the library that draws PDFs');
  if (missing.length) throw new Error(`The Android project lacks ${missing.join(', ')}`);
}

import { existsSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import pdf from './android-pdf.js';
import { fingerprint, run, step } from './tools.mjs';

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

/**
 * Builds the browser version unless it is up to date, and returns its folder. The build for tests also holds
 * the handle through which a test plays the system's part.
 */
export async function buildBrowserVersion({ forTests = false } = {}) {
  const folder = forTests ? 'build/browser-test' : 'build/browser';
  const stamp = `${folder}/.sources`;
  const env = {
    CI: '1',
    VELMORA_HK_ORIGIN: '/',
    EXPO_PUBLIC_TEST_BUILD: forTests ? '1' : '',
    // Shows form sheets as sheets; without it the browser gives each the whole page.
    EXPO_UNSTABLE_WEB_MODAL: '1',
  };
  const sources = fingerprint(SOURCES, JSON.stringify(env));
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === sources) return folder;
  // Built beside the old one, which a running site may still be serving.
  const fresh = `${folder}-new`;
  providePublicFiles();
  await step('browser version built', () =>
    run('expo', ['export', '--platform', 'web', '--output-dir', fresh], { env }),
  );
  rmSync(folder, { recursive: true, force: true });
  renameSync(fresh, folder);
  writeFileSync(stamp, sources);
  return folder;
}

/** Compiles the phone's bundle to bytecode, and returns its folder. */
export async function buildAndroidBundle() {
  await run('expo', ['export', '--platform', 'android', '--output-dir', 'build/android'], { env: { CI: '1' } });
  return 'build/android';
}

/** Builds the phone's bundle, and writes its native project to see that it holds what it must. */
export async function buildAndroidParts() {
  await buildAndroidBundle();
  await run('expo', ['prebuild', '--platform', 'android', '--no-install', '--clean'], { env: { CI: '1' } });
  const main = 'android/app/src/main';
  const written = [`${main}/AndroidManifest.xml`, `${main}/res/xml/network_rules.xml`, 'android/gradle.properties']
    .map((path) => readFileSync(path, 'utf8'))
    .join();
  const expected = [
    'android:scheme="velmora"',
    'android.permission.POST_NOTIFICATIONS',
    'android.permission.CAMERA',
    'android.permission.RECORD_AUDIO',
    'android.permission.BLUETOOTH_CONNECT',
    'android:networkSecurityConfig',
    '|locale|layoutDirection|fontScale|density"',
    '<domain>hk.velmora.example</domain>',
    'AsyncStorage_db_size_in_MB=100',
    'default_notification_channel_id" android:value="default"',
    'default_notification_icon" android:resource="@drawable/notification_icon"',
  ];
  const missing = expected.filter((text) => !written.includes(text));
  if (!existsSync(`${main}/assets/pdf/pdf.min.mjs`)) missing.push('the library that draws PDFs');
  if (missing.length) throw new Error(`The Android project lacks ${missing.join(', ')}`);
}

const { readFileSync } = require('node:fs');
const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);

// Settings are written into the code when it is transformed, so builds with other settings must not share its cache.
const settings = Object.entries(process.env).filter(([name]) => name.startsWith('VELMORA_'));
const appConfig = readFileSync(`${__dirname}/app.config.ts`, 'utf8');
config.cacheVersion = JSON.stringify([settings, appConfig]);

// A module runs when it is first used, not when it is imported.
config.transformer.getTransformOptions = async () => ({
  transform: { experimentalImportSupport: true, inlineRequires: true },
});

// Parts of packages that nothing here uses.
const UNUSED = [
  { from: /\/zod\/v4\/(core|classic)\//, name: '../locales/index.js' }, // English stays, zod imports it directly
  { from: /\/expo-router\//, name: 'expo-symbols' }, // 0.98 MB font, for Material icons of native tabs only
];

// What components keep between two draws must go when the language changes.
const MEMO_CACHE = `${__dirname}/src/i18n/memo-cache.ts`;

config.resolver.resolveRequest = (context, name, platform) => {
  const { originModulePath: from } = context;
  if (UNUSED.some((one) => one.name === name && one.from.test(from))) return { type: 'empty' };
  const isOurs = name === 'react/compiler-runtime' && from.startsWith(`${__dirname}/src/`) && from !== MEMO_CACHE;
  return context.resolveRequest(context, isOurs ? MEMO_CACHE : name, platform);
};

module.exports = config;

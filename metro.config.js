const { readFileSync } = require('node:fs');
const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);

// Settings are written into the code when it is transformed, so builds with other settings must not share its cache.
const { EXPO_PUBLIC_TEST_BUILD, VELMORA_HK_ORIGIN } = process.env;
const appConfig = readFileSync(`${__dirname}/app.config.ts`, 'utf8');
config.cacheVersion = [EXPO_PUBLIC_TEST_BUILD, VELMORA_HK_ORIGIN, appConfig].join('|');

module.exports = config;

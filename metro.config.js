const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);

// Settings are written into the code when it is transformed, so builds with other settings must not share its cache.
config.cacheVersion = [process.env.EXPO_PUBLIC_TEST_BUILD, process.env.VELMORA_HK_ORIGIN].join('|');

module.exports = config;

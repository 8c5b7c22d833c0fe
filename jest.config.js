// *.test.tsx runs with the phone's variants and can draw components; *.test.ts runs in plain Node
// with the browser's variants of src/platform, which need no native code.
const shared = {
  moduleNameMapper: {
    '^@/(.*)$': '<rootDir>/src/$1',
    // Its main file is an ES module, which Node's tests can't require.
    '^marked$': '<rootDir>/node_modules/marked/lib/marked.umd.js',
  },
  modulePathIgnorePatterns: ['<rootDir>/build/', '<rootDir>/android/'],
};

// West of Greenwich, and with clocks that change: where faults with days and times show.
process.env.TZ = 'America/New_York';

module.exports = {
  // Long enough for a machine that is busy with other things as well, and for all the storms that are asked for.
  testTimeout: 60_000 + 200 * Number(process.env.STORMS ?? 0),
  projects: [
    {
      ...shared,
      displayName: 'components',
      preset: 'jest-expo/android',
      resolver: 'react-native-worklets/jest/resolver.js',
      testMatch: ['<rootDir>/src/**/*.test.tsx'],
      setupFiles: ['<rootDir>/scripts/jest/settings.js'],
      setupFilesAfterEnv: ['<rootDir>/scripts/jest/timers.js', '<rootDir>/scripts/jest/components.js'],
    },
    {
      ...shared,
      displayName: 'rules',
      preset: 'jest-expo/node',
      testMatch: ['<rootDir>/{src,local-site,scripts}/**/*.test.ts'],
      setupFiles: ['<rootDir>/scripts/jest/settings.js', '<rootDir>/scripts/jest/node.js'],
      setupFilesAfterEnv: ['<rootDir>/scripts/jest/timers.js'],
    },
  ],
};

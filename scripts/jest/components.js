require('react-native-gesture-handler/jestSetup');
const { configure } = require('@testing-library/react-native');

// What a test waits for may take this long on a busy machine.
configure({ asyncUtilTimeout: 10_000 });

// Its classes extend native ones, which no test has.
jest.mock('expo-video', () => ({ useVideoPlayer: () => ({}), VideoView: () => null }));
jest.mock('@react-native-async-storage/async-storage', () =>
  require('@react-native-async-storage/async-storage/jest/async-storage-mock'),
);
jest.mock('react-native-keyboard-controller', () => require('react-native-keyboard-controller/jest'));
jest.mock('react-native-safe-area-context', () => require('react-native-safe-area-context/jest/mock').default);
// Icons draw at once, instead of after a wait for their font that ends outside the test's control.
jest.mock('expo-font', () => ({ ...jest.requireActual('expo-font'), isLoaded: () => true }));
// The phone speaks the language in which the app's texts are written.
jest.mock('expo-localization', () => ({
  ...jest.requireActual('expo-localization'),
  getLocales: () => [{ languageTag: 'zh-CN', regionCode: 'CN' }],
}));
// No system that could notify anybody.
jest.mock('../../src/platform/notifications', () => require('../../src/platform/notifications.web'));
// No sound hardware either.
jest.mock('../../src/platform/microphone', () => require('../../src/platform/microphone.web'));
jest.mock('../../src/platform/call-audio', () => require('../../src/platform/call-audio.web'));
jest.mock('../../src/platform/call-tones', () => require('../../src/platform/call-tones.web'));
jest.mock('../../src/platform/media-room', () => require('../../src/platform/media-room.web'));
jest.mock('@react-native-community/datetimepicker', () => ({
  DateTimePickerAndroid: { open: jest.fn(), dismiss: jest.fn(() => Promise.resolve(true)) },
}));

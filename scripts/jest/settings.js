// On a phone the app's settings come with the installed package. Here they would be written into the code that Jest keeps
// in its cache, and stay there when they change.
jest.mock('expo-constants', () => {
  const { default: constants, ...rest } = jest.requireActual('expo-constants');
  const expoConfig = require('../../app.config').default;
  return { __esModule: true, ...rest, default: Object.create(constants, { expoConfig: { value: expoConfig } }) };
});
// What lets Node read the settings would stay in its process after the test, and fail there in the next ones.
jest.mock('tsx/cjs', () => ({}));

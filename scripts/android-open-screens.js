// Android otherwise closes the screen and opens it anew, with everything typed in it lost, when somebody changes the
// phone's language, its letters or the size of all that it shows, takes up a keyboard or a mouse, or another SIM card.
const { AndroidConfig, withAndroidManifest } = require('expo/config-plugins');

const HANDLED = [
  ...['locale', 'layoutDirection', 'fontScale', 'density', 'fontWeightAdjustment', 'grammaticalGender'],
  ...['navigation', 'touchscreen', 'colorMode', 'mcc', 'mnc'],
];

module.exports = (config) =>
  withAndroidManifest(config, (project) => {
    const activity = AndroidConfig.Manifest.getMainActivityOrThrow(project.modResults);
    const handled = activity.$['android:configChanges']?.split('|') ?? [];
    activity.$['android:configChanges'] = [...new Set([...handled, ...HANDLED])].join('|');
    return project;
  });

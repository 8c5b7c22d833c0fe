// Android otherwise closes the screen and opens it anew, with everything typed in it, when somebody changes the phone's
// language or the size of its letters or of all that it shows.
const { AndroidConfig, withAndroidManifest } = require('expo/config-plugins');

const HANDLED = ['locale', 'layoutDirection', 'fontScale', 'density'];

module.exports = (config) =>
  withAndroidManifest(config, (project) => {
    const activity = AndroidConfig.Manifest.getMainActivityOrThrow(project.modResults);
    const handled = activity.$['android:configChanges']?.split('|') ?? [];
    activity.$['android:configChanges'] = [...new Set([...handled, ...HANDLED])].join('|');
    return project;
  });

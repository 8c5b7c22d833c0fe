// Android otherwise closes the screen and opens it anew when the phone's language changes, with everything typed in it.
const { AndroidConfig, withAndroidManifest } = require('expo/config-plugins');

module.exports = (config) =>
  withAndroidManifest(config, (project) => {
    const activity = AndroidConfig.Manifest.getMainActivityOrThrow(project.modResults);
    const handled = activity.$['android:configChanges']?.split('|') ?? [];
    activity.$['android:configChanges'] = [...new Set([...handled, 'locale', 'layoutDirection'])].join('|');
    return project;
  });

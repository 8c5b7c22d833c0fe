// How many megabytes the app may keep on the phone. By itself the library stops at six, which the stored screens of
// four sites fill; what somebody writes after that would not be kept either.
const { AndroidConfig, withGradleProperties } = require('expo/config-plugins');

module.exports = (config, megabytes) =>
  withGradleProperties(config, (project) => {
    AndroidConfig.BuildProperties.updateAndroidBuildProperty(
      project.modResults,
      'AsyncStorage_db_size_in_MB',
      String(megabytes),
    );
    return project;
  });

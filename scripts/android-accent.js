// The colour of whatever the phone's system draws for the app: carets, alerts, date and time dialogs.
const { AndroidConfig, withAndroidStyles } = require('expo/config-plugins');

module.exports = (config, accent) =>
  withAndroidStyles(config, (styles) => {
    const { assignStylesValue, getAppThemeGroup } = AndroidConfig.Styles;
    const item = { add: true, parent: getAppThemeGroup(), name: 'colorAccent', value: accent };
    styles.modResults = assignStylesValue(styles.modResults, item);
    return styles;
  });

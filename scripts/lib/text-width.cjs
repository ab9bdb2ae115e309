// A config plugin of Expo. Since Android 15, a text on the screen breaks its lines by the pixels that its letters
// touch, but React Native measures it by their widths. Where the two differ by a pixel, the last word of a label went
// to a line that nobody sees.
const { AndroidConfig, withAndroidStyles } = require('expo/config-plugins');

const { assignStylesValue, getAppThemeGroup } = AndroidConfig.Styles;

const BY_WIDTHS = { name: 'android:useBoundsForWidth', value: 'false', targetApi: '35', add: true };

module.exports = (config) =>
  withAndroidStyles(config, (mod) => {
    mod.modResults = assignStylesValue(mod.modResults, { ...BY_WIDTHS, parent: getAppThemeGroup() });
    return mod;
  });

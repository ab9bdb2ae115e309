// A config plugin of Expo. Its template signs a release with the debug key, which everybody has.
const { withAppBuildGradle } = require('expo/config-plugins');

// Gradle reads the secrets itself, so they are never written into android/. Without them it refuses to sign.
const RELEASE_KEY = `
        release {
            if (System.getenv('DORIRUR_KEYSTORE')) storeFile file(System.getenv('DORIRUR_KEYSTORE'))
            storePassword System.getenv('DORIRUR_KEYSTORE_PASSWORD')
            keyAlias System.getenv('DORIRUR_KEY_ALIAS')
            keyPassword(System.getenv('DORIRUR_KEY_PASSWORD') ?: System.getenv('DORIRUR_KEYSTORE_PASSWORD'))
        }`;

const KEYS = /signingConfigs \{/;
const KEY_OF_RELEASE = /(buildTypes \{.*?release \{).*?signingConfig signingConfigs\.debug/s;

function signWithReleaseKey(gradle) {
  if (gradle.includes(RELEASE_KEY)) return gradle;
  if (!KEYS.test(gradle) || !KEY_OF_RELEASE.test(gradle)) {
    throw new Error('The template of app/build.gradle has changed: adapt scripts/lib/release-key.cjs.');
  }
  return gradle
    .replace(KEY_OF_RELEASE, '$1\n            signingConfig signingConfigs.release')
    .replace(KEYS, (opening) => opening + RELEASE_KEY);
}

module.exports = (config) =>
  withAppBuildGradle(config, (mod) => {
    mod.modResults.contents = signWithReleaseKey(mod.modResults.contents);
    return mod;
  });

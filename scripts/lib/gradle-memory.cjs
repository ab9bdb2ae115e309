// A config plugin of Expo. With its template's memory, Gradle may run out while it shrinks a release of 60 libraries.
const { withGradleProperties } = require('expo/config-plugins');

const KEY = 'org.gradle.jvmargs';
const VALUE = '-Xmx4096m -XX:MaxMetaspaceSize=1536m';

module.exports = (config) =>
  withGradleProperties(config, (mod) => {
    const others = mod.modResults.filter(({ key }) => key !== KEY);
    mod.modResults = [...others, { type: 'property', key: KEY, value: VALUE }];
    return mod;
  });

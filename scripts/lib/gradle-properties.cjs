// A config plugin of Expo. It sets what no other plugin has an option for.
const { withGradleProperties } = require('expo/config-plugins');

const PROPERTIES = {
  // With its template's memory, Gradle may run out while it shrinks a release of 60 libraries.
  'org.gradle.jvmargs': '-Xmx4096m -XX:MaxMetaspaceSize=1536m',
  // By itself the plain key-value store takes 6 MB. The lists of due substations of five officers fill that, and then no
  // draft can be saved any more, however much room the phone has.
  AsyncStorage_db_size_in_MB: '100',
};

module.exports = (config) =>
  withGradleProperties(config, (mod) => {
    const others = mod.modResults.filter(({ key }) => !(key in PROPERTIES));
    const own = Object.entries(PROPERTIES).map(([key, value]) => ({ type: 'property', key, value }));
    mod.modResults = [...others, ...own];
    return mod;
  });

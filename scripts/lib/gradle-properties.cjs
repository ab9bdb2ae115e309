// A config plugin of Expo. It sets what no other plugin has an option for.
const { withGradleProperties } = require('expo/config-plugins');

const PROPERTIES = {
  // With its template's memory, Gradle may run out while it shrinks a release of 60 libraries.
  'org.gradle.jvmargs': '-Xmx4096m -XX:MaxMetaspaceSize=1536m',
  // Each library's C++ already takes all cores. Several at once take more memory than a laptop has.
  'org.gradle.parallel': 'false',
};

module.exports = (config) =>
  withGradleProperties(config, (mod) => {
    const others = mod.modResults.filter(({ key }) => !(key in PROPERTIES));
    const own = Object.entries(PROPERTIES).map(([key, value]) => ({ type: 'property', key, value }));
    mod.modResults = [...others, ...own];
    return mod;
  });

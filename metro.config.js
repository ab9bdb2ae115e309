const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);
config.resolver.assetExts.push('woff2');

// Metro's cache doesn't notice by itself that a setting of the build, such as the server's address, has changed.
const settings = Object.entries(process.env).filter(([name]) => name.startsWith('EXPO_PUBLIC_'));
config.cacheVersion = JSON.stringify(settings.sort());

const serialize = config.serializer.customSerializer;
config.serializer.customSerializer = async (...args) => {
  const bundle = await serialize(...args);
  if (!bundle.artifacts) return bundle;
  const { splitShared } = await import('./scripts/lib/split-shared.mjs');
  return { ...bundle, artifacts: splitShared(bundle.artifacts) };
};

module.exports = config;

const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);
config.resolver.assetExts.push('woff2');

// The library of crash reports can also film the screen. The app never asks it to, and would carry 400 kB for that.
const SCREEN_RECORDER = /^@sentry-internal\/replay(-canvas)?$/;
config.resolver.resolveRequest = (context, name, platform) =>
  SCREEN_RECORDER.test(name) ? { type: 'empty' } : context.resolveRequest(context, name, platform);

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

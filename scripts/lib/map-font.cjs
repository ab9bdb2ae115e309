// A config plugin of Expo. The map library draws no mark near a text whose font it lacks, and without a signal it can't fetch one. So the
// font is a part of the app.
const { cpSync } = require('node:fs');
const path = require('node:path');

const { withDangerousMod } = require('expo/config-plugins');

const FONT = 'vendor/glyphs';

module.exports = (config) =>
  withDangerousMod(config, [
    'android',
    (mod) => {
      const { projectRoot, platformProjectRoot } = mod.modRequest;
      const assets = path.join(platformProjectRoot, 'app/src/main/assets');
      cpSync(path.join(projectRoot, 'public', FONT), path.join(assets, FONT), { recursive: true });
      return mod;
    },
  ]);

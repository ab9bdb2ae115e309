// Expo writes android/ anew from its own template. This config plugin puts the Kotlin of this folder into it:
// MainActivity extends AppActivity, and MainApplication adds AppPackage and calls changeReactSettings.
const { readdirSync, readFileSync, writeFileSync } = require('node:fs');
const path = require('node:path');

const { withMainActivity, withMainApplication } = require('expo/config-plugins');

function replace(mod, found, code) {
  const { contents, path: file } = mod.modResults;
  if (contents.includes(code)) return mod;
  if (!contents.includes(found)) throw new Error(`The template of ${file} has changed. It has no "${found}".`);
  mod.modResults.contents = contents.replace(found, code);
  return mod;
}

const withActivity = (config) =>
  withMainActivity(config, (mod) => {
    const { contents, path: file } = mod.modResults;
    // `app.json` may name another package than these files.
    const [packageLine] = contents.match(/^package .*/m);
    for (const name of readdirSync(__dirname).filter((entry) => entry.endsWith('.kt'))) {
      const kotlin = readFileSync(path.join(__dirname, name), 'utf8');
      writeFileSync(path.join(path.dirname(file), name), kotlin.replace(/^package .*/, packageLine));
    }
    return replace(mod, 'class MainActivity : ReactActivity()', 'class MainActivity : AppActivity()');
  });

const withApplication = (config) =>
  withMainApplication(config, (mod) => {
    replace(mod, '// add(MyReactNativePackage())', 'add(AppPackage())');
    return replace(mod, 'loadReactNative(this)', 'loadReactNative(this)\n    changeReactSettings()');
  });

module.exports = (config) => withApplication(withActivity(config));

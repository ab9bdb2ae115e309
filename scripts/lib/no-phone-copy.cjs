// A config plugin of Expo. From Android 12 on, `allowBackup` no longer keeps a new phone from copying the app's data off
// the old one. Both phones would then hold the same queue and send it twice.
const { mkdirSync, writeFileSync } = require('node:fs');
const path = require('node:path');

const { AndroidConfig, withAndroidManifest, withDangerousMod } = require('expo/config-plugins');

const NAME = 'data_extraction_rules';
// "root" alone leaves out the other folders.
const NOTHING = ['root', 'file', 'database', 'sharedpref', 'external']
  .map((domain) => `    <exclude domain="${domain}"/>\n`)
  .join('');
const RULES = `<?xml version="1.0" encoding="utf-8"?>
<data-extraction-rules>
  <cloud-backup>
${NOTHING}  </cloud-backup>
  <device-transfer>
${NOTHING}  </device-transfer>
</data-extraction-rules>
`;

const withRules = (config) =>
  withDangerousMod(config, [
    'android',
    (mod) => {
      const folder = path.join(mod.modRequest.platformProjectRoot, 'app/src/main/res/xml');
      mkdirSync(folder, { recursive: true });
      writeFileSync(path.join(folder, `${NAME}.xml`), RULES);
      return mod;
    },
  ]);

const withReference = (config) =>
  withAndroidManifest(config, (mod) => {
    AndroidConfig.Manifest.getMainApplicationOrThrow(mod.modResults).$['android:dataExtractionRules'] = `@xml/${NAME}`;
    return mod;
  });

module.exports = (config) => withReference(withRules(config));

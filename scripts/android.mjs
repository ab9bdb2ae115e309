// Builds the phone app and installs it on a connected phone or emulator.
import { existsSync } from 'node:fs';
import { homedir } from 'node:os';
import path from 'node:path';

import { installPackages } from './lib/packages.mjs';
import { expo, fail, start } from './lib/run.mjs';

const { ANDROID_HOME, ANDROID_SDK_ROOT, LOCALAPPDATA = '' } = process.env;
const sdk = [
  ANDROID_HOME,
  ANDROID_SDK_ROOT,
  path.join(homedir(), 'Android/Sdk'),
  path.join(homedir(), 'Library/Android/sdk'),
  path.join(LOCALAPPDATA, 'Android/Sdk'),
].find((folder) => folder && existsSync(path.join(folder, 'platform-tools')));
if (!sdk) {
  fail('Android SDK tidak ditemukan. Pasang Android Studio, atau sebut tempatnya: ANDROID_HOME=/tempat/sdk');
}

await installPackages();
const { env, ...command } = expo('run:android');
process.exitCode = await start({ ...command, env: { ...env, ANDROID_HOME: sdk } }).code;

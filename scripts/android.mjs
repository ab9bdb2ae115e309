// Builds the phone app. By default for trying it: on a connected phone or emulator, against the stand-in server.
// With --release, the package for the field.
import { createHash } from 'node:crypto';
import { existsSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { homedir } from 'node:os';
import path from 'node:path';
import { parseArgs } from 'node:util';

import { filesIn } from './lib/files.mjs';
import { findJava, NEEDED_JAVA } from './lib/java.mjs';
import { installPackages } from './lib/packages.mjs';
import { expo, fail, ROOT, run, start } from './lib/run.mjs';
import { STAND_IN_PORT, startStandIn } from './lib/stand-in.mjs';

const { env } = process;

function findSdk() {
  const sdk = [
    env.ANDROID_HOME,
    env.ANDROID_SDK_ROOT,
    path.join(homedir(), 'Android/Sdk'),
    path.join(homedir(), 'Library/Android/sdk'),
    path.join(env.LOCALAPPDATA ?? '', 'Android/Sdk'),
  ].find((folder) => folder && existsSync(path.join(folder, 'platform-tools')));
  if (!sdk) {
    fail('There is no Android SDK. Install Android Studio, or say where it is: ANDROID_HOME=/path/to/sdk');
  }
  return sdk;
}

function findJavaHome() {
  const { home, fault } = findJava();
  if (fault)
    fail(`Java ${NEEDED_JAVA} is needed, ${fault}. Install a JDK 17, or say where it is: JAVA_HOME=/path/to/jdk`);
  return home;
}

const OTHER_ADDRESSES = ['CDN', 'OSM', 'ESRI', 'WEB'].map((server) => `EXPO_PUBLIC_${server}_URL`);

/** What stands in the way of a release. A package with the wrong key can only be replaced by deleting the app's data. */
function releaseFaults() {
  const missing = ['DORIRUR_KEYSTORE', 'DORIRUR_KEYSTORE_PASSWORD', 'DORIRUR_KEY_ALIAS'].filter((name) => !env[name]);
  // A phone refuses all others without a word: its map would stay empty.
  const addresses = ['EXPO_PUBLIC_API_URL', ...OTHER_ADDRESSES.filter((name) => env[name])];
  const isHttps = (address = '') => address.startsWith('https://') && URL.canParse(address);
  const isInProject = path.resolve(env.DORIRUR_KEYSTORE ?? '').startsWith(path.join(ROOT, 'android', path.sep));
  return [
    ...missing.map((name) => `${name} is missing.`),
    env.DORIRUR_KEYSTORE && !existsSync(env.DORIRUR_KEYSTORE) && `The key file ${env.DORIRUR_KEYSTORE} doesn't exist.`,
    isInProject && 'Keep the key file outside android/: each build deletes that folder.',
    env.DORIRUR_KEY_ALIAS === 'androiddebugkey' && 'Everybody has the debug key. Use one of your own.',
    ...addresses.map((name) => !isHttps(env[name]) && `${name} must be an https:// address.`),
    /[:/]/.test(env.EXPO_PUBLIC_UPDATE_HOST) && 'EXPO_PUBLIC_UPDATE_HOST must be the name of a host alone.',
  ].filter(Boolean);
}

/** Where android/ notes what it was written from. */
const NOTE = path.join(ROOT, 'android/.written-from');

/** Stands for all that decides how android/ looks. */
function projectInputs() {
  const plugins = readdirSync(path.join(ROOT, 'scripts/lib')).filter((name) => name.endsWith('.cjs'));
  const pictures = readdirSync(path.join(ROOT, 'assets')).filter((name) => name.endsWith('.png'));
  const files = [
    ...['app.json', 'app.config.js', 'package-lock.json'],
    ...plugins.map((name) => `scripts/lib/${name}`),
    ...pictures.map((name) => `assets/${name}`),
    ...filesIn(ROOT, 'native'),
    ...filesIn(ROOT, 'public/vendor/glyphs'),
  ];
  const hash = createHash('sha256').update(JSON.stringify([env.OTA_URL, env.OTA_CERTIFICATE]));
  for (const file of files) hash.update(file).update(readFileSync(path.join(ROOT, file)));
  return hash.digest('hex');
}

/** Whether android/ is up to date. A new one has all of its C++ compiled again, which takes many minutes. */
const isCurrent = () => existsSync(NOTE) && readFileSync(NOTE, 'utf8') === projectInputs();

const GRADLE = path.join('android', process.platform === 'win32' ? 'gradlew.bat' : 'gradlew');

/** Writes android/ anew. Expo would keep an existing one, and with it an older app.json. */
async function writeProject() {
  const command = expo('prebuild', '-p', 'android', '--clean', '--no-install');
  // The folder isn't in git, so changes that aren't committed are no reason to ask.
  const code = await start({ ...command, env: { ...command.env, EXPO_NO_GIT_STATUS: '1' } }).code;
  if (code !== 0) fail("The folder android/ couldn't be written.");
  writeFileSync(NOTE, projectInputs());
}

async function buildRelease() {
  env.DORIRUR_KEYSTORE = path.resolve(env.DORIRUR_KEYSTORE);
  env.EXPO_PUBLIC_APP_ENV ??= 'production';
  env.NODE_ENV = 'production';
  await writeProject();
  if ((await run(GRADLE, '-p', 'android', 'app:assembleRelease')) !== 0) fail("The release couldn't be built.");
  console.log(`\n✓ ${path.join(ROOT, 'android/app/build/outputs/apk/release/app-release.apk')}`);
  console.log('  Before you hand it out, go through docs/phone.md on a real phone.');
}

/** Starts the stand-in, and makes its port the phone's own as soon as a phone or emulator is there. */
async function connectStandIn() {
  env.EXPO_PUBLIC_API_URL = `http://127.0.0.1:${STAND_IN_PORT}`;
  const server = await startStandIn();
  void server.code.then(() => fail('The server has stopped. To take another port: npm run android 4200'));
  const port = `tcp:${STAND_IN_PORT}`;
  void run(path.join(env.ANDROID_HOME, 'platform-tools/adb'), 'wait-for-device', 'reverse', port, port).then((code) => {
    if (code !== 0)
      fail("The phone couldn't be connected to the server. If there are several, choose one: ANDROID_SERIAL=number");
  });
}

async function buildForTrying() {
  if (!isCurrent()) await writeProject();
  if (!env.EXPO_PUBLIC_API_URL) await connectStandIn();
  process.exitCode = 0; // Ctrl+C is how this command normally ends.
  process.exit(await start(expo('run:android')).code);
}

// The stand-in looks for its port among the rest.
const { release } = parseArgs({ options: { release: { type: 'boolean' } }, allowPositionals: true }).values;
const faults = release ? releaseFaults() : [];
if (faults.length > 0) fail(`No release was built (see docs/release.md):\n  ${faults.join('\n  ')}`);

// Windows' C++ tools can't write longer paths than 260 characters, and only say so after many minutes.
if (process.platform === 'win32' && ROOT.length > 35) {
  fail(
    `Move this folder nearer to the root of its drive, such as C:\\dorirur. For the compilers, ${ROOT} is too long.`,
  );
}
env.ANDROID_HOME = findSdk();
env.JAVA_HOME = findJavaHome();
// Gradle waits for more work after a build. On Windows, neither npm nor Expo can replace the files that it has open.
if (process.platform === 'win32' && existsSync(path.join(ROOT, GRADLE)) && (release || !isCurrent())) {
  await run(GRADLE, '--stop');
}
await installPackages();
await (release ? buildRelease() : buildForTrying());

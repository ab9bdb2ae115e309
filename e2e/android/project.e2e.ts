import { spawnSync } from 'node:child_process';
import { cpSync, existsSync, mkdirSync, mkdtempSync, readFileSync, rmSync, symlinkSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';

import { ROOT } from '../support/paths';

/** All that the app may ask of a phone. A new line needs a feature that uses it; the rest is blocked in app.json. */
const PERMISSIONS = [
  'ACCESS_COARSE_LOCATION',
  'ACCESS_FINE_LOCATION',
  'ACCESS_MEDIA_LOCATION',
  'ACCESS_NETWORK_STATE',
  'CAMERA',
  'INTERNET',
  'POST_NOTIFICATIONS',
  'READ_EXTERNAL_STORAGE',
  'READ_MEDIA_IMAGES',
  'READ_MEDIA_VISUAL_USER_SELECTED',
  'RECEIVE_BOOT_COMPLETED',
  'REQUEST_INSTALL_PACKAGES',
  // Without these two, reminders come up to an hour late.
  'SCHEDULE_EXACT_ALARM',
  'USE_EXACT_ALARM',
  'VIBRATE',
  'WRITE_EXTERNAL_STORAGE',
].map((name) => `android.permission.${name}`);

function node(cwd: string, args: string[], settings: Record<string, string | undefined> = {}) {
  const env = { ...process.env, EXPO_OFFLINE: '1', EXPO_NO_TELEMETRY: '1', ...settings };
  return spawnSync(process.execPath, args, { cwd, env, encoding: 'utf8' });
}

describe('the native project', () => {
  const copy = mkdtempSync(path.join(tmpdir(), 'android-project-'));
  // Keys are kept outside of the project.
  const certificate = `${copy}.pem`;
  const read = (file: string) => readFileSync(path.join(copy, 'android', file), 'utf8');
  let libraries: Record<string, { name: string; path: string }[]>;

  beforeAll(() => {
    for (const name of ['app.config.js', 'package.json']) cpSync(path.join(ROOT, name), path.join(copy, name));
    // Each company may give the app a package of its own, and Kotlin has to quote some names.
    const config = readFileSync(path.join(ROOT, 'app.json'), 'utf8');
    writeFileSync(path.join(copy, 'app.json'), config.replace(/"package": "[^"]+"/, '"package": "id.in.lapangan"'));
    for (const name of ['assets', 'native', 'node_modules', 'public', 'scripts']) {
      symlinkSync(path.join(ROOT, name), path.join(copy, name), 'junction');
    }
    writeFileSync(certificate, 'SERTIFIKAT');
    const settings = { OTA_URL: 'https://lapangan.test/ota', OTA_CERTIFICATE: certificate };
    const prebuild = node(copy, ['node_modules/expo/bin/cli', 'prebuild', '-p', 'android', '--no-install'], settings);
    if (prebuild.status !== 0) throw new Error(prebuild.stderr);
    const verify = ['node_modules/expo-modules-autolinking/bin/expo-modules-autolinking.js', 'verify', '-p', 'android'];
    libraries = JSON.parse(node(ROOT, [...verify, '--json']).stdout);
  });
  afterAll(() => [copy, certificate].forEach((name) => rmSync(name, { recursive: true, force: true })));

  test('links no library twice', () => {
    expect(libraries.duplicates).toEqual([]);
  });

  test('asks for the listed permissions only, those of its libraries included', () => {
    const manifests = Object.values(libraries)
      .flat()
      .map((library) => path.join(library.path, 'android/src/main/AndroidManifest.xml'))
      .filter(existsSync)
      .map((file) => readFileSync(file, 'utf8'));
    const entries = [read('app/src/main/AndroidManifest.xml'), ...manifests].flatMap(
      (manifest) => manifest.replace(/<!--.*?-->/gs, '').match(/<uses-permission[^>]*>/g) ?? [],
    );
    const nameOf = (entry: string) => /android:name="([^"]+)"/.exec(entry)![1]!;
    const blocked = entries.filter((entry) => entry.includes('tools:node="remove"')).map(nameOf);
    const asked = new Set(entries.map(nameOf).filter((name) => !blocked.includes(name)));
    expect([...asked].sort()).toEqual(PERMISSIONS);
  });

  test('keeps its data out of backups and out of the copy for a new phone, and sends nothing unencrypted', () => {
    const manifest = read('app/src/main/AndroidManifest.xml');
    expect(manifest).toContain('android:allowBackup="false"');
    const rules = /android:dataExtractionRules="@(\S+)"/.exec(manifest)?.[1];
    const transfer = /<device-transfer>(.*)<\/device-transfer>/s.exec(read(`app/src/main/res/${rules}.xml`))![1]!;
    expect(transfer.match(/(?<=<exclude domain=")\w+/g)).toEqual([
      'root',
      'file',
      'database',
      'sharedpref',
      'external',
    ]);
    // Left out, it is true on Android 7 and 8.
    expect(manifest).toContain('android:usesCleartextTraffic="false"');
  });

  test('has the font of its maps, whose marks wait for it', () => {
    expect(read('app/src/main/assets/vendor/glyphs/Open Sans Semibold/0-255.pbf')).toContain('Open Sans Semibold');
  });

  test("has the app's own Kotlin, and uses it", () => {
    const kotlin = (name: string) => read(`app/src/main/java/id/in/lapangan/${name}.kt`);
    expect(kotlin('MainActivity')).toContain('\nclass MainActivity : AppActivity() {');
    expect(kotlin('MainApplication')).toMatch(/^ +add\(AppPackage\(\)\)$/m);
    expect(kotlin('MainApplication')).toMatch(/^ +loadReactNative\(this\)\n +changeReactSettings\(\)$/m);
    const packages = ['MainActivity', 'AppActivity', 'AddressFinder', 'ReactSettings'].map(
      (name) => kotlin(name).split('\n')[0],
    );
    expect(new Set(packages).size).toBe(1);
  });

  test('draws a text with the lines that it was measured for', () => {
    const theme = /<style name="AppTheme".*?<\/style>/s.exec(read('app/src/main/res/values/styles.xml'))![0];
    expect(theme).toMatch(/<item name="android:useBoundsForWidth"[^>]*>false</);
  });

  test('takes only scripts over the air that the named certificate vouches for', () => {
    const manifest = read('app/src/main/AndroidManifest.xml');
    expect(manifest).toContain('UPDATE_URL" android:value="https://lapangan.test/ota"');
    expect(manifest).toContain('CODE_SIGNING_CERTIFICATE" android:value="SERTIFIKAT"');
  });

  test('signs a release with the key of the environment, and shrinks it for ARM phones', () => {
    const gradle = read('app/build.gradle');
    expect(gradle).toMatch(/release \{\s+if \(System\.getenv\('DORIRUR_KEYSTORE'\)\) storeFile/);
    expect(gradle.match(/\w+ \{\s+signingConfig \S+/g)?.map((text) => text.replace(/\s+/g, ' '))).toEqual([
      'debug { signingConfig signingConfigs.debug',
      'release { signingConfig signingConfigs.release',
    ]);
    expect(read('gradle.properties').split('\n')).toEqual(
      expect.arrayContaining([
        'reactNativeArchitectures=armeabi-v7a,arm64-v8a',
        'android.enableMinifyInReleaseBuilds=true',
        'expo.useLegacyPackaging=true',
        'org.gradle.jvmargs=-Xmx4096m -XX:MaxMetaspaceSize=1536m',
        'org.gradle.parallel=false',
        'android.enableShrinkResourcesInReleaseBuilds=true',
      ]),
    );
    // The first for the names of errors, the second for what the map's C++ looks for.
    expect(read('app/proguard-rules.pro').split('\n')).toEqual(
      expect.arrayContaining(['-dontobfuscate', '-keep class org.maplibre.android.** { *; }']),
    );
  });
});

test.each([
  [{ DORIRUR_KEYSTORE: '' }, 'DORIRUR_KEYSTORE is missing'],
  [{ DORIRUR_KEYSTORE: 'hilang.jks' }, "hilang.jks doesn't exist"],
  [{ DORIRUR_KEYSTORE: 'android/app/kunci.jks' }, 'outside android/'],
  [{ DORIRUR_KEY_ALIAS: 'androiddebugkey' }, 'debug key'],
  [{ EXPO_PUBLIC_API_URL: '' }, 'EXPO_PUBLIC_API_URL must'],
  [{ EXPO_PUBLIC_API_URL: 'http://lapangan.test' }, 'EXPO_PUBLIC_API_URL must'],
  [{ EXPO_PUBLIC_CDN_URL: 'http://foto.test' }, 'EXPO_PUBLIC_CDN_URL must'],
  [{ EXPO_PUBLIC_OSM_URL: 'http://peta.test' }, 'EXPO_PUBLIC_OSM_URL must'],
  [{ EXPO_PUBLIC_UPDATE_HOST: 'https://unduh.test' }, 'EXPO_PUBLIC_UPDATE_HOST must'],
])('a release with %j is refused', (fault, message) => {
  const { status, stderr } = node(ROOT, ['scripts/android.mjs', '--release'], {
    DORIRUR_KEYSTORE: 'package.json',
    DORIRUR_KEYSTORE_PASSWORD: 'rahasia',
    DORIRUR_KEY_ALIAS: 'lapangan',
    EXPO_PUBLIC_API_URL: 'https://lapangan.test',
    ...fault,
  });
  expect([status, stderr]).toEqual([1, expect.stringContaining(message)]);
});

/** Adds a Java that can do no more than introduce itself. */
function addJava(folder: string, version: number) {
  const answer = `echo "    java.version = ${version}.0.2\n    java.home = java-${version}" >&2`;
  mkdirSync(path.join(folder, String(version), 'bin'), { recursive: true });
  writeFileSync(path.join(folder, String(version), 'bin/java'), `#!/bin/sh\n${answer}\n`, { mode: 0o755 });
}

test.each([
  [25, 17, { home: 'java-17' }],
  [17, 21, { home: 'java-17' }],
  [25, 21, { fault: 'and there is only version 25 and 21' }],
])('with Java %d in JAVA_HOME and %d on the path, the build takes %j', (own, system, chosen) => {
  const folder = mkdtempSync(path.join(tmpdir(), 'java-'));
  for (const version of [own, system]) addJava(folder, version);
  const ask = `import { findJava } from './scripts/lib/java.mjs'; console.log(JSON.stringify(findJava()));`;
  const settings = {
    HOME: folder,
    JAVA_HOME: path.join(folder, String(own)),
    PATH: path.join(folder, String(system), 'bin'),
  };
  expect(JSON.parse(node(ROOT, ['--input-type=module', '-e', ask], settings).stdout)).toEqual(chosen);
  rmSync(folder, { recursive: true });
});

test("Windows' shell gets only those parts of a command in quotes that it would divide", () => {
  const ask = `Object.defineProperty(process, 'platform', { value: 'win32' });
    const { run } = await import('./scripts/lib/run.mjs');
    await run('npm', 'ci');
    await run('C:/Program Files/adb', 'push', 'C:\\\\R&D\\\\dorirur.apk', 'tcp:4100');`;
  const { stdout } = node(ROOT, ['--input-type=module', '-e', ask], { comspec: 'echo' });
  expect(stdout).toBe('-c npm ci\n-c "C:/Program Files/adb" push "C:\\R&D\\dorirur.apk" tcp:4100\n');
});

describe('on Windows', () => {
  /** Runs `npm run android` in a new folder whose name begins so. Its shell only prints what it should run. */
  function build(name: string) {
    const folder = mkdtempSync(name);
    cpSync(path.join(ROOT, 'scripts'), path.join(folder, 'scripts'), { recursive: true });
    mkdirSync(path.join(folder, 'sdk/platform-tools'), { recursive: true });
    mkdirSync(path.join(folder, 'android'));
    writeFileSync(path.join(folder, 'android/gradlew.bat'), '');
    writeFileSync(path.join(folder, 'package-lock.json'), '');
    addJava(folder, 17);
    const windows = `data:text/javascript,Object.defineProperty(process, 'platform', { value: 'win32' })`;
    const settings = {
      comspec: '/bin/echo',
      ANDROID_HOME: path.join(folder, 'sdk'),
      JAVA_HOME: undefined,
      PATH: path.join(folder, '17/bin'),
    };
    const { stdout, stderr } = node(folder, ['--import', windows, 'scripts/android.mjs'], settings);
    rmSync(folder, { recursive: true });
    return { commands: stdout.match(/(?<=^-c ).*/gm), stderr };
  }

  test('Gradle lets go of its files before anything replaces them', () => {
    expect(build('/tmp/a-').commands).toEqual(['android/gradlew.bat --stop', 'npm ci --no-audit --no-fund']);
  });

  test('a folder that is too deep for the compilers is refused at once', () => {
    const { commands, stderr } = build('/tmp/folder-yang-terlalu-dalam-');
    expect(commands).toBeNull();
    expect(stderr).toContain('Move this folder nearer to the root of its drive');
  });
});

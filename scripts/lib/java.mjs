import { spawnSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { homedir } from 'node:os';
import path from 'node:path';

/** Gradle runs with newer ones too, but React Native has everything compiled with exactly this one. */
export const NEEDED_JAVA = 17;

const { env } = process;

/** Where Android Studio keeps the Java that comes with it. */
const STUDIOS = [
  path.join(homedir(), 'android-studio/jbr'),
  '/opt/android-studio/jbr',
  '/usr/local/android-studio/jbr',
  '/snap/android-studio/current/jbr',
  '/Applications/Android Studio.app/Contents/jbr/Contents/Home',
  path.join(homedir(), 'Applications/Android Studio.app/Contents/jbr/Contents/Home'),
  path.join(env.ProgramFiles ?? '', 'Android/Android Studio/jbr'),
];

const programIn = (home) => path.join(home, 'bin', process.platform === 'win32' ? 'java.exe' : 'java');

/** Asks a Java for its version and its folder, by which Gradle finds it. Null when it doesn't run. */
function ask(program) {
  const { stderr } = spawnSync(program, ['-XshowSettings:properties', '-version'], { encoding: 'utf8' });
  const read = (name) => new RegExp(`^\\s*${name} = (.+?)\\s*$`, 'm').exec(stderr ?? '')?.[1];
  // Java 8 still calls itself 1.8.
  const version = /^(?:1\.)?(\d+)/.exec(read('java.version') ?? '')?.[1];
  const home = read('java.home');
  return version && home ? { version: Number(version), home } : null;
}

/** The first Java that can build the app: that of JAVA_HOME, Android Studio's, or the system's. */
export function findJava() {
  const homes = [env.JAVA_HOME, ...STUDIOS].filter((home) => home && existsSync(programIn(home)));
  const found = [...homes.map(programIn), 'java'].map(ask).filter(Boolean);
  const fitting = found.find(({ version }) => version === NEEDED_JAVA);
  if (fitting) return { home: fitting.home };
  const versions = [...new Set(found.map(({ version }) => version))].join(' and ');
  return { fault: versions ? `and there is only version ${versions}` : 'and none was found' };
}

import { existsSync, mkdirSync, renameSync, rmSync, statSync, writeFile, writeFileSync } from 'node:fs';
import path from 'node:path';
import { setTimeout as pause } from 'node:timers/promises';

import { CACHE, fail, ROOT, run, withSigns } from './run.mjs';

// "production" in somebody's shell would leave out packages that build the app, and break the tests. Each tool has its own.
delete process.env.NODE_ENV;

/** npm's own list of what is installed. While packages may be half written, it is missing. */
const LIST = path.join(ROOT, 'node_modules/.package-lock.json');
const OLD_LIST = `${LIST}.old`;

/** Written each second while npm installs. It stays behind when that is interrupted. */
const INSTALLING = path.join(CACHE, 'installing');

const writtenAt = (file) => statSync(file, { throwIfNoEntry: false })?.mtimeMs ?? 0;
const isInstalled = () => writtenAt(LIST) >= writtenAt(path.join(ROOT, 'package-lock.json'));

/**
 * Waits for an installation in another terminal: two at once would delete each other's files, and both fail. The clock isn't
 * asked whether that one still goes on, as it may have been put back since.
 */
async function waitForOthers(seenAt = 0) {
  const at = writtenAt(INSTALLING);
  if (at === 0 || at === seenAt) return;
  if (seenAt === 0) console.log('Waiting until no other terminal is installing the packages…');
  await pause(5000);
  await waitForOthers(at);
}

/** For an older Node, npm leaves packages out, and doesn't miss them when a newer one comes. */
function refuseOldNode() {
  const [major, minor] = process.versions.node.split('.').map(Number);
  if (major > 22 || minor >= ({ 20: 19, 22: 13 }[major] ?? Infinity)) return;
  fail(`This is Node ${process.version}, which is too old. Install 22.13 or newer, and start again.`);
}

/** Brings node_modules to what the lock file names, unless it is there already. */
export async function installPackages() {
  refuseOldNode();
  if (!isInstalled()) await waitForOthers();
  if (isInstalled()) return;
  mkdirSync(CACHE, { recursive: true });
  writeFileSync(INSTALLING, '');
  const signs = setInterval(() => writeFile(INSTALLING, '', () => {}), 1000);
  // The first takes exactly what the lock file names. The second fetches only the packages that have changed since, but takes
  // a half written one for whole: without the list, the next installation is one of the first kind.
  const isUpdate = existsSync(LIST);
  const command = isUpdate ? ['install', '--no-save'] : ['ci'];
  if (isUpdate) renameSync(LIST, OLD_LIST);
  console.log(`Installing the packages (npm ${command[0]}), which may take some minutes…`);
  const installation = run('npm', ...command, '--no-audit', '--no-fund');
  const code = await withSigns('Still installing', installation);
  clearInterval(signs);
  rmSync(INSTALLING, { force: true });
  if (code === 0) return;
  // npm has put back all that it had changed.
  if (isUpdate) renameSync(OLD_LIST, LIST);
  fail("The packages couldn't be installed. Mend the cause above, and start again.");
}

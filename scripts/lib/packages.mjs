import { statSync } from 'node:fs';
import path from 'node:path';

import { fail, ROOT, run, withSigns } from './run.mjs';

const writtenAt = (file) => statSync(path.join(ROOT, file), { throwIfNoEntry: false })?.mtimeMs ?? 0;

/** Brings node_modules to what the lock file names, unless it is there already. */
export async function installPackages() {
  // npm writes its own list last, so an interrupted installation counts as none.
  const installedAt = writtenAt('node_modules/.package-lock.json');
  if (installedAt >= writtenAt('package-lock.json')) return;
  // The first takes exactly what the lock file names. The second fetches only the packages that have changed since.
  const command = installedAt === 0 ? ['ci'] : ['install', '--no-save'];
  console.log(`Installing the packages (npm ${command[0]}), which may take some minutes…`);
  const installation = run('npm', ...command, '--no-audit', '--no-fund');
  if ((await withSigns('Still installing', installation)) !== 0) {
    fail("The packages couldn't be installed. Mend the cause above, and start again.");
  }
}

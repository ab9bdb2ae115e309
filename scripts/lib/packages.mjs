import { statSync } from 'node:fs';
import path from 'node:path';

import { fail, ROOT, run } from './run.mjs';

const writtenAt = (file) => statSync(path.join(ROOT, file), { throwIfNoEntry: false })?.mtimeMs ?? 0;

/** Brings node_modules to what the lock file names, unless it is there already. */
export async function installPackages() {
  // npm writes its own list last, so an interrupted installation counts as none.
  if (writtenAt('node_modules/.package-lock.json') >= writtenAt('package-lock.json')) return;
  console.log('Memasang paket (npm install)…');
  // Unlike `npm ci`, this fetches only the packages that changed.
  if ((await run('npm', 'install', '--no-save', '--no-audit', '--no-fund')) !== 0) {
    fail('Paket gagal dipasang. Perbaiki penyebab di atas, lalu jalankan lagi.');
  }
}

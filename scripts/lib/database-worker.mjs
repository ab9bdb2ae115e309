import { cpSync, rmSync } from 'node:fs';
import path from 'node:path';

import { filesIn } from './files.mjs';
import { ROOT } from './run.mjs';

const WORKER = path.join(ROOT, 'node_modules/@powersync/web/dist/worker');

/**
 * Of the library's engines and stores, half a megabyte and more each, those that src/platform names: "wa-sqlite" runs the
 * app's own database, "mc-wa-sqlite" the encrypted replica.
 */
const NEEDED = /^(worker|OPFSCoopSyncVFS-.*|FacadeVFS-.*|(assets\/)?(mc-)?wa-sqlite-(?!async-).*)\.(js|wasm)$/;

/** Puts the worker that runs the browser's databases into a folder that is served. */
export function copyDatabaseWorker(folder) {
  const target = path.join(folder, '@powersync');
  rmSync(target, { recursive: true, force: true });
  for (const file of filesIn(WORKER)) {
    if (NEEDED.test(file)) cpSync(path.join(WORKER, file), path.join(target, file));
  }
}

import { copyFileSync, readFileSync, writeFileSync } from 'node:fs';
import path from 'node:path';

import { filesIn, hashOfFile } from './files.mjs';
import { OCR_LARGE_FOLDER } from './ocr-worker.mjs';
import { ROOT } from './run.mjs';

const SOURCE = path.join(ROOT, 'scripts/web');

/** Parts of the database's library for running in the page itself; ours runs in its worker. */
const NEVER_LOADED = /^_expo\/.*\/(worker|websockets|[\w-]*wa-sqlite[\w-]*|\w+VFS)-\w+\.js$/;

/** Adds to a built app what keeps it on the phone. */
export function addServiceWorker(folder) {
  const page = path.join(folder, 'index.html');
  const html = readFileSync(page, 'utf8');
  copyFileSync(path.join(SOURCE, 'register.js'), path.join(folder, 'register.js'));
  writeFileSync(page, html.replace('</body>', '<script src="/register.js" defer></script></body>'));

  const files = filesIn(folder).filter((file) => !NEVER_LOADED.test(file) && !file.startsWith(OCR_LARGE_FOLDER));
  const hashes = files.map((file) => [
    file === 'index.html' ? '/' : new URL(file, 'http://app/').pathname,
    `sha256-${hashOfFile(path.join(folder, file))}`,
  ]);
  const list = JSON.stringify(Object.fromEntries(hashes), null, 1);
  const worker = readFileSync(path.join(SOURCE, 'service-worker.js'), 'utf8');
  writeFileSync(path.join(folder, 'sw.js'), `const FILES = ${list};\n\n${worker}`);
}

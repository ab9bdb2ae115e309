import { mkdirSync, readdirSync, rmSync } from 'node:fs';
import path from 'node:path';

import { fingerprintOf } from './files.mjs';
import { CACHE, ROOT } from './run.mjs';

const FOLDER = path.join(CACHE, 'pictures');
const DRAWN_BY = ['server/gambar', 'server/demo', 'server/features/foto', 'server/features/peta'];

/** Where the stand-in servers of all tests put the pictures that they draw. Code that draws differently begins anew. */
export function drawnPictures() {
  const version = fingerprintOf(ROOT, DRAWN_BY).slice(0, 12);
  const isNew = mkdirSync(path.join(FOLDER, version), { recursive: true }) !== undefined;
  for (const old of isNew ? readdirSync(FOLDER) : []) {
    if (old !== version) rmSync(path.join(FOLDER, old), { recursive: true, force: true });
  }
  return path.join(FOLDER, version);
}

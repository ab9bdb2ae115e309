import { createHash } from 'node:crypto';
import { existsSync, readdirSync, readFileSync, renameSync, rmSync, statSync } from 'node:fs';
import path from 'node:path';
import { setTimeout as pause } from 'node:timers/promises';

/** Every file in a folder by its path from there, with "/" on every system. */
export function filesIn(folder, below = '') {
  return readdirSync(path.join(folder, below), { withFileTypes: true }).flatMap((entry) => {
    const name = path.posix.join(below, entry.name);
    return entry.isDirectory() ? filesIn(folder, name) : [name];
  });
}

export function hashOfFile(file) {
  return createHash('sha256').update(readFileSync(file)).digest('base64');
}

/** Changes with the contents of these files and folders, which need not all exist. */
export function fingerprintOf(root, names) {
  const files = names
    .filter((name) => existsSync(path.join(root, name)))
    .flatMap((name) => (statSync(path.join(root, name)).isDirectory() ? filesIn(root, name) : [name]));
  const contents = files.map((file) => [file, hashOfFile(path.join(root, file))]);
  return createHash('sha256').update(JSON.stringify(contents)).digest('hex');
}

/** Puts a new folder in the place of another one. Windows refuses that for the moment in which a virus scanner reads a file of them. */
export async function replaceFolder(old, fresh, tries = 50) {
  try {
    rmSync(old, { recursive: true, force: true });
    renameSync(fresh, old);
  } catch (failure) {
    if (tries === 1) throw failure;
    await pause(200);
    await replaceFolder(old, fresh, tries - 1);
  }
}

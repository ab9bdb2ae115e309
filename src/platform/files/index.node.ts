import { readFileSync, renameSync, rmSync, statSync } from 'node:fs';
import * as fs from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';

import { testPhone } from '@/platform/test-phone';

import { createFaults } from '../test-faults';
import { countBytes } from './count-bytes';
import { createFiles } from './disk';

/**
 * Matched against a step and its address, such as "remove file:///.../offline-foto/". Steps: info, list, read, write, download, copy,
 * rename, remove, folder. Whatever puts a file in place writes or copies it under a name of its own and then renames it.
 */
export const fileFaults = createFaults();

async function locate(step: string, uri: string): Promise<string> {
  await fileFaults.check(`${step} ${uri}`);
  return pathOf(uri);
}

/** On Windows, "C:/…" stands behind a third "/". */
const pathOf = (uri: string) => decodeURIComponent(uri.slice('file://'.length)).replace(/^\/(?=\w:\/)/, '');

/**
 * A phone reads, copies and removes one file after another. On a busy machine, Node's threads may end that in another order: a photo
 * would reach the server before an earlier one of its list, or the removal of a draft would take along a photo that is put there next.
 * So what decides about the order doesn't go through those threads.
 */
export const files = createFiles({
  documents: `file://${path.posix.join('/', testPhone.folder, 'documents')}/`,
  cache: `file://${path.posix.join('/', testPhone.folder, 'cache')}/`,
  async info(uri) {
    const stats = statSync(await locate('info', uri), { throwIfNoEntry: false });
    if (!stats) return null;
    if (stats.isDirectory()) return { size: 0, modifiedAt: 0, isDirectory: true };
    return { size: stats.size, modifiedAt: Math.floor(stats.mtimeMs), isDirectory: false };
  },
  list: async (folder) => fs.readdir(await locate('list', folder)),
  readText: async (uri) => fs.readFile(await locate('read', uri), 'utf8'),
  readBytes: async (uri) => Uint8Array.from(readFileSync(await locate('read', uri))),
  async readPart(uri, offset, length) {
    const file = await fs.open(await locate('read', uri));
    try {
      const { buffer, bytesRead } = await file.read(new Uint8Array(length), 0, length, offset);
      return buffer.subarray(0, bytesRead);
    } finally {
      await file.close();
    }
  },
  readBase64: async (uri) => fs.readFile(await locate('read', uri), 'base64'),
  writeText: async (uri, text) => fs.writeFile(await locate('write', uri), text),
  writeBytes: async (uri, bytes) => fs.writeFile(await locate('write', uri), bytes),
  writeBase64: async (uri, base64) => fs.writeFile(await locate('write', uri), base64, 'base64'),
  async download(address, uri, { headers, signal, onProgress } = {}) {
    const file = await locate('download', uri);
    const answer = await fetch(address, { headers, signal });
    await fs.writeFile(file, Buffer.from(await countBytes(answer, onProgress).arrayBuffer()));
    return answer.status;
  },
  copy: async (from, to) => fs.copyFile(pathOf(from), await locate('copy', to)),
  rename: async (from, to) => renameSync(pathOf(from), await locate('rename', to)),
  remove: async (uri) => rmSync(await locate('remove', uri), { recursive: true, force: true }),
  async freeSpace() {
    const { bavail, bsize } = await fs.statfs(tmpdir());
    return bavail * bsize;
  },
  makeFolder: async (folder) => void (await fs.mkdir(await locate('folder', folder), { recursive: true })),
});

import { mkdirSync, statSync, writeFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';

import { files } from './index.node';

/** The phone's storage. What no longer fits is left out without a word, and Android's own reserve counts as free. */
export const phone = { room: Infinity };

export const Paths = {
  document: { uri: files.documents },
  cache: { uri: files.cache },
  get availableDiskSpace() {
    return phone.room + 128 * 1024 * 1024;
  },
};

export class File {
  constructor(readonly uri: string) {}
  get size() {
    return statSync(fileURLToPath(this.uri)).size;
  }
  write(bytes: Uint8Array) {
    writeFileSync(fileURLToPath(this.uri), bytes.subarray(0, phone.room));
  }
}

export const makeDirectoryAsync = (folder: string) =>
  Promise.resolve(mkdirSync(fileURLToPath(folder), { recursive: true }));
export const moveAsync = ({ from, to }: { from: string; to: string }) => files.move(from, to);
export const deleteAsync = (uri: string) => files.remove(uri);
export const getFreeDiskStorageAsync = () => Promise.resolve(phone.room);

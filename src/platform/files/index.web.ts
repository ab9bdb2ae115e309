import { answer, createBrowserStore } from '../indexed-db';
import { checkAddress } from './address';
import { countBytes } from './count-bytes';
import type { Files } from './types';

const ROOTS = { documents: 'file:///documents/', cache: 'file:///cache/' };

/** Files by address. The browser keeps their content on the disk; only what is read comes into memory. */
const transact = createBrowserStore('files');

// Opening the store takes longer than reading a file from it, so that is done before a screen waits for its first one.
if (typeof requestIdleCallback === 'function') {
  requestIdleCallback(() => void transact('readonly', () => Promise.resolve()).catch(() => {}));
}

function keyOf(uri: string): string {
  checkAddress(uri, ROOTS);
  return decodeURIComponent(uri).replace(/\/$/, '');
}

/** The store has no folders: a folder is the common prefix of its files' addresses. */
const inFolder = (key: string) => IDBKeyRange.bound(`${key}/`, `${key}/\uffff`);

async function find(entries: IDBObjectStore, key: string): Promise<File> {
  const file = await answer<File | undefined>(entries.get(key));
  if (!file) throw new Error(`No such file: ${key}`);
  return file;
}

export async function readFile(uri: string): Promise<File> {
  const key = keyOf(uri);
  return transact('readonly', (entries) => find(entries, key));
}

async function write(uri: string, content: BlobPart): Promise<void> {
  const key = keyOf(uri);
  await transact('readwrite', (entries) => answer(entries.put(new File([content], ''), key)));
}

function asDataAddress(file: File): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(reader.result as string);
    reader.onerror = () => reject(reader.error ?? new Error('The browser could not read the file.'));
    reader.readAsDataURL(file);
  });
}

export const files: Files = {
  ...ROOTS,
  async info(uri) {
    const key = keyOf(uri);
    return transact('readonly', async (entries) => {
      const file = await answer<File | undefined>(entries.get(key));
      if (file) return { size: file.size, modifiedAt: file.lastModified, isDirectory: false };
      const first = await answer(entries.getKey(inFolder(key)));
      return first === undefined ? null : { size: 0, modifiedAt: 0, isDirectory: true };
    });
  },
  async list(folder) {
    const key = keyOf(folder);
    const found = await transact('readonly', (entries) => answer<string[]>(entries.getAllKeys(inFolder(key))));
    return [...new Set(found.map((address) => address.slice(key.length + 1).replace(/\/.*/, '')))];
  },
  readText: async (uri) => (await readFile(uri)).text(),
  readBytes: async (uri) => new Uint8Array(await (await readFile(uri)).arrayBuffer()),
  async readPart(uri, offset, length) {
    const part = (await readFile(uri)).slice(offset, offset + length);
    return new Uint8Array(await part.arrayBuffer());
  },
  async readBase64(uri) {
    const address = await asDataAddress(await readFile(uri));
    return address.slice(address.indexOf(',') + 1);
  },
  writeText: write,
  writeBytes: (uri, bytes) => write(uri, bytes as Uint8Array<ArrayBuffer>),
  async writeBase64(uri, base64) {
    await write(
      uri,
      Uint8Array.from(atob(base64), (char) => char.charCodeAt(0)),
    );
  },
  async download(address, uri, { headers, signal, onProgress } = {}) {
    const answer = await fetch(address, { headers, signal, credentials: 'omit' });
    if (answer.status === 200) await write(uri, await countBytes(answer, onProgress).blob());
    return answer.status;
  },
  async copy(from, to) {
    const [source, target] = [keyOf(from), keyOf(to)];
    await transact('readwrite', async (entries) => answer(entries.put(await find(entries, source), target)));
  },
  async move(from, to) {
    const [source, target] = [keyOf(from), keyOf(to)];
    await transact('readwrite', async (entries) => {
      const inside = await answer<string[]>(entries.getAllKeys(inFolder(source)));
      for (const key of inside.length > 0 ? inside : [source]) {
        const file = await find(entries, key);
        await answer(entries.delete(key));
        await answer(entries.put(file, target + key.slice(source.length)));
      }
    });
  },
  async remove(uri) {
    const key = keyOf(uri);
    await transact('readwrite', async (entries) => {
      await answer(entries.delete(key));
      await answer(entries.delete(inFolder(key)));
    });
  },
  async freeSpace() {
    const { quota = 0, usage = 0 } = await navigator.storage.estimate();
    return quota - usage;
  },
};

import { checkAddress } from './address';
import type { Files } from './types';

/** The plain operations of a file system, for which this file makes up what the contract asks beyond them. */
export interface Disk extends Omit<Files, 'move'> {
  /** In one step, also over an existing file. */
  rename(from: string, to: string): Promise<void>;
  /** With all folders above it. One that exists is fine. */
  makeFolder(folder: string): Promise<void>;
}

const UNFINISHED = '.part';

export function createFiles(disk: Disk): Files {
  const makeFolderOf = (uri: string) => disk.makeFolder(uri.slice(0, uri.lastIndexOf('/', uri.length - 2) + 1));

  /** The file gets its name when it is whole: a killed app leaves no half one. A write that says false is thrown away. */
  async function put(uri: string, write: (unfinished: string) => Promise<void | boolean>): Promise<void> {
    checkAddress(uri, disk);
    const unfinished = `${uri}.${Math.random().toString(36).slice(2)}${UNFINISHED}`;
    await makeFolderOf(uri);
    try {
      const isWanted = (await write(unfinished)) !== false;
      await (isWanted ? disk.rename(unfinished, uri) : disk.remove(unfinished));
    } catch (failure) {
      await disk.remove(unfinished).catch(() => {});
      throw failure;
    }
  }

  return {
    documents: disk.documents,
    cache: disk.cache,
    async info(uri) {
      checkAddress(uri, disk);
      return disk.info(uri);
    },
    async list(folder) {
      checkAddress(folder, disk);
      if (!(await disk.info(folder))) return [];
      const names = await disk.list(folder);
      return names.filter((name) => !name.endsWith(UNFINISHED));
    },
    async readText(uri) {
      checkAddress(uri, disk);
      return disk.readText(uri);
    },
    async readBytes(uri) {
      checkAddress(uri, disk);
      return disk.readBytes(uri);
    },
    async readPart(uri, offset, length) {
      checkAddress(uri, disk);
      return disk.readPart(uri, offset, length);
    },
    async readBase64(uri) {
      checkAddress(uri, disk);
      return disk.readBase64(uri);
    },
    writeText: (uri, text) => put(uri, (unfinished) => disk.writeText(unfinished, text)),
    writeBytes: (uri, bytes) => put(uri, (unfinished) => disk.writeBytes(unfinished, bytes)),
    writeBase64: (uri, base64) => put(uri, (unfinished) => disk.writeBase64(unfinished, base64)),
    async download(address, uri, options) {
      let status = 0;
      await put(uri, async (unfinished) => {
        status = await disk.download(address, unfinished, options);
        return status === 200;
      });
      return status;
    },
    async copy(from, to) {
      checkAddress(from, disk);
      await put(to, (unfinished) => disk.copy(from, unfinished));
    },
    async move(from, to) {
      checkAddress(from, disk);
      checkAddress(to, disk);
      await makeFolderOf(to);
      await disk.rename(from, to);
    },
    async remove(uri) {
      checkAddress(uri, disk);
      await disk.remove(uri);
    },
    freeSpace: () => disk.freeSpace(),
  };
}

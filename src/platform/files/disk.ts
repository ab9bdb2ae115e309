import { checkAddress } from './address';
import type { Files } from './types';

/** The plain operations of a file system, for which this file makes up what the contract asks beyond them. */
export interface Disk extends Omit<Files, 'move'> {
  /** Renames atomically, also over an existing file. */
  rename(from: string, to: string): Promise<void>;
  /** Creates the folder and its parents. An existing one is no error. */
  makeFolder(folder: string): Promise<void>;
}

const UNFINISHED = '.part';

export function createFiles(disk: Disk): Files {
  /** Returns the address, or throws when it lies outside the app's own folders. */
  const own = (uri: string) => {
    checkAddress(uri, disk);
    return uri;
  };
  const makeFolderOf = (uri: string) => disk.makeFolder(uri.slice(0, uri.lastIndexOf('/', uri.length - 2) + 1));

  const beingWritten = new Set<string>();

  /** The same at each try, so that what a killed app has left is written over. Only two writes at once get two names. */
  function unfinishedName(uri: string): string {
    let count = 0;
    while (beingWritten.has(`${uri}.${count}${UNFINISHED}`)) count += 1;
    return `${uri}.${count}${UNFINISHED}`;
  }

  /** Keeps the name from all other writes of the file while the work is done. */
  async function withUnfinished<Result>(uri: string, work: (unfinished: string) => Promise<Result>): Promise<Result> {
    const unfinished = unfinishedName(uri);
    beingWritten.add(unfinished);
    try {
      return await work(unfinished);
    } finally {
      beingWritten.delete(unfinished);
    }
  }

  /** The file gets its name when it is whole: a killed app leaves no half one. A write that says false is thrown away. */
  async function put(uri: string, write: (unfinished: string) => Promise<void | boolean>): Promise<void> {
    checkAddress(uri, disk);
    await withUnfinished(uri, async (unfinished) => {
      try {
        await makeFolderOf(uri);
        const isWanted = (await write(unfinished)) !== false;
        await (isWanted ? disk.rename(unfinished, uri) : disk.remove(unfinished));
      } catch (failure) {
        await disk.remove(unfinished).catch(() => {});
        throw failure;
      }
    });
  }

  return {
    documents: disk.documents,
    cache: disk.cache,
    info: async (uri) => disk.info(own(uri)),
    async list(folder) {
      checkAddress(folder, disk);
      if (!(await disk.info(folder))) return [];
      const names = await disk.list(folder);
      return names.filter((name) => !name.endsWith(UNFINISHED));
    },
    readText: async (uri) => disk.readText(own(uri)),
    readBytes: async (uri) => disk.readBytes(own(uri)),
    readPart: async (uri, offset, length) => disk.readPart(own(uri), offset, length),
    readBase64: async (uri) => disk.readBase64(own(uri)),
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
      await disk.remove(own(uri));
      // A download that was killed may have left as much as the whole file.
      if (!uri.endsWith('/')) await withUnfinished(uri, disk.remove);
    },
    freeSpace: () => disk.freeSpace(),
  };
}

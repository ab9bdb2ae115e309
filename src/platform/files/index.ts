import { Directory, DownloadTask, File, FileMode, Paths } from 'expo-file-system';
// The newer classes replace a file in two steps, and delete and list on the thread that runs the app.
import * as Disk from 'expo-file-system/legacy';

import { createFiles } from './disk';
import type { DownloadOptions, FileInfo } from './types';

function infoOf(uri: string): FileInfo | null {
  if (new Directory(uri).exists) return { size: 0, modifiedAt: 0, isDirectory: true };
  const file = new File(uri);
  return file.exists ? { size: file.size, modifiedAt: file.lastModified ?? 0, isDirectory: false } : null;
}

function readPart(uri: string, offset: number, length: number): Uint8Array {
  const handle = new File(uri).open(FileMode.ReadOnly);
  try {
    handle.offset = offset;
    return handle.readBytes(length);
  } finally {
    handle.close();
  }
}

/** On a nearly full phone the library stores what still fits, and reports no failure. */
function writeBytes(uri: string, bytes: Uint8Array): void {
  const file = new File(uri);
  file.write(bytes);
  if (file.size !== bytes.length) throw new Error('The file was not stored whole: there is no space left.');
}

/** Rejects when the signal is aborted. The library never settles a download that is cancelled between two reads. */
function unlessAborted(work: Promise<unknown>, signal: AbortSignal | undefined): Promise<unknown> {
  return new Promise((resolve, reject) => {
    const abort = () => reject(new Error('The download was cancelled.'));
    signal?.addEventListener('abort', abort);
    void work.then(resolve, reject).finally(() => signal?.removeEventListener('abort', abort));
  });
}

/**
 * Of the library's ways to download, this is the one that ends when the connection breaks in the middle, and that keeps
 * no other native call waiting.
 */
async function download(address: string, uri: string, options: DownloadOptions = {}): Promise<number> {
  const { headers, onProgress, signal } = options;
  try {
    // Android refuses an address with a space in it.
    const task = new DownloadTask(new URL(address).href, new File(uri), {
      headers,
      signal,
      onProgress: ({ bytesWritten, totalBytes }) => onProgress?.(bytesWritten, totalBytes),
    });
    await unlessAborted(task.downloadAsync(), signal);
    return 200;
  } catch (failure) {
    const status = /HTTP (\d{3})/.exec(String(failure))?.[1];
    if (!status) throw failure;
    return Number(status);
  }
}

export const files = createFiles({
  documents: Paths.document.uri,
  cache: Paths.cache.uri,
  info: (uri) => Promise.resolve(infoOf(uri)),
  list: (folder) => Disk.readDirectoryAsync(folder),
  readText: (uri) => Disk.readAsStringAsync(uri),
  readBytes: (uri) => new File(uri).bytes(),
  readPart: (uri, offset, length) => Promise.resolve(readPart(uri, offset, length)),
  readBase64: (uri) => Disk.readAsStringAsync(uri, { encoding: 'base64' }),
  writeText: (uri, text) => Disk.writeAsStringAsync(uri, text),
  writeBytes: (uri, bytes) => Promise.resolve(writeBytes(uri, bytes)),
  writeBase64: (uri, base64) => Disk.writeAsStringAsync(uri, base64, { encoding: 'base64' }),
  download,
  copy: (from, to) => Disk.copyAsync({ from, to }),
  rename: (from, to) => Disk.moveAsync({ from, to }),
  remove: (uri) => Disk.deleteAsync(uri, { idempotent: true }),
  // `Paths.availableDiskSpace` also counts what Android keeps for itself, often 128 MB.
  freeSpace: () => Disk.getFreeDiskStorageAsync(),
  makeFolder: (folder) => Disk.makeDirectoryAsync(folder, { intermediates: true }),
});

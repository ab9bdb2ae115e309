import { secureStorage } from '../secure-store';
import { startStorageWorker } from '../storage-worker';
import { createReplica } from './client';
import { toLibrarySchema } from './schema';
import type { OpenReplica, ReplicaFiles, ReplicaOptions } from './types';

/** What the engine says of a file that was written with another key, or damaged. */
const UNREADABLE = /not a database|malformed/;

/** Waits until no other page has this replica, and keeps it for as long as this page lives. */
function claim(name: string): Promise<void> {
  return new Promise((resolve, reject) => {
    const keep = () => new Promise<never>(() => resolve());
    navigator.locks.request(`replica:${name}`, keep).catch(reject);
  });
}

async function openClient({ name, schema }: ReplicaOptions, encryptionKey: string | null) {
  const library = await import('@powersync/web');
  const worker = startStorageWorker();
  const failed = new Promise<never>((_, reject) => {
    worker.addEventListener('error', () => reject(new Error('Penyimpanan browser tidak bisa dijalankan.')));
  });
  const client = new library.PowerSyncDatabase({
    schema: toLibrarySchema(library, schema),
    database: {
      dbFilename: name,
      vfs: library.WASQLiteVFS.OPFSCoopSyncVFS,
      worker: () => worker,
      enableMultiTabs: false,
      // In this form it's the key itself. As a password it would be stretched at each start.
      ...(encryptionKey && { encryptionKey: `raw:${encryptionKey}` }),
    },
    // The client's log isn't needed, because failures show in its status.
    logger: { log: () => {} },
  });
  try {
    await Promise.race([client.waitForReady(), failed]);
    return client;
  } catch (failure) {
    worker.terminate();
    throw failure;
  }
}

async function removeFile(name: string): Promise<void> {
  const folder = await navigator.storage.getDirectory();
  await folder.removeEntry(name);
}

export const openReplica: OpenReplica = (options) => {
  const { name, getEncryptionKey, onReplaced } = options;
  let claimed: Promise<void> | null = null;

  return createReplica(async () => {
    await Promise.all([(claimed ??= claim(name)), secureStorage.open()]);
    const key = getEncryptionKey();
    try {
      return await openClient(options, key);
    } catch (failure) {
      // Without a key the file is kept: the next start may be able to read the key again.
      if (!key || !UNREADABLE.test(String(failure))) throw failure;
      await removeFile(name);
      onReplaced(failure);
      return openClient(options, key);
    }
  });
};

export const replicaFiles: ReplicaFiles = {
  canEncrypt: () => true,
  test() {},
  remove: ({ name }) => void removeFile(name).catch(() => {}),
};

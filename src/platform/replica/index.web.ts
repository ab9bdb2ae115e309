import { createOpener } from './client';
import { toLibrarySchema } from './schema';
import type { ReplicaFiles, ReplicaOptions } from './types';

/** What the engine says of a file that was written with another key, or damaged. */
const UNREADABLE = /not a database|malformed/;

const claims = new Map<string, Promise<void>>();

/** Waits until no other page has this replica, and keeps it for as long as this page lives. */
function claim(name: string): Promise<void> {
  const claimed =
    claims.get(name) ??
    new Promise<void>((resolve, reject) => {
      const keep = () => new Promise<never>(() => resolve());
      navigator.locks.request(`replica:${name}`, keep).catch(reject);
    });
  claims.set(name, claimed);
  return claimed;
}

async function openClient({ name, encryptionKey, schema }: ReplicaOptions) {
  const library = await import('@powersync/web');
  const worker = new Worker('/@powersync/worker.js', { type: 'module' });
  const failed = new Promise<never>((_, reject) => {
    worker.addEventListener('error', () => reject(new Error('Penyimpanan peramban tidak bisa dijalankan.')));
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
    // What goes wrong is in its status.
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

export const openReplica = createOpener(async (options) => {
  const { name, encryptionKey, onReplaced } = options;
  await claim(name);
  try {
    return await openClient(options);
  } catch (failure) {
    // Without a key it may still be fine: the next start may have that key again.
    if (!encryptionKey || !UNREADABLE.test(String(failure))) throw failure;
    await removeFile(name);
    onReplaced(failure);
    return openClient(options);
  }
});

export const replicaFiles: ReplicaFiles = {
  canEncrypt: () => true,
  test() {},
  remove: ({ name }) => void removeFile(name).catch(() => {}),
};

import type { LockContext, PowerSyncLogger } from '@powersync/common';

import { startStorageWorker } from '../storage-worker';
import { createDatabase } from './connection';
import type { OpenDatabase } from './types';

async function checkStorage(): Promise<void> {
  try {
    await navigator.storage.getDirectory();
  } catch {
    throw new Error(
      'Browser ini tidak bisa menyimpan data aplikasi. Pakai browser terbaru, bukan mode samaran (incognito), lewat HTTPS.',
    );
  }
  // Otherwise the browser may delete everything when the disk runs full.
  navigator.storage.persist().catch(() => {});
}

/** Keeps the connection for itself as long as it's open: that saves three messages to the worker per statement. */
async function connect(name: string) {
  const { LogLevels, WASQLiteOpenFactory, WASQLiteVFS } = await import('@powersync/web');
  let giveUp: (reason: Error) => void;
  let release: () => void;
  const failed = new Promise<never>((_, reject) => (giveUp = reject));
  const released = new Promise<void>((resolve) => (release = resolve));

  // This log is the only place where a worker that fails to start is reported.
  const log: PowerSyncLogger['log'] = ({ level, message }) => {
    if (level >= LogLevels.error) giveUp(new Error('Penyimpanan browser tidak bisa dijalankan.', { cause: message }));
  };
  const adapter = new WASQLiteOpenFactory({
    open: {
      dbFilename: name,
      vfs: WASQLiteVFS.OPFSCoopSyncVFS,
      worker: startStorageWorker,
      enableMultiTabs: false,
    },
    logger: { log },
  }).openDB();
  const connected = new Promise<LockContext>((resolve, reject) => {
    adapter
      .writeLock((context) => {
        resolve(context);
        return released;
      })
      .catch(reject);
  });
  const context = await Promise.race([connected, failed]);
  return {
    context,
    async close() {
      release();
      await adapter.close();
    },
  };
}

/** Only one browser tab may open the database, because two would send the same queue twice. */
export const openDatabase: OpenDatabase = (name) =>
  createDatabase(async () => {
    await checkStorage();
    const connection = await connect(name);
    return {
      async execute(sql, params) {
        const { array, rowsAffected = 0, insertId = 0 } = await connection.context.execute(sql, [...params]);
        return { rows: array, changes: rowsAffected, insertId };
      },
      close: () => connection.close(),
    };
  });

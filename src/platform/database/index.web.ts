import type { LockContext, PowerSyncLogger } from '@powersync/common';

import { createDatabase } from './connection';
import type { OpenDatabase } from './types';

const FIRST_WAIT_MS = 6000;
const NEXT_WAIT_MS = 1000;

let wait = FIRST_WAIT_MS;

async function checkStorage(): Promise<void> {
  try {
    await navigator.storage.getDirectory();
  } catch {
    throw new Error(
      'Peramban ini tidak bisa menyimpan data aplikasi. Pakai peramban terbaru, bukan mode penyamaran, lewat HTTPS.',
    );
  }
  // Otherwise the browser may delete everything when the disk runs full.
  navigator.storage.persist().catch(() => {});
}

/**
 * Only one page has the file open: two would each deliver the same queue. The first attempt waits, as a reloaded page may
 * start before the old one is gone. Returns the function that gives the file back.
 */
function claim(name: string): Promise<() => void> {
  return new Promise((resolve, reject) => {
    navigator.locks
      .request(
        `database:${name}`,
        { signal: AbortSignal.timeout(wait) },
        () => new Promise<void>((release) => resolve(release)),
      )
      .catch(() => {
        wait = NEXT_WAIT_MS;
        reject(new Error('Aplikasi sudah terbuka di tab lain. Tutup tab itu, lalu coba lagi.'));
      });
  });
}

/** Keeps the connection for itself as long as it's open: that saves three messages to the worker per statement. */
async function connect(name: string) {
  const { LogLevels, WASQLiteOpenFactory, WASQLiteVFS } = await import('@powersync/web');
  let giveUp: (reason: Error) => void;
  let release: () => void;
  const failed = new Promise<never>((_, reject) => (giveUp = reject));
  const released = new Promise<void>((resolve) => (release = resolve));

  // A worker that doesn't start says so only here.
  const log: PowerSyncLogger['log'] = ({ level, message }) => {
    if (level >= LogLevels.error) giveUp(new Error('Penyimpanan peramban tidak bisa dijalankan.', { cause: message }));
  };
  const adapter = new WASQLiteOpenFactory({
    open: {
      dbFilename: name,
      vfs: WASQLiteVFS.OPFSCoopSyncVFS,
      worker: '/@powersync/worker.js',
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

export const openDatabase: OpenDatabase = (name) =>
  createDatabase(async () => {
    await checkStorage();
    const giveBack = await claim(name);
    try {
      const connection = await connect(name);
      return {
        async execute(sql, params) {
          const { array, rowsAffected = 0, insertId = 0 } = await connection.context.execute(sql, [...params]);
          return { rows: array, changes: rowsAffected, insertId };
        },
        async close() {
          await connection.close();
          giveBack();
        },
      };
    } catch (failure) {
      giveBack();
      throw failure;
    }
  });

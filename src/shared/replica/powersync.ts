import { appState } from '@/platform/app-state';
import { openReplica, replicaFiles } from '@/platform/replica';
import type { Replica } from '@/platform/replica/types';
import { secureStorage } from '@/platform/secure-store';
import { failureText, log } from '@/shared/monitoring/log';
import { secureStore } from '@/shared/secure/storage';

import { DorirurConnector, SYNC_OPTIONS } from './powersync-konektor';
import { BERKAS_REPLIKA, catatDibuang, DB_KEY_STORAGE, hapusDbPlaintextLama, siapkanKunci } from './powersync-kunci';
import { AppSchema } from './skema-replika';

let replica: Replica | null = null;

/** Called once by a start with screens, so that the first of them doesn't wait for the key. Never fails. */
export async function preloadPowerSyncKey(): Promise<void> {
  // Waits for a key store that is out of reach for a moment: under a new key, all of the replica would have to be fetched again.
  await secureStore.get(DB_KEY_STORAGE);
  siapkanKunci();
  void hapusDbPlaintextLama();
}

function sqlcipherTerkompilasi(): boolean {
  try {
    return replicaFiles.canEncrypt();
  } catch {
    return false;
  }
}

/** Called when the replica's file is opened. */
function kunciReplika(): string | null {
  // Woken in the background on a locked phone, the app may not read its key. The replica then stays closed, until somebody
  // looks at the app, instead of being replaced: this throws.
  if (appState.current() === 'background') secureStorage.getSync(DB_KEY_STORAGE);

  const kunci = siapkanKunci();
  if (!kunci) log.warn('[powersync] init WITHOUT encryption — penyiapan kunci gagal');
  const keyLoaded = kunci !== null;
  const sqlcipherCompiled = sqlcipherTerkompilasi();
  const encrypted = keyLoaded && sqlcipherCompiled;
  log.info('PowerSync client initialized', {
    dbFile: BERKAS_REPLIKA,
    encryptionKeyLoaded: keyLoaded,
    sqlcipherCompiled,
    encrypted,
  });
  if (!encrypted) {
    log.warn('[powersync] DATABASE LOKAL TIDAK TERENKRIPSI — perlu APK rilis dengan SQLCipher', {
      keyLoaded,
      sqlcipherCompiled,
    });
  }
  return kunci;
}

let adaYangRusak = false;
let akanDiganti = false;

/** Without its key, the next start makes the replica's file anew. */
async function gantiNanti(failure: unknown): Promise<void> {
  akanDiganti = true;
  log.warn('[powersync] berkas lokal rusak — diganti pada pembukaan berikutnya', { alasan: failureText(failure) });
  await secureStore.remove(DB_KEY_STORAGE);
}

/**
 * For a damaged page, which the test at the start doesn't find. The replica stays while the sync service isn't connected: a phone may
 * report a network that leads nowhere, and without a session nothing fills a new file.
 */
export function replaceIfDamaged(failure: unknown): void {
  // Each connection says so only once. Then it fails with the words that `kosongkan` names.
  adaYangRusak ||= /image is malformed/.test(failureText(failure));
  if (adaYangRusak && !akanDiganti && replica?.status.connected) void gantiNanti(failure);
}

/** The copy of the server's register and master data, the same for the whole process. Doesn't connect. */
export function getPowerSync(): Replica {
  return (replica ??= openReplica({
    name: BERKAS_REPLIKA,
    schema: AppSchema,
    getEncryptionKey: kunciReplika,
    onReplaced: (reason) => catatDibuang({ alasan: failureText(reason) }),
  }));
}

export async function connectPowerSync(): Promise<void> {
  await getPowerSync().connect(new DorirurConnector(), SYNC_OPTIONS);
  if (getPowerSync().status.connected) log.info('PowerSync connected');
}

export async function disconnectPowerSync(): Promise<void> {
  if (!replica) return;
  await replica.disconnect();
  log.info('PowerSync disconnected');
}

/** Starts the stream anew. It does not look at the session: without a token the status tells of the failure. */
export async function reconnectPowerSync(): Promise<void> {
  await getPowerSync().disconnect();
  await connectPowerSync();
}

/** A replica with a damaged page can't be emptied. Callers have made sure that the server can fill a new one. */
async function kosongkan(isi: Replica): Promise<void> {
  try {
    await isi.disconnectAndClear();
  } catch (failure) {
    // SQLCipher reads nothing more through a connection that has come upon such a page, and calls that "out of memory".
    if (!/image is malformed|CORRUPT|out of memory/.test(failureText(failure))) throw failure;
    await gantiNanti(failure);
    throw new Error('Data server di HP ini rusak. Tutup aplikasi lalu buka kembali, agar diunduh ulang.', {
      cause: failure,
    });
  }
}

/** Ends the sync and empties the replica, which stays in use: its live queries go on. */
export async function purgePowerSync(): Promise<void> {
  if (!replica) return;
  await kosongkan(replica);
  log.info('PowerSync purged');
}

/** Empties the replica and downloads everything again. */
export async function resetPowerSync(): Promise<void> {
  if (!replica) {
    log.warn('[powersync] reset called but singleton not initialized');
    return;
  }
  await kosongkan(replica);
  await replica.connect(new DorirurConnector(), SYNC_OPTIONS);
  log.info('[powersync] local data cleared, re-connecting fresh');
}

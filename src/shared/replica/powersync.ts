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

/** Ends the sync and empties the replica, which stays in use: its live queries go on. */
export async function purgePowerSync(): Promise<void> {
  if (!replica) return;
  await replica.disconnectAndClear();
  log.info('PowerSync purged');
}

/** Empties the replica and downloads everything again. */
export async function resetPowerSync(): Promise<void> {
  if (!replica) {
    log.warn('[powersync] reset called but singleton not initialized');
    return;
  }
  await replica.disconnectAndClear();
  await replica.connect(new DorirurConnector(), SYNC_OPTIONS);
  log.info('[powersync] local data cleared, re-connecting fresh');
}

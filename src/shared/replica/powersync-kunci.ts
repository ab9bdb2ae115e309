import { crypto } from '@/platform/crypto';
import { replicaFiles } from '@/platform/replica';
import { secureStorage } from '@/platform/secure-store';
import { failureText, log } from '@/shared/monitoring/log';
import { secureStore } from '@/shared/secure/storage';
import { toHex } from '@/shared/util/hex';

import { siapkanDbTerenkripsi, type AlatDb } from './siapkan-db-terenkripsi';

export const DB_KEY_STORAGE = 'dorirur.dbEncryption.key';
export const BERKAS_REPLIKA = 'powersync-enc.db';

const BERKAS_PLAINTEXT = 'powersync.db';
const PLAINTEXT_DIHAPUS = 'dorirur.ps.legacyPlaintextPurged';

/** Undefined until the key is prepared; null when this process couldn't get one. */
let kunci: string | null | undefined;

const alatNative = (): AlatDb => ({
  bacaKunci: () => secureStorage.getSync(DB_KEY_STORAGE),
  tulisKunci: (baru) => secureStorage.setSync(DB_KEY_STORAGE, baru),
  buatKunci: () => toHex(crypto.randomBytes(32)),
  ujiBuka: (encryptionKey) => replicaFiles.test({ name: BERKAS_REPLIKA, encryptionKey }),
  hapusBerkas: (encryptionKey) => replicaFiles.remove({ name: BERKAS_REPLIKA, encryptionKey }),
});

/** Blocks the script thread once in a process. Null when there can be no key; the log says why. */
export function siapkanKunci(): string | null {
  if (kunci !== undefined) return kunci;
  const mulai = Date.now();
  try {
    const { dipulihkan, alasan, kunciBaru, ...siap } = siapkanDbTerenkripsi(alatNative());
    const ms = Date.now() - mulai;
    if (dipulihkan) catatDibuang({ alasan, kunciBaru, ms });
    else log.info('[powersync] kunci enkripsi siap', { kunciBaru, ms });
    kunci = siap.kunci;
  } catch (failure) {
    log.error('[powersync] gagal menyiapkan basis data terenkripsi', failure);
    kunci = null;
  }
  return kunci;
}

export function catatDibuang(context: { alasan: string | undefined; kunciBaru?: boolean; ms?: number }): void {
  log.warn('[powersync] berkas lokal tak terbaca — dibuang, akan diunduh ulang', context);
}

/** Earlier versions kept the replica unencrypted. */
export async function hapusDbPlaintextLama(): Promise<void> {
  try {
    if ((await secureStore.get(PLAINTEXT_DIHAPUS)) === '1') return;
    replicaFiles.remove({ name: BERKAS_PLAINTEXT, encryptionKey: null });
    await secureStore.set(PLAINTEXT_DIHAPUS, '1');
    log.info('[powersync] berkas plaintext lama dihapus', { file: BERKAS_PLAINTEXT });
  } catch (failure) {
    log.warn('[powersync] gagal menghapus berkas plaintext lama — dicoba lagi nanti', { err: failureText(failure) });
  }
}

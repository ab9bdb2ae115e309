import { files } from '@/platform/files';
import { getDb } from '@/shared/db/sqlite';
import { clearAllCache } from '@/shared/media/cache-gambar';
import { failureText, log } from '@/shared/monitoring/log';
import { SECURE_KEYS, secureStore } from '@/shared/secure/storage';

interface Langkah {
  nama: string;
  jalankan: () => Promise<unknown>;
}

const kosongkan = (tabel: string): Langkah => ({
  nama: tabel,
  jalankan: () => getDb().run(`DELETE FROM ${tabel}`),
});

const hapus = (nama: string): Langkah => {
  const uri = files.documents + nama;
  return { nama: uri, jalankan: () => files.remove(uri) };
};

/**
 * Removes what was fetched to be looked at, of everybody who used this phone. Work that still has to reach the server
 * stays, under its owner's name. Never fails: each step is tried, whatever became of the others.
 */
export async function wipeLocalDataOnLogout(): Promise<void> {
  const semua = [
    kosongkan('offline_downloads'),
    // The notes of deletes that were cut short lead to what is left of their reports.
    { nama: 'sync_status', jalankan: () => getDb().run("DELETE FROM sync_status WHERE status <> 'dihapus'") },
    kosongkan('digest_notifications'),
    { nama: 'cache foto', jalankan: clearAllCache },
    hapus('offline-foto/'),
    hapus('offline-downloads/'),
    hapus('profile-avatar.jpg'),
    { nama: 'avatar uri', jalankan: () => secureStore.remove(SECURE_KEYS.profileAvatarUri) },
  ];
  let gagal = 0;
  for (const { nama, jalankan } of semua) {
    try {
      await jalankan();
    } catch (failure) {
      gagal += 1;
      log.warn('[wipe] langkah gagal — dilanjutkan', { nama, err: failureText(failure) });
    }
  }
  // What couldn't be deleted, as on a full phone, is tried again before the next user's session.
  if (gagal === 0) await secureStore.remove(SECURE_KEYS.leftBy);
  log.info('[wipe] data lokal pengguna dibersihkan', { langkah: semua.length, gagal });
}

/** Before a session ends: the app may be closed before the wipe is done, or the session end without one. Never fails. */
export async function noteLeftBy(userId: string): Promise<void> {
  await secureStore.set(SECURE_KEYS.leftBy, userId).catch((failure: unknown) => {
    log.warn('[wipe] pemilik data tidak tercatat', { err: failureText(failure) });
  });
}

/** Before a session begins: nobody sees what somebody else has left. Their own data is still of use to them. Never fails. */
export async function wipeWhatOthersLeft(userId: string): Promise<void> {
  const owner = await secureStore.get(SECURE_KEYS.leftBy);
  if (owner && owner !== userId) await wipeLocalDataOnLogout();
}

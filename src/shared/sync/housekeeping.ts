import { useAuth } from '@/shared/auth/store';
import { purgeTime, patientPurgeTime } from '@/shared/db/purge-time';
import { getDb } from '@/shared/db/sqlite';
import { purgeStaleFailed, purgeSuccessful } from '@/shared/foto-queue/queue/rawat';
import { evictToBudget } from '@/shared/media/cache-gambar';
import { buangHasilLama, catatHasilLama } from '@/shared/media/normalisasi-foto';
import { failureText, log } from '@/shared/monitoring/log';
import { purgeAccepted, purgeTerminal } from '@/shared/mutation-queue/queue/perawatan';
import { purgeForeignUsers } from '@/shared/offline/offline-cache';
import { runCleanup } from '@/shared/offline/service';
import { secureStore } from '@/shared/secure/storage';
import { DAY_MS, HOUR_MS } from '@/shared/util/durasi';

import { purgeTandaTerima } from './tanda-terima';

const LAST_VACUUM_KEY = 'dorirur.housekeeping.lastVacuum';

const TUNGGU_MULAI_MS = 30_000;

/** Runs the steps until one fails, and adds up what they removed. */
async function bersihkan(nama: string, ...langkah: (() => Promise<number>)[]): Promise<number> {
  let jumlah = 0;
  try {
    for (const satu of langkah) jumlah += await satu();
  } catch (failure) {
    log.warn(`[housekeeping] purge ${nama} gagal`, { err: failureText(failure) });
  }
  return jumlah;
}

interface Purged {
  foto: number;
  mutation: number;
  offline: number;
}

/**
 * Removes what the queues and the offline copies no longer need. Returns how many rows of each. Never fails. With
 * `onlyDelivered`, photos and changes that were given up stay, however old they are.
 */
export async function runQuickPurge({ onlyDelivered = false } = {}): Promise<Purged> {
  const waktu = await purgeTime();
  const waktuSabar = await patientPurgeTime(useAuth.getState().user?.id);
  const foto = await bersihkan(
    'antrean foto',
    () => purgeSuccessful(waktu),
    ...(onlyDelivered ? [] : [() => purgeStaleFailed(waktuSabar)]),
  );
  void evictToBudget();
  buangHasilLama(waktuSabar).catch(() => {});
  const mutation = await bersihkan('mutation_queue', () =>
    onlyDelivered ? purgeAccepted() : purgeTerminal(undefined, waktuSabar),
  );
  await bersihkan('laporan_terkirim', () => purgeTandaTerima(waktu));
  const offline = await bersihkan(
    'offline_downloads',
    async () => (await runCleanup(waktuSabar)).removed,
    purgeForeignUsers,
  );
  const dibuang = { foto, mutation, offline };
  if (foto + mutation + offline > 0) log.info('[housekeeping] quick purge done', dibuang);
  return dibuang;
}

async function baruDipadatkan(): Promise<boolean> {
  const terakhir = Number.parseInt((await secureStore.get(LAST_VACUUM_KEY)) ?? '', 10);
  // The absolute value keeps a clock that was set back from postponing the compaction.
  return Math.abs(Date.now() - terakhir) < DAY_MS;
}

/**
 * Whether less than a tenth of the file is free. Compacting writes all of it anew, which takes a cheap phone some seconds, and
 * every save waits for that.
 */
async function masihPadat(): Promise<boolean> {
  const kosong = await getDb().first<{ freelist_count: number }>('PRAGMA freelist_count;');
  const semua = await getDb().first<{ page_count: number }>('PRAGMA page_count;');
  return 10 * kosong!.freelist_count < semua!.page_count;
}

/** Gives the space of deleted rows back to the phone, at most once a day. Whether the file is compact now. Never fails. */
export async function runVacuumIfDue(force = false): Promise<boolean> {
  try {
    if (!force && (await baruDipadatkan())) return false;
    const perlu = force || !(await masihPadat());
    if (perlu) await getDb().run('VACUUM;');
    await secureStore.set(LAST_VACUUM_KEY, String(Date.now()));
    log.info('[housekeeping] VACUUM done', { perlu });
    return true;
  } catch (failure) {
    log.warn('[housekeeping] VACUUM failed', { err: failureText(failure) });
    return false;
  }
}

let hentikan: (() => void) | null = null;

/**
 * Keeps the phone's storage from filling up for as long as the app runs. `sebelumnya` finishes what was cut short, and runs
 * before each purge. Returns the function that ends it.
 */
export function startHousekeeping(sebelumnya: () => Promise<void> = () => Promise.resolve()): () => void {
  if (hentikan) return hentikan;
  void catatHasilLama();
  const rapikan = () => void sebelumnya().then(() => runQuickPurge());
  const pertama = setTimeout(() => {
    rapikan();
    void runVacuumIfDue();
  }, TUNGGU_MULAI_MS);
  const berkala = [setInterval(rapikan, HOUR_MS), setInterval(() => void runVacuumIfDue(), 6 * HOUR_MS)];
  hentikan = () => {
    hentikan = null;
    clearTimeout(pertama);
    berkala.forEach((timer) => clearInterval(timer));
  };
  return hentikan;
}

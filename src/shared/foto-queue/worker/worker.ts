import { useAuth } from '@/shared/auth/store';
import { log } from '@/shared/monitoring/log';
import { isOnline } from '@/shared/network/net';
import { createQueueWorker } from '@/shared/network/queue-worker';

import { fetchPendingBatch, serahkanKePenulis, tahanDiBelakangPerubahan } from '../queue/kirim';
import { rescueStuckInProgress } from '../queue/ulang';
import { BATAS_JALUR_SEMPIT_MS, BATAS_UNGGAH_MS } from '../unggah';
import { deliverRow } from './kirim';
import { periksaYangSampai } from './periksa';

const JEDA_DEPAN_MS = 2000;
const JEDA_BELAKANG_MS = 30_000;
/** After so many ticks without a photo, the database is asked less often. */
const DETAK_SEPI = 3;
const JEDA_SEPI_MS = 30_000;
/** So many photos go side by side. */
const UKURAN_BATCH = 5;

const worker = createQueueWorker({
  foregroundMs: JEDA_DEPAN_MS,
  backgroundMs: JEDA_BELAKANG_MS,
  isWorthATurn: () => detakSepi < DETAK_SEPI || performance.now() - terakhirDiambil >= JEDA_SEPI_MS,
  onKick: () => (detakSepi = 0),
  deliver: jalankan,
});
export const { kick: kickWorker, tickSekali, isTicking: isFotoWorkerTicking } = worker;

/** Stops the worker. Null while it's stopped. */
let hentikan: (() => void) | null = null;
/** Rows may still be marked as in progress from before the app was killed or a tick broke off. */
let adaSisa = true;
let detakSepi = 0;
/** Fewer on a thin line, and for longer: none of five would arrive in time there, however often they are tried. */
let sejajar = UKURAN_BATCH;
/** The time of the last fetch, from `performance.now`, which can't be set back. */
let terakhirDiambil = -Infinity;

/** Delivers the queued photos for as long as the app runs. Returns the function that stops it. */
export function startFotoUploadWorker(): () => void {
  if (hentikan) {
    log.info('foto worker already running');
    return hentikan;
  }
  log.info('foto worker started', { interval: JEDA_DEPAN_MS });
  adaSisa = true;
  const berhenti = worker.start();
  hentikan = () => {
    hentikan = null;
    berhenti();
    log.info('foto worker stopped');
  };
  return hentikan;
}

const bisaMengirim = () => isOnline() && useAuth.getState().sesiServer;

async function jalankan(goesOn: () => boolean): Promise<void> {
  try {
    if (adaSisa) await rescueStuckInProgress();
    adaSisa = false;
    if (!bisaMengirim()) return;
    detakSepi += 1;
    while ((await kirimBerikutnya()) || (await periksaYangSampai())) if (!goesOn() || !bisaMengirim()) return;
  } catch (failure) {
    adaSisa = true;
    // A database that can't be used, as in a second tab, isn't asked all the time either.
    detakSepi += 1;
    terakhirDiambil = performance.now();
    log.error('foto worker tick error', failure);
  }
}

/** Delivers the next batch. Returns whether there may be more to deliver at once. */
async function kirimBerikutnya(): Promise<boolean> {
  terakhirDiambil = performance.now();
  const diminta = sejajar;
  await serahkanKePenulis();
  await tahanDiBelakangPerubahan();
  const rows = await fetchPendingBatch(diminta);
  if (rows.length === 0) return false;
  detakSepi = 0;
  log.debug('foto worker tick', { count: rows.length });
  // All uploads are awaited even when one throws, so that the next tick doesn't send the others a second time.
  const batasMs = sejajar < UKURAN_BATCH ? BATAS_JALUR_SEMPIT_MS : BATAS_UNGGAH_MS;
  const hasil = await Promise.allSettled(rows.map((row) => deliverRow(row, batasMs)));
  const gagal = hasil.find((satu) => satu.status === 'rejected');
  if (gagal) throw gagal.reason;
  const adaYangSampai = hasil.some((satu) => satu.status === 'fulfilled' && satu.value);
  const lamaMs = performance.now() - terakhirDiambil;
  if (lamaMs >= BATAS_UNGGAH_MS) sejajar = 1;
  // Twice as many would still arrive in time.
  else if (adaYangSampai && lamaMs < BATAS_UNGGAH_MS / 2) sejajar = Math.min(UKURAN_BATCH, 2 * sejajar);
  // A photo that got through makes room for the next one of its place.
  return rows.length === diminta || adaYangSampai;
}

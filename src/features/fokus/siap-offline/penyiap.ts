import { create } from 'zustand';

import { jalankanAutoUnduh, unduhRekaman } from '@/features/temuan/unduh-offline';
import { workOrderApi } from '@/features/work-order/api';
import { KIND_CACHE_WO } from '@/features/work-order/data/kunci';
import { normalisasiDetail, type DetailWorkOrder } from '@/features/work-order/rekaman';
import { kunciItemTugas } from '@/features/work-order/tugas/item';
import { appState } from '@/platform/app-state';
import { createQueue } from '@/platform/queue';
import { normalizeError } from '@/shared/api/client';
import { cobaDuaKali } from '@/shared/api/coba-dua-kali';
import { isServersVerdict } from '@/shared/api/http';
import { cakupanAkun } from '@/shared/auth/schemas';
import { useAuth } from '@/shared/auth/store';
import { prefetchImages } from '@/shared/foto/prefetch';
import { statusLaporan } from '@/shared/laporan/rekaman';
import { log } from '@/shared/monitoring/log';
import { cacheDetail } from '@/shared/offline/offline-cache';
import { copyTimes, isSaved, listOfflineForUser, savedIds } from '@/shared/offline/service';
import { HOUR_MS, MINUTE_MS } from '@/shared/util/durasi';
import { isPlainObject } from '@/shared/util/json';

const SEGAR_MS = 6 * HOUR_MS;
const JEDA_COBA_MS = 5 * MINUTE_MS;

/** What the tasks of a box need where there is no signal. */
export interface BahanSiap {
  wo: readonly string[];
  temuan: readonly string[];
  foto: readonly string[];
}

interface KeadaanPenyiap {
  /** How many runs haven't ended. */
  berjalan: number;
  /** `kunciItemTugas` of each work order and each finding that can be worked on without a signal. */
  tersimpan: ReadonlySet<string>;
}

const AWAL: KeadaanPenyiap = { berjalan: 0, tersimpan: new Set() };
export const usePenyiapOffline = create(() => AWAL);

const kunciWo = (id: string) => kunciItemTugas({ sumber: 'WO', id });
export const kunciTemuan = (id: string) => kunciItemTugas({ sumber: 'TEMUAN', id });

/** By `kunciItemTugas`, when the next try may be made. A work order's photos have a key of their own, so that its text never waits for them. */
const gerbang = new Map<string, number>();
const fotoDiambil = new Set<string>();

const userKini = () => useAuth.getState().user?.id;

// What somebody was refused says nothing about the next user of the phone, nor about the unit that they are given later.
useAuth.subscribe(({ user }, { user: lama }) => {
  const orangLain = user?.id !== lama?.id;
  if (orangLain || (user && lama && cakupanAkun(user) !== cakupanAkun(lama))) gerbang.clear();
  if (!orangLain) return;
  fotoDiambil.clear();
  usePenyiapOffline.setState({ tersimpan: AWAL.tersimpan });
});

function bolehCoba(kunci: string): boolean {
  const sisa = (gerbang.get(kunci) ?? 0) - Date.now();
  // A longer pause than any was set before the clock was put back.
  return sisa <= 0 || (sisa > JEDA_COBA_MS && sisa < Infinity);
}

/**
 * Leaves a task that has failed out of the next runs, for some minutes. Not after the phone was put away: from Android 15 on, the app has
 * no network then, and all that is left fails at once.
 */
function tunda(kunci: string): void {
  if (appState.current() === 'active') gerbang.set(kunci, Date.now() + JEDA_COBA_MS);
}

/** The reports that the team lead wants corrected. As this phone had them, they can't be edited. */
const dikembalikan = ({ modul, laporan }: DetailWorkOrder) =>
  laporan.flatMap((satu) => (statusLaporan(satu) === 'REJECT' ? { kind: modul, id: satu.id } : []));

/** When the copies of work orders were read. Those whose reports were sent back and aren't here are left out. */
async function bacaWaktuWo(): Promise<Map<string, number>> {
  const waktu = await copyTimes(KIND_CACHE_WO);
  for (const { resourceId, data } of await listOfflineForUser(KIND_CACHE_WO)) {
    for (const { kind, id } of isPlainObject(data) ? dikembalikan(normalisasiDetail(data)) : []) {
      if (!(await isSaved(kind, id))) waktu.delete(resourceId);
    }
  }
  return waktu;
}

/**
 * The work orders that have to be saved with the photos that the team lead has added, and aren't. Only saving renews one that was saved
 * once, also when its photos have been taken away.
 */
async function bacaWoTanpaFoto(): Promise<Set<string>> {
  const tersimpan = await savedIds(KIND_CACHE_WO);
  const kurang = (await listOfflineForUser(KIND_CACHE_WO)).filter(({ resourceId, data, savedAt }) => {
    const berfoto = isPlainObject(data) && normalisasiDetail(data).fotoRujukanUrls.length > 0;
    return (berfoto || savedAt !== null) && !tersimpan.has(resourceId);
  });
  return new Set(kurang.map(({ resourceId }) => resourceId));
}

/** What the signed-in user has on the phone. Empty when that can't be read. */
export async function bacaTersimpan(): Promise<Set<string>> {
  try {
    const [waktu, tanpaFoto, temuan] = await Promise.all([bacaWaktuWo(), bacaWoTanpaFoto(), savedIds('temuan')]);
    const wo = [...waktu.keys()].filter((id) => !tanpaFoto.has(id));
    return new Set([...wo.map(kunciWo), ...[...temuan].map(kunciTemuan)]);
  } catch {
    return new Set();
  }
}

/**
 * Stores the details of work orders whose copy is missing, outdated or some hours old, one after another, each with its reports
 * that were sent back. Never fails.
 */
export async function unduhDetailWo(ids: readonly string[], batal: () => boolean): Promise<void> {
  const disimpan = await bacaWaktuWo().catch(() => new Map<string, number>());
  for (const id of ids) {
    if (batal()) return;
    const kunci = kunciWo(id);
    if (Math.abs(Date.now() - (disimpan.get(id) ?? 0)) < SEGAR_MS || !bolehCoba(kunci)) continue;
    try {
      const dibaca = Date.now();
      const detail = await cobaDuaKali(() => workOrderApi.detail(id));
      if (batal()) return;
      await cacheDetail(KIND_CACHE_WO, id, detail, { dibaca });
      const hasil = [];
      for (const { kind, id: laporanId } of dikembalikan(detail)) hasil.push(await unduhRekaman(kind, laporanId));
      if (batal()) return;
      if (hasil.some((satu) => satu !== 'tersimpan')) tunda(kunci);
    } catch (failure) {
      if (batal()) return;
      if (isServersVerdict(failure, 403, 404)) gerbang.set(kunci, Infinity);
      else tunda(kunci);
      log.warn('[fokus] unduh detail WO gagal', { id, err: normalizeError(failure).message });
    }
  }
}

/** Saves the work orders that lack their photos. Never fails. */
async function unduhFotoWo(ids: readonly string[], batal: () => boolean): Promise<void> {
  const tanpaFoto = await bacaWoTanpaFoto().catch(() => new Set<string>());
  for (const id of ids.filter((satu) => tanpaFoto.has(satu))) {
    if (batal()) return;
    const kunci = `${kunciWo(id)}:foto`;
    if (!bolehCoba(kunciWo(id)) || !bolehCoba(kunci)) continue;
    const hasil = await unduhRekaman(KIND_CACHE_WO, id);
    if (batal()) return;
    if (hasil !== 'tersimpan') tunda(kunci);
  }
}

async function unduhTemuan(ids: readonly string[], batal: () => boolean): Promise<void> {
  const hasil = await jalankanAutoUnduh({
    temuanIdsUnduh: ids.filter((id) => bolehCoba(kunciTemuan(id))),
    lewati: new Set(),
    batal,
  });
  if (batal()) return;
  for (const [id, satu] of hasil) {
    if (satu === 'ditolak') gerbang.set(kunciTemuan(id), Infinity);
    else if (satu === 'gagal') tunda(kunciTemuan(id));
  }
}

function ambilFoto(urls: readonly string[]): void {
  const baru = urls.filter((url) => !fotoDiambil.has(url));
  for (const url of baru) fotoDiambil.add(url);
  // One after another they may take minutes, and what is left fails when the phone is put away. The next run asks for it again.
  prefetchImages(baru, (url) => fotoDiambil.delete(url));
}

/** A run that was told to stop may still be at its last record. */
const giliran = createQueue();

const ubahBerjalan = (beda: number) => usePenyiapOffline.setState(({ berjalan }) => ({ berjalan: berjalan + beda }));

interface PilihanSiap {
  /** Without it, the run only looks what is there. */
  unduh: boolean;
}

/**
 * Copies to the phone what the signed-in user's tasks need, and tells in its store how far that is. Returns the function that
 * stops it.
 */
export function siapkanOffline(bahan: BahanSiap, { unduh }: PilihanSiap): () => void {
  const userId = userKini();
  let dihentikan = false;
  const batal = () => dihentikan || userKini() !== userId;
  // Who signs out is still there for a moment after the server session has gone.
  const batalUnduh = () => batal() || !useAuth.getState().sesiServer;

  async function lihat(): Promise<void> {
    const tersimpan = await bacaTersimpan();
    if (!batal()) usePenyiapOffline.setState({ tersimpan });
  }
  async function jalan(): Promise<void> {
    if (batalUnduh()) return;
    await unduhDetailWo(bahan.wo, batalUnduh);
    await lihat();
    if (!batalUnduh()) await unduhTemuan(bahan.temuan, batalUnduh);
    // Last: on a weak signal they take minutes, in which the officer may leave it without the other tasks.
    await unduhFotoWo(bahan.wo, batalUnduh);
    await lihat();
  }

  void lihat();
  if (unduh) {
    ambilFoto(bahan.foto);
    ubahBerjalan(1);
    void giliran(jalan).finally(() => ubahBerjalan(-1));
  }
  return () => {
    dihentikan = true;
  };
}

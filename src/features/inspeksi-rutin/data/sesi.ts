import { create } from 'zustand';

import type { Statements } from '@/platform/database/types';
import { createQueue } from '@/platform/queue';
import { useAuth } from '@/shared/auth/store';
import { getDb, initDatabase } from '@/shared/db/sqlite';
import { listRecordsAwaitingFotos } from '@/shared/foto-queue/queue/daftar';
import { failureText, log } from '@/shared/monitoring/log';
import { getDeletedPatrols, getUnacceptedPatrols } from '@/shared/mutation-queue/queue/patroli';
import { getGivenUpIds } from '@/shared/mutation-queue/queue/rekaman';

import { rapikanRiwayat, SESI_KOSONG, terapkanKelola, type SesiHp, type SlotSesi } from '../aturan/sesi';
import type { RingkasanSesi } from '../rekaman-server';
import {
  bacaDaftar,
  bacaKelolaTertunda,
  bacaSesi,
  tulisDaftar,
  tulisKelolaTertunda,
  tulisSesi,
  type NamaDaftar,
  type SesiTersimpan,
} from './simpanan';

interface TokoSesi extends SesiHp {
  /** Whose sessions these are. They count only when this is the signed-in user and `siap` is true. */
  userId: string | null;
  siap: boolean;
  /** The last lists from the server: the officer's own sessions, and those of their area. Null before the first. */
  daftarServer: readonly RingkasanSesi[] | null;
  daftarWilayah: readonly RingkasanSesi[] | null;
  /** Sessions deleted on this phone, which the server's lists may still name. */
  dihapus: readonly string[];
  /**
   * Not null while the phone had no room for what the load has put in order. These are the changes whose notes are still
   * stored: the next act stores everything, so that no later start applies them again over something newer.
   */
  belumTertulis: readonly string[] | null;
  /** Loads an officer's sessions. Rejects, and leaves the store not ready, when the database can't be read. */
  muat: (userId: string) => Promise<void>;
  simpanDaftarServer: (rows: readonly RingkasanSesi[]) => Promise<void>;
  simpanDaftarWilayah: (rows: readonly RingkasanSesi[]) => Promise<void>;
}

const KOSONG = {
  ...SESI_KOSONG,
  userId: null,
  siap: false,
  daftarServer: null,
  daftarWilayah: null,
  dihapus: [],
  belumTertulis: null,
};

/** The signed-in officer's sessions on this phone. Only the functions in `kirim/` change them. */
export const useSesiInspeksi = create<TokoSesi>()(() => ({
  ...KOSONG,
  muat: (userId) => giliranSesi(() => muatDalamGiliran(userId)),
  simpanDaftarServer: (rows) => simpanDaftar('daftarServer', rows),
  simpanDaftarWilayah: (rows) => simpanDaftar('daftarWilayah', rows),
}));

/** The running sessions of an officer. Null until they have been read from the phone. */
export const useSlotSesi = (userId: string | null): SlotSesi | null =>
  useSesiInspeksi((toko) => (toko.siap && toko.userId === userId ? toko.aktifTier : null));

const penggunaMasuk = () => useAuth.getState().user?.id ?? null;

// The next user of the phone must not see the sessions of the last one. What is stored stays.
useAuth.subscribe(() => {
  const { userId } = useSesiInspeksi.getState();
  if (userId !== null && userId !== penggunaMasuk()) useSesiInspeksi.setState(KOSONG);
});

/** Everything that changes sessions runs one after another, each reading what the last one has left. */
export const giliranSesi = createQueue();

/** The sessions and results of which something has yet to reach the server. */
async function belumTerkirim(userId: string, db: Statements): Promise<Set<string>> {
  const perubahan = await getUnacceptedPatrols(userId, db);
  const foto = await listRecordsAwaitingFotos('inspeksi_rutin_hasil', userId, { db });
  return new Set([...perubahan, ...foto]);
}

/**
 * Writes the sessions in the transaction of an act. Returns them as they are stored: a history that grows is trimmed. What has
 * just entered it stays, however old it is by a clock that was put right: a form may still be open for that session.
 */
export async function simpanSesi(
  tx: Statements,
  userId: string,
  { aktifTier, riwayat }: SesiHp,
  sebelum: SesiHp,
): Promise<SesiHp> {
  const dikenal = new Set(sebelum.riwayat.map(({ id }) => id));
  const baru = riwayat.flatMap(({ id }) => (dikenal.has(id) ? [] : id));
  const tertahan = async () => new Set([...baru, ...(await belumTerkirim(userId, tx))]);
  const rapi = baru.length > 0 ? rapikanRiwayat(riwayat, Date.now(), await tertahan()) : riwayat;
  const sesi = { aktifTier, riwayat: rapi };
  const { belumTertulis } = useSesiInspeksi.getState();
  await tulisSesi(tx, userId, sesi, belumTertulis ? null : sebelum);
  if (belumTertulis?.length) {
    const kelola = await bacaKelolaTertunda(tx, userId);
    const sisa = kelola.filter(({ mutasiId }) => !belumTertulis.includes(mutasiId));
    await tulisKelolaTertunda(tx, userId, sisa);
  }
  return sesi;
}

/** Shows sessions once they are stored, unless another user has signed in meanwhile. */
export function tampilkanSesi(userId: string, sesi: SesiHp): void {
  const kini = useSesiInspeksi.getState();
  if (kini.userId !== userId || !kini.siap) return;
  if (sesi.aktifTier === kini.aktifTier && sesi.riwayat === kini.riwayat) return;
  useSesiInspeksi.setState({ ...sesi, belumTertulis: null });
}

/** Does the same as `muat`, for whoever has the turn already. */
export async function muatDalamGiliran(userId: string): Promise<void> {
  const kini = useSesiInspeksi.getState();
  if (userId !== penggunaMasuk() || (kini.userId === userId && kini.siap)) return;
  useSesiInspeksi.setState({ ...KOSONG, userId });
  try {
    await initDatabase();
    const { sesi, dihapus, belumTertulis } = await selesaikanKelola(userId, await bacaSesi(userId));
    const [daftarServer, daftarWilayah] = await Promise.all([
      bacaDaftarTanpa(userId, 'daftarServer', dihapus),
      bacaDaftarTanpa(userId, 'daftarWilayah', dihapus),
    ]);
    if (useSesiInspeksi.getState().userId !== userId) return;
    useSesiInspeksi.setState({ ...sesi, daftarServer, daftarWilayah, dihapus, belumTertulis, siap: true });
  } catch (failure) {
    log.warn('[inspeksi-rutin] simpanan sesi tidak terbaca', { err: failureText(failure) });
    throw failure;
  }
}

/** Gives an officer's sessions to whoever has the turn, also once the officer is signed out. */
export async function sesiDalamGiliran(userId: string): Promise<SesiHp> {
  await muatDalamGiliran(userId);
  const { userId: pemilik, siap, aktifTier, riwayat } = useSesiInspeksi.getState();
  return siap && pemilik === userId ? { aktifTier, riwayat } : (await bacaSesi(userId)).sesi;
}

/** Does the same as `sesiDalamGiliran`, for whoever has no turn yet. */
export const sesiMilik = (userId: string): Promise<SesiHp> => giliranSesi(() => sesiDalamGiliran(userId));

/**
 * Trims the history, and shows the changes for whose answer the app was waiting when it was killed. One that was refused
 * since then is left out.
 */
async function selesaikanKelola(userId: string, { sesi, kelola, dirapikan }: SesiTersimpan) {
  const db = getDb();
  const ditolak = await getGivenUpIds(
    kelola.map(({ mutasiId }) => mutasiId),
    db,
  );
  const berlaku = kelola.filter(({ mutasiId }) => !ditolak.includes(mutasiId));
  const { aktifTier, riwayat } = berlaku.reduce(terapkanKelola, sesi);
  const baru = { aktifTier, riwayat: rapikanRiwayat(riwayat, Date.now(), await belumTerkirim(userId, db)) };
  const baruDihapus = berlaku.flatMap(({ aksi, sesiId }) => (aksi === 'hapus' ? sesiId : []));
  // Of an earlier deletion there is no note any more, but the server may still list its session.
  const dihapus = [...new Set([...baruDihapus, ...(await getDeletedPatrols(userId, db))])];
  if (!dirapikan && kelola.length === 0) return { sesi: baru, dihapus, belumTertulis: null };
  try {
    await db.transaction(async (tx) => {
      await tulisSesi(tx, userId, baru, null);
      await tulisKelolaTertunda(tx, userId, []);
    });
    return { sesi: baru, dihapus, belumTertulis: null };
  } catch (failure) {
    log.warn('[inspeksi-rutin] simpanan sesi gagal ditulis', { err: failureText(failure) });
    return { sesi: baru, dihapus, belumTertulis: kelola.map(({ mutasiId }) => mutasiId) };
  }
}

/** Reads a kept list, and takes out of it for good what was deleted while the app was killed. */
async function bacaDaftarTanpa(userId: string, nama: NamaDaftar, dihapus: readonly string[]) {
  const daftar = await bacaDaftar(userId, nama);
  const sisa = daftar?.filter(({ id }) => !dihapus.includes(id));
  if (!sisa || sisa.length === daftar?.length) return daftar;
  await tulisDaftar(userId, nama, sisa);
  return sisa;
}

async function simpanDaftar(nama: NamaDaftar, rows: readonly RingkasanSesi[]): Promise<void> {
  useSesiInspeksi.setState({ [nama]: rows });
  const { userId } = useSesiInspeksi.getState();
  if (userId) await tulisDaftar(userId, nama, rows);
}

/** Takes a deleted session out of the server's lists too, until these are fetched again. */
export async function lupakanDariDaftar(userId: string, sesiId: string): Promise<void> {
  const kini = useSesiInspeksi.getState();
  if (kini.userId !== userId) return;
  useSesiInspeksi.setState({ dihapus: [...new Set([...kini.dihapus, sesiId])] });
  for (const nama of ['daftarServer', 'daftarWilayah'] as const) {
    const sisa = kini[nama]?.filter(({ id }) => id !== sesiId);
    if (sisa && sisa.length !== kini[nama]?.length) await simpanDaftar(nama, sisa);
  }
}

/**
 * Shows those deleted sessions again that the server still lists, because it has refused the deletion: perhaps a leader has
 * added a result. `dihapus` were deleted before the server was asked.
 */
export async function tampilkanYangTetapAda(
  userId: string,
  dihapus: readonly string[],
  rows: readonly RingkasanSesi[],
): Promise<void> {
  const terdaftar = dihapus.filter((id) => rows.some((baris) => baris.id === id));
  if (terdaftar.length === 0) return;
  const berlaku = await getDeletedPatrols(userId);
  const tetapAda = terdaftar.filter((id) => !berlaku.includes(id));
  const kini = useSesiInspeksi.getState();
  if (kini.userId !== userId || tetapAda.length === 0) return;
  useSesiInspeksi.setState({ dihapus: kini.dihapus.filter((id) => !tetapAda.includes(id)) });
}

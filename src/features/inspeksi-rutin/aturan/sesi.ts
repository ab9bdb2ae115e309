import { DAY_MS } from '@/shared/util/durasi';
import { isPlainObject } from '@/shared/util/json';
import { toInstant } from '@/shared/util/wita';

import { tierSesi, type HasilInspeksi, type SesiInspeksi, type Tier } from '../rekaman';
import { MASA_SESI_HARI } from './hak';
import type { IsiUbahSesi } from './tujuan-terencana';

/** The running session of each tier. */
export type SlotSesi = Readonly<Record<Tier, SesiInspeksi | null>>;

/** One officer's sessions on this phone. Each function below returns the very same object when it changes nothing. */
export interface SesiHp {
  aktifTier: SlotSesi;
  /** Sessions that stopped running here, the newest first. */
  riwayat: readonly SesiInspeksi[];
}

export const SLOT_KOSONG: SlotSesi = { 1: null, 2: null };
export const SESI_KOSONG: SesiHp = { aktifTier: SLOT_KOSONG, riwayat: [] };

const RIWAYAT_MS = 3 * DAY_MS;
const MAKS_RIWAYAT = 20;

export const daftarSesiAktif = (slot: SlotSesi): SesiInspeksi[] => [slot[1], slot[2]].filter((sesi) => sesi !== null);

export const cariSesiAktif = (slot: SlotSesi, id: string): SesiInspeksi | null =>
  daftarSesiAktif(slot).find((sesi) => sesi.id === id) ?? null;

export const cariSesi = ({ aktifTier, riwayat }: SesiHp, id: string): SesiInspeksi | null =>
  cariSesiAktif(aktifTier, id) ?? riwayat.find((sesi) => sesi.id === id) ?? null;

/** The wanted tier, or else the one that has a running session. */
export function pilihTierAktif(slot: SlotSesi, tier?: unknown): Tier {
  if (tier === 1 || tier === '1') return 1;
  if (tier === 2 || tier === '2') return 2;
  return !slot[1] && slot[2] ? 2 : 1;
}

const tanpa = (riwayat: readonly SesiInspeksi[], id: string) => riwayat.filter((sesi) => sesi.id !== id);

export const setAktif = (sesiHp: SesiHp, sesi: SesiInspeksi): SesiHp => ({
  ...sesiHp,
  aktifTier: { ...sesiHp.aktifTier, [tierSesi(sesi)]: sesi },
});

/** Changes a running session. One whose tier changes moves to that tier's slot, if it is free. */
export function ubahAktif(sesiHp: SesiHp, id: string, ubah: (sesi: SesiInspeksi) => SesiInspeksi): SesiHp {
  const { aktifTier } = sesiHp;
  const lama = cariSesiAktif(aktifTier, id);
  const baru = lama && ubah(lama);
  if (!baru || baru === lama) return sesiHp;
  const slot: Tier = aktifTier[1] === lama ? 1 : 2;
  const tujuan = aktifTier[tierSesi(baru)] ? slot : tierSesi(baru);
  return { ...sesiHp, aktifTier: { ...aktifTier, [slot]: null, [tujuan]: baru } };
}

export function ubahRiwayat(sesiHp: SesiHp, id: string, ubah: (sesi: SesiInspeksi) => SesiInspeksi): SesiHp {
  const riwayat = sesiHp.riwayat.map((sesi) => (sesi.id === id ? ubah(sesi) : sesi));
  return riwayat.some((sesi, nomor) => sesi !== sesiHp.riwayat[nomor]) ? { ...sesiHp, riwayat } : sesiHp;
}

/** Changes a session wherever it is. */
export function ubahSesiHp(sesiHp: SesiHp, id: string, ubah: (sesi: SesiInspeksi) => SesiInspeksi): SesiHp {
  return cariSesiAktif(sesiHp.aktifTier, id) ? ubahAktif(sesiHp, id, ubah) : ubahRiwayat(sesiHp, id, ubah);
}

export const tambahRiwayat = (sesiHp: SesiHp, sesi: SesiInspeksi): SesiHp => ({
  ...sesiHp,
  riwayat: [sesi, ...tanpa(sesiHp.riwayat, sesi.id)],
});

/** Takes a running session out of its slot and into the history. */
export function arsipkanAktif(
  sesiHp: SesiHp,
  id: string,
  isi: Pick<SesiInspeksi, 'status' | 'selesaiAt'> & Partial<Pick<SesiInspeksi, 'catatan' | 'lewatHari'>>,
): SesiHp {
  const sesi = cariSesiAktif(sesiHp.aktifTier, id);
  if (!sesi) return sesiHp;
  const slot: Tier = sesiHp.aktifTier[1] === sesi ? 1 : 2;
  return tambahRiwayat({ ...sesiHp, aktifTier: { ...sesiHp.aktifTier, [slot]: null } }, { ...sesi, ...isi });
}

/** Lets a session run on this phone again. */
export const aktifkanLagi = (sesiHp: SesiHp, sesi: SesiInspeksi): SesiHp => ({
  ...setAktif(sesiHp, sesi),
  riwayat: tanpa(sesiHp.riwayat, sesi.id),
});

export function hapusLokal(sesiHp: SesiHp, id: string): SesiHp {
  const { aktifTier, riwayat } = sesiHp;
  if (!cariSesi(sesiHp, id)) return sesiHp;
  const sisa = (sesi: SesiInspeksi | null) => (sesi?.id === id ? null : sesi);
  return { aktifTier: { 1: sisa(aktifTier[1]), 2: sisa(aktifTier[2]) }, riwayat: tanpa(riwayat, id) };
}

/** The session that has a result, whether that still runs or not. */
export const sesiBerhasil = ({ aktifTier, riwayat }: SesiHp, hasilId: string): SesiInspeksi | undefined =>
  [...daftarSesiAktif(aktifTier), ...riwayat].find(({ hasil }) => hasil.some(({ id }) => id === hasilId));

/** Takes a result out of its session. */
export function keluarkanHasil(sesiHp: SesiHp, hasilId: string): SesiHp {
  const pemilik = sesiBerhasil(sesiHp, hasilId);
  if (!pemilik) return sesiHp;
  return ubahSesiHp(sesiHp, pemilik.id, (sesi) => ({
    ...sesi,
    hasil: sesi.hasil.filter(({ id }) => id !== hasilId),
  }));
}

/** The place of the next result: behind the last one that is there. */
export const urutanBerikut = (hasil: readonly Pick<HasilInspeksi, 'urutan'>[]): number =>
  hasil.reduce((terakhir, { urutan }) => Math.max(terakhir, urutan), -1) + 1;

/** When a session ended, or else began. NaN for a text that is no time. */
const waktuSesi = ({ selesaiAt, mulaiAt }: SesiInspeksi) => toInstant(selesaiAt ?? mulaiAt).getTime();

/** When a session stopped running. One that nobody ended ran until its days were over, and can still go on after that. */
function waktuBerhenti(sesi: SesiInspeksi): number {
  const { status, selesaiAt, dilanjutkanAt, mulaiAt } = sesi;
  if (status !== 'DITUTUP_OTOMATIS' || selesaiAt) return waktuSesi(sesi);
  return toInstant(dilanjutkanAt ?? mulaiAt).getTime() + MASA_SESI_HARI * DAY_MS;
}

/**
 * Keeps the last days of the history. A session of which anything has yet to reach the server stays, whatever its age: its
 * clock may have jumped, and nowhere else does the phone show it.
 */
export function rapikanRiwayat(
  riwayat: readonly SesiInspeksi[],
  sekarang: number,
  belumTerkirim: ReadonlySet<string>,
): SesiInspeksi[] {
  const tertahan = ({ id, hasil }: SesiInspeksi) =>
    belumTerkirim.has(id) || (belumTerkirim.size > 0 && hasil.some((satu) => belumTerkirim.has(satu.id)));
  let terbaru = 0;
  return riwayat.filter((sesi) => {
    if (sekarang - waktuBerhenti(sesi) <= RIWAYAT_MS && ++terbaru <= MAKS_RIWAYAT) return true;
    return tertahan(sesi);
  });
}

/** Of two entries for one session the later one counts. The result begins with the latest session. */
export function gabungRiwayat(lama: readonly SesiInspeksi[], baru: readonly SesiInspeksi[]): SesiInspeksi[] {
  const waktu = (sesi: SesiInspeksi) => waktuSesi(sesi) || 0;
  const perId = new Map(lama.filter(({ id }) => id).map((sesi) => [sesi.id, sesi]));
  for (const sesi of baru) {
    const ada = perId.get(sesi.id);
    if (sesi.id && (!ada || waktu(sesi) >= waktu(ada))) perId.set(sesi.id, sesi);
  }
  return [...perId.values()].sort((a, b) => waktu(b) - waktu(a));
}

/** The main record as it is stored. Older versions kept the history in it. */
export interface SimpananSesi {
  v: 1;
  aktif: SesiInspeksi | null;
  aktifTier2: SesiInspeksi | null;
  riwayat: readonly SesiInspeksi[];
}

/** Only what has an id and its results is a session: a screen would fall over anything else. */
const adalahSesi = (nilai: unknown): nilai is SesiInspeksi =>
  isPlainObject(nilai) && typeof nilai.id === 'string' && nilai.id !== '' && Array.isArray(nilai.hasil);

export const bacaDaftarSesi = (nilai: unknown): SesiInspeksi[] =>
  Array.isArray(nilai) ? nilai.filter(adalahSesi) : [];

/** The sessions of the main record. Null for one of another version. */
export function bacaSimpananSesi(nilai: unknown): SimpananSesi | null {
  if (!isPlainObject(nilai) || nilai.v !== 1) return null;
  const satu = (sesi: unknown) => (adalahSesi(sesi) ? sesi : null);
  return {
    v: 1,
    aktif: satu(nilai.aktif),
    aktifTier2: satu(nilai.aktifTier2),
    riwayat: bacaDaftarSesi(nilai.riwayat),
  };
}

/** Puts the stored sessions into the slots of their tiers. Of two for one slot the later begun keeps it. */
export function pilahSesiAktif(
  { aktif, aktifTier2 }: Pick<SimpananSesi, 'aktif' | 'aktifTier2'>,
  userId: string,
): { aktif: SlotSesi; tersisih: SesiInspeksi[] } {
  const slot = { ...SLOT_KOSONG };
  const tersisih: SesiInspeksi[] = [];
  const mulai = ({ mulaiAt }: SesiInspeksi) => toInstant(mulaiAt).getTime() || 0;
  for (const sesi of [aktif, aktifTier2]) {
    if (!sesi?.id || sesi.userId !== userId) continue;
    const tier = tierSesi(sesi);
    const ada = slot[tier];
    if (ada?.id === sesi.id) continue;
    const [menang, kalah] = ada && mulai(ada) >= mulai(sesi) ? [ada, sesi] : [sesi, ada];
    slot[tier] = menang;
    if (kalah) tersisih.push({ ...kalah, status: 'DITUTUP_OTOMATIS' });
  }
  return { aktif: slot, tersisih };
}

export type UbahanKelola = { aksi: 'hapus' | 'pulihkan' } | { aksi: 'ubah'; isi: IsiUbahSesi };

/** A change that the phone shows only once the server has had a moment to refuse it. */
export type KelolaTertunda = { mutasiId: string; sesiId: string } & UbahanKelola;

export function terapkanKelola(sesiHp: SesiHp, kelola: KelolaTertunda): SesiHp {
  switch (kelola.aksi) {
    case 'hapus':
      return hapusLokal(sesiHp, kelola.sesiId);
    case 'pulihkan':
      return ubahRiwayat(sesiHp, kelola.sesiId, (sesi) =>
        sesi.status === 'DIBATALKAN' ? { ...sesi, status: 'SELESAI' } : sesi,
      );
    case 'ubah':
      return ubahSesiHp(sesiHp, kelola.sesiId, (sesi) => ({ ...sesi, ...kelola.isi }));
    default:
      return kelola satisfies never;
  }
}

export function bacaKelola(nilai: unknown): KelolaTertunda[] {
  const dikenal = (satu: unknown): satu is KelolaTertunda =>
    isPlainObject(satu) && ['hapus', 'pulihkan', 'ubah'].includes(String(satu.aksi));
  return Array.isArray(nilai) ? nilai.filter(dikenal) : [];
}

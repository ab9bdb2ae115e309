import type { Statements } from '@/platform/database/types';
import { keyValueStore } from '@/platform/key-value';
import { bacaSimpananTeks, tulisSimpananTeks } from '@/shared/db/simpanan-teks';
import { getDb } from '@/shared/db/sqlite';
import { failureText, log } from '@/shared/monitoring/log';

import {
  bacaDaftarSesi,
  bacaKelola,
  bacaSimpananSesi,
  gabungRiwayat,
  pilahSesiAktif,
  type KelolaTertunda,
  type SesiHp,
  type SimpananSesi,
} from '../aturan/sesi';
import { bacaRingkasan, type RingkasanSesi } from '../rekaman-server';

const AWALAN = 'dorirur.inspeksi-rutin.';
const kunciUtama = (userId: string) => AWALAN + userId;
const kunciRiwayat = (userId: string) => `${AWALAN}riwayat.${userId}`;
const kunciKelola = (userId: string) => `${AWALAN}kelola.${userId}`;

/** The lists that the server gave last, and how many rows of each the phone keeps. */
const DAFTAR = {
  daftarServer: { kunci: (userId: string) => `${AWALAN}daftar.${userId}`, maks: 60 },
  daftarWilayah: { kunci: (userId: string) => `${AWALAN}daftar-wilayah.${userId}`, maks: 150 },
} as const;
export type NamaDaftar = keyof typeof DAFTAR;

/** A text that isn't JSON counts as absent, so that one of them doesn't take the others along. */
function uraikan(kunci: string, teks: string | null): unknown {
  try {
    return JSON.parse(teks ?? 'null') as unknown;
  } catch (failure) {
    log.warn('[inspeksi-rutin] simpanan sesi tidak terbaca', { kunci, err: failureText(failure) });
    return null;
  }
}

export interface SesiTersimpan {
  sesi: SesiHp;
  kelola: readonly KelolaTertunda[];
  /** What was stored had to be put in order, and should be written again. */
  dirapikan: boolean;
}

/**
 * Reads an officer's sessions. They are in the database, so that they change together with the queues; earlier versions
 * had them in the plain store. Rejects when one of the two can't be read: to call that "no session" would lose a patrol.
 */
export async function bacaSesi(
  userId: string,
  db: Statements = getDb(),
  bacaLama: (kunci: string) => Promise<string | null> = (kunci) => keyValueStore.get(kunci),
): Promise<SesiTersimpan> {
  const [utama, riwayat, kelola] = [kunciUtama(userId), kunciRiwayat(userId), kunciKelola(userId)];
  const teks = await bacaSimpananTeks(db, [utama, riwayat, kelola]);
  const baca = async (kunci: string) => uraikan(kunci, teks.get(kunci) ?? (await bacaLama(kunci)));

  const simpanan = bacaSimpananSesi(await baca(utama));
  const tersimpan = { aktif: simpanan?.aktif ?? null, aktifTier2: simpanan?.aktifTier2 ?? null };
  const { aktif, tersisih } = pilahSesiAktif(tersimpan, userId);
  const susulan = [...(simpanan?.riwayat ?? []), ...tersisih];
  const semua = gabungRiwayat(bacaDaftarSesi(await baca(riwayat)), susulan);
  const berjalan = [aktif[1]?.id, aktif[2]?.id];
  return {
    sesi: { aktifTier: aktif, riwayat: semua.filter(({ id }) => !berjalan.includes(id)) },
    kelola: bacaKelola(uraikan(kelola, teks.get(kelola) ?? null)),
    dirapikan: susulan.length > 0 || aktif[1] !== tersimpan.aktif || aktif[2] !== tersimpan.aktifTier2,
  };
}

/** Writes what has changed, in the transaction of the queues. */
export async function tulisSesi(tx: Statements, userId: string, sesi: SesiHp, sebelum: SesiHp | null): Promise<void> {
  const { aktifTier, riwayat } = sesi;
  if (aktifTier !== sebelum?.aktifTier) {
    const isi: SimpananSesi = { v: 1, aktif: aktifTier[1], aktifTier2: aktifTier[2], riwayat: [] };
    await tulisSimpananTeks(tx, kunciUtama(userId), JSON.stringify(isi));
  }
  if (riwayat !== sebelum?.riwayat) await tulisSimpananTeks(tx, kunciRiwayat(userId), JSON.stringify(riwayat));
}

export async function bacaKelolaTertunda(tx: Statements, userId: string): Promise<KelolaTertunda[]> {
  const kunci = kunciKelola(userId);
  const teks = await bacaSimpananTeks(tx, [kunci]);
  return bacaKelola(uraikan(kunci, teks.get(kunci) ?? null));
}

export const tulisKelolaTertunda = (tx: Statements, userId: string, kelola: readonly KelolaTertunda[]): Promise<void> =>
  tulisSimpananTeks(tx, kunciKelola(userId), JSON.stringify(kelola));

/** Reads a list that the server gave before. Null when there is none. */
export async function bacaDaftar(userId: string, nama: NamaDaftar): Promise<readonly RingkasanSesi[] | null> {
  const kunci = DAFTAR[nama].kunci(userId);
  const daftar = uraikan(kunci, await keyValueStore.get(kunci).catch(() => null));
  return Array.isArray(daftar) ? bacaRingkasan(daftar) : null;
}

/** Never fails: the list is only there to be shown at once next time. */
export async function tulisDaftar(userId: string, nama: NamaDaftar, rows: readonly RingkasanSesi[]): Promise<void> {
  const { kunci, maks } = DAFTAR[nama];
  await keyValueStore.set(kunci(userId), JSON.stringify(rows.slice(0, maks))).catch(() => {});
}

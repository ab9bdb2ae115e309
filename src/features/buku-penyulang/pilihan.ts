import type { PeriodKey, PeriodRange, RentangHari } from '@/shared/dashboard/periode';
import { isPlainObject, parseJson } from '@/shared/util/json';
import { namaRapi } from '@/shared/util/nama-rapi';
import { sebagaiTeks } from '@/shared/util/nilai';

import type { BarisDaftarBuku } from './rekaman';

/** What a user reads about. Empty texts stand for all zones and all units. */
export interface PilihanPenyulang {
  penyulang: { key: string; up3: string } | null;
  /** In capitals. */
  zona: string;
  ulp: string;
}

/** The choice as the phone remembers it. */
export interface PilihanBuku extends PilihanPenyulang {
  periode: PeriodKey;
  /** The days of a custom period. Null for all others. */
  rentang: RentangHari | null;
}

/** Whether a feeder has no such zone any more, since the office has renamed it. Its book would show nothing but zeros. */
export const zonaHilang = (zona: string, zonaDaftar: readonly string[]): boolean =>
  zona !== '' && zonaDaftar.length > 0 && !zonaDaftar.some((nama) => nama.trim().toUpperCase() === zona);

export const PILIHAN_AWAL: PilihanPenyulang = { penyulang: null, zona: '', ulp: '' };

export function bacaPilihan(teks: string | null): PilihanBuku | null {
  const isi = teks === null ? null : parseJson(teks);
  if (!isPlainObject(isi)) return null;
  const { penyulang, rentang, periode } = isi;
  const berpenyulang =
    isPlainObject(penyulang) && typeof penyulang.key === 'string' && typeof penyulang.up3 === 'string';
  const berentang = isPlainObject(rentang) && typeof rentang.from === 'string' && typeof rentang.to === 'string';
  return {
    penyulang: berpenyulang ? { key: sebagaiTeks(penyulang.key), up3: sebagaiTeks(penyulang.up3) } : null,
    zona: sebagaiTeks(isi.zona),
    ulp: sebagaiTeks(isi.ulp),
    // A key that this version doesn't know gives the current year.
    periode: typeof periode === 'string' ? (periode as PeriodKey) : 'TAHUN_INI',
    rentang: berentang ? { from: sebagaiTeks(rentang.from), to: sebagaiTeks(rentang.to) } : null,
  };
}

/** A period up to today: nothing has happened after it. */
export function potongPeriode({ from, to }: PeriodRange, hariIni: string): { dari?: string; sampai?: string } {
  const terawal = (hari: string | undefined) => (hari && hari > hariIni ? hariIni : hari || undefined);
  return { dari: terawal(from), sampai: terawal(to) };
}

/** Tells a feeder from those of the same name in other UP3s. */
export const kunciBaris = ({ up3Key, key }: BarisDaftarBuku): string => `${up3Key}|${key}`;

export const labelUlpBuku = ({ ulp, ulpKeys }: BarisDaftarBuku): string =>
  (ulp.length > 0 ? ulp : ulpKeys).map(namaRapi).join(', ');

export interface OpsiUlpBuku {
  key: string;
  nama: string;
  up3: string;
}

/** The units through which the feeders run, by UP3 and name. */
export function susunUlp(daftar: readonly BarisDaftarBuku[]): OpsiUlpBuku[] {
  const perKunci = new Map<string, OpsiUlpBuku>();
  for (const { ulpKeys, ulp, up3, up3Key } of daftar) {
    ulpKeys.forEach((key, ke) => {
      if (!perKunci.has(key)) perKunci.set(key, { key, nama: ulp[ke] ?? key, up3: up3 || up3Key });
    });
  }
  return [...perKunci.values()].sort((a, b) => a.up3.localeCompare(b.up3) || a.nama.localeCompare(b.nama));
}

/** The area that a list covers, as a part of a sentence. */
export const teksLingkup = (ulp: OpsiUlpBuku | undefined): string =>
  ulp ? `ULP ${namaRapi(ulp.nama)}` : 'wilayah Anda';

export const saringUlp = (daftar: readonly BarisDaftarBuku[], ulp: string): readonly BarisDaftarBuku[] =>
  ulp ? daftar.filter(({ ulpKeys }) => ulpKeys.includes(ulp)) : daftar;

/** Feeders whose names begin with the text, and then those that have it anywhere in their names or units. */
export function cariPenyulang(daftar: readonly BarisDaftarBuku[], teks: string): readonly BarisDaftarBuku[] {
  const dicari = teks.trim().toLowerCase();
  if (!dicari) return daftar;
  const berawalan = daftar.filter(({ nama }) => nama.toLowerCase().startsWith(dicari));
  const memuat = daftar.filter((baris) => `${baris.nama} ${labelUlpBuku(baris)}`.toLowerCase().includes(dicari));
  return [...new Set([...berawalan, ...memuat])];
}

export function cariTerpilih(
  daftar: readonly BarisDaftarBuku[],
  terpilih: PilihanPenyulang['penyulang'],
): BarisDaftarBuku | undefined {
  return daftar.find(({ key, up3Key }) => key === terpilih?.key && (!terpilih.up3 || up3Key === terpilih.up3));
}

export const pilihPenyulang = (pilihan: PilihanPenyulang, { key, up3Key }: BarisDaftarBuku): PilihanPenyulang => ({
  ...pilihan,
  penyulang: { key, up3: up3Key },
  zona: '',
});

/** A feeder that doesn't run through the new unit is given up. */
export function pilihUlp(
  pilihan: PilihanPenyulang,
  ulp: string,
  terpilih: BarisDaftarBuku | undefined,
): PilihanPenyulang {
  const diLuar = ulp !== '' && terpilih !== undefined && !terpilih.ulpKeys.includes(ulp);
  return diLuar ? { ...PILIHAN_AWAL, ulp } : { ...pilihan, ulp };
}

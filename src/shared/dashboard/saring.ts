import { alihDiDaftar } from '@/shared/util/alih';
import { labelNilai } from '@/shared/util/teks';

import type { BacaTeks } from './kelompok';
import { cocokWaktu, teksWaktu } from './waktu';

/** One thing that a dashboard can be narrowed by. */
export interface DimensiSaring<T> {
  key: string;
  /** Stands before the value in a chip. */
  label: string;
  /** The record's value. It is compared trimmed, and as "(Tanpa)" when blank. */
  nilai?: BacaTeks<T>;
  /** Instead of `nilai`: whether a record has one selected value. */
  cocok?: (row: T, nilai: string) => boolean;
  /** What a chip shows of a value, when not the value itself. */
  teks?: (nilai: string) => string;
}

/** The selected values by dimension, in the order in which they were chosen. No list is empty. */
export type PilihanSaring = Readonly<Record<string, readonly string[]>>;

export interface ChipSaring {
  key: string;
  /** A screen's own chips have none. */
  nilai?: string;
  teks: string;
}

/** Values of one dimension are alternatives. */
function ujiDimensi<T>({ cocok, nilai }: DimensiSaring<T>, terpilih: readonly string[]): (row: T) => boolean {
  if (cocok) return (row) => terpilih.some((satu) => cocok(row, satu));
  if (!nilai) return () => true;
  const dicari = new Set(terpilih);
  return (row) => dicari.has(labelNilai(nilai(row)));
}

function ujiAktif<T>(dimensi: readonly DimensiSaring<T>[], pilihan: PilihanSaring) {
  return dimensi.flatMap((satu) => {
    const terpilih = pilihan[satu.key];
    return terpilih?.length ? [{ key: satu.key, lolos: ujiDimensi(satu, terpilih) }] : [];
  });
}

/** The records that pass every active dimension, by running the tests. A dashboard scans once instead. */
export function terapkanSaring<T>(
  rows: readonly T[],
  dimensi: readonly DimensiSaring<T>[],
  pilihan: PilihanSaring,
): T[] {
  const uji = ujiAktif(dimensi, pilihan);
  return rows.filter((row) => uji.every(({ lolos }) => lolos(row)));
}

/** Bit operations work on signed 32-bit numbers, so the highest bit stays unused. */
const MAKS_DIMENSI_MASK = 31;

export interface HasilPindai<T> {
  /** The active dimensions. */
  kunci: readonly string[];
  /** A word for each record, in which bit i says that it fails the i-th active dimension. */
  mask: Uint32Array;
  /** Instead of both, when there are more active dimensions than bits. */
  jalurLama?: (kecuali: readonly string[]) => T[];
}

/** Tests each record against each active dimension, once. Null when none is active. */
export function pindaiSaring<T>(
  rows: readonly T[],
  dimensi: readonly DimensiSaring<T>[],
  pilihan: PilihanSaring,
): HasilPindai<T> | null {
  const uji = ujiAktif(dimensi, pilihan);
  if (uji.length === 0) return null;
  if (uji.length > MAKS_DIMENSI_MASK) {
    const lain = (kecuali: readonly string[]) => dimensi.filter(({ key }) => !kecuali.includes(key));
    return { kunci: [], mask: new Uint32Array(), jalurLama: (kecuali) => terapkanSaring(rows, lain(kecuali), pilihan) };
  }
  const mask = new Uint32Array(rows.length);
  uji.forEach(({ lolos }, bit) => {
    rows.forEach((row, index) => {
      if (!lolos(row)) mask[index]! |= 1 << bit;
    });
  });
  return { kunci: uji.map(({ key }) => key), mask };
}

/** The records that fail no dimension but the named ones. */
export function pilihDariPindai<T>(
  rows: readonly T[],
  pindai: HasilPindai<T> | null,
  kecuali: readonly string[] = [],
): readonly T[] {
  if (!pindai) return rows;
  if (pindai.jalurLama) return pindai.jalurLama(kecuali);
  const berlaku = pindai.kunci.reduce((bits, key, bit) => (kecuali.includes(key) ? bits : bits | (1 << bit)), 0);
  return berlaku === 0 ? rows : rows.filter((_, index) => (pindai.mask[index]! & berlaku) === 0);
}

function denganNilai(pilihan: PilihanSaring, key: string, nilai: readonly string[]): PilihanSaring {
  const { [key]: _lama, ...lain } = pilihan;
  return nilai.length > 0 ? { ...pilihan, [key]: nilai } : lain;
}

/**
 * Drops the values that no record has any more, and gives the same object when there are none. An empty list drops
 * nothing, since it may only be loading.
 */
export function pangkasSaring<T>(
  rows: readonly T[],
  dimensi: readonly DimensiSaring<T>[],
  pilihan: PilihanSaring,
): PilihanSaring {
  if (rows.length === 0) return pilihan;
  return dimensi.reduce((hasil, satu) => {
    const terpilih = pilihan[satu.key] ?? [];
    const masihAda = terpilih.filter((nilai) => rows.some(ujiDimensi(satu, [nilai])));
    return masihAda.length < terpilih.length ? denganNilai(hasil, satu.key, masihAda) : hasil;
  }, pilihan);
}

/** Selects a value or takes it back. With `tunggal`, a newly selected one replaces the others of its dimension. */
export function alihNilai(pilihan: PilihanSaring, key: string, nilai: string, { tunggal = false } = {}): PilihanSaring {
  const terpilih = pilihan[key] ?? [];
  return denganNilai(pilihan, key, tunggal && !terpilih.includes(nilai) ? [nilai] : alihDiDaftar(terpilih, nilai));
}

/** Takes one value back, or without a value all of the dimension. */
export function lepasNilai(pilihan: PilihanSaring, key: string, nilai?: string | null): PilihanSaring {
  return denganNilai(pilihan, key, typeof nilai === 'string' ? (pilihan[key] ?? []).filter((n) => n !== nilai) : []);
}

export function jumlahAktif(pilihan: PilihanSaring): number {
  return Object.values(pilihan).flat().length;
}

export function chipSaring<T>(dimensi: readonly DimensiSaring<T>[], pilihan: PilihanSaring): ChipSaring[] {
  return dimensi.flatMap(({ key, label, teks }) =>
    (pilihan[key] ?? []).map((nilai) => ({ key, nilai, teks: `${label}: ${teks?.(nilai) ?? nilai}` })),
  );
}

export const PEMISAH_ANAK = ' › ';

/** The value that selects one sub-unit under one unit. */
export function nilaiAnak(induk: string, anak: string): string {
  return `${induk}${PEMISAH_ANAK}${anak}`;
}

/** A value made by `nilaiAnak` must match in both parts, any other in the sub-unit alone. */
export function cocokAnak(nilai: string, induk: string | null | undefined, anak: string | null | undefined): boolean {
  const pemisah = nilai.indexOf(PEMISAH_ANAK);
  if (pemisah < 0) return labelNilai(anak) === nilai;
  return (
    labelNilai(induk) === nilai.slice(0, pemisah) && labelNilai(anak) === nilai.slice(pemisah + PEMISAH_ANAK.length)
  );
}

/** The dimension "subUlp". Give it the same `ulp` as the table, upper-cased or not, or its values match nothing. */
export function dimensiSubUlp<T>(ulp: BacaTeks<T>, subUlp: BacaTeks<T>): DimensiSaring<T> {
  return { key: 'subUlp', label: 'Sub ULP', cocok: (row, nilai) => cocokAnak(nilai, ulp(row), subUlp(row)) };
}

/** The dimension "waktu", whose values come from the time chart. `baris` reads what the chart's rows are named by. */
export function dimensiWaktu<T>(tanggal: BacaTeks<T>, baris?: BacaTeks<T>, label = 'Waktu'): DimensiSaring<T> {
  return { key: 'waktu', label, cocok: (row, nilai) => cocokWaktu(nilai, tanggal(row), baris?.(row)), teks: teksWaktu };
}

/** A dimension of facts such as "has trees". Each value names its chip's text and the amount that must be above 0. */
export function dimensiAda<T>(
  fakta: Readonly<Record<string, readonly [teks: string, jumlah: (row: T) => number | null]>>,
  key = 'ada',
): DimensiSaring<T> {
  return {
    key,
    label: 'Ada',
    cocok: (row, nilai) => (fakta[nilai]?.[1](row) ?? 0) > 0,
    teks: (nilai) => fakta[nilai]?.[0] ?? nilai,
  };
}

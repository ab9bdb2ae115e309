import { bagiPer } from '@/shared/util/bagi';
import { labelNilai, TANPA } from '@/shared/util/teks';

/** Reads a name or a date of a record. */
export type BacaTeks<T> = (row: T) => string | null | undefined;
/** Reads what a record adds to a sum; null when it doesn't say. */
export type BacaAngka<T> = (row: T) => number | null;

export interface KelompokNilai {
  label: string;
  /** The number of records. */
  jumlah: number;
  /** One sum for each value that was asked for. */
  nilai: number[];
  /** For each sum, whether any record had a value for it. */
  terisi?: boolean[];
  anak?: KelompokNilai[];
}

/** Records by their trimmed label, in the order in which the labels first occur. */
export const bagiPerLabel = <T>(rows: readonly T[], label: BacaTeks<T>): Map<string, T[]> =>
  bagiPer(rows, (row) => labelNilai(label(row)));

/** Null when no record has a value. */
export function totalNilai<T>(rows: readonly T[], nilai: BacaAngka<T>): number | null {
  let total: number | null = null;
  for (const row of rows) {
    const satu = nilai(row);
    if (satu !== null) total = (total ?? 0) + satu;
  }
  return total;
}

function kelompokDari<T>(label: string, rows: readonly T[], nilai: readonly BacaAngka<T>[]): KelompokNilai {
  const total = nilai.map((baca) => totalNilai(rows, baca));
  return { label, jumlah: rows.length, nilai: total.map((n) => n ?? 0), terisi: total.map((n) => n !== null) };
}

/** The largest first sum first, for `sort`. */
export const terbesarDulu = (a: KelompokNilai, b: KelompokNilai) =>
  (b.nilai[0] ?? 0) - (a.nilai[0] ?? 0) || b.jumlah - a.jumlah;

/** Sums by label, the largest first sum first. Labels that differ in case are different groups. */
export function kelompokkan<T>(
  rows: readonly T[],
  label: BacaTeks<T>,
  nilai: readonly BacaAngka<T>[],
): KelompokNilai[] {
  return [...bagiPerLabel(rows, label)].map(([nama, isi]) => kelompokDari(nama, isi, nilai)).sort(terbesarDulu);
}

export interface SebaranWilayah {
  key: 'ulp' | 'subUlp';
  label: 'ULP' | 'Sub ULP';
  baris: KelompokNilai[];
}

export interface OpsiWilayah<T> {
  /** The viewer works at UP3 level. */
  tingkatUp3: boolean;
  ulp: BacaTeks<T>;
  subUlp: BacaTeks<T>;
  nilai: readonly BacaAngka<T>[];
}

/** At UP3 level the ULPs with their sub-ULPs; below it the sub-ULPs, or null when no record has one. */
export function sebaranWilayah<T>(rows: readonly T[], opsi: OpsiWilayah<T>): SebaranWilayah | null {
  const perSubUlp = (bagian: readonly T[]) =>
    bagian.some((row) => labelNilai(opsi.subUlp(row)) !== TANPA)
      ? kelompokkan(bagian, opsi.subUlp, opsi.nilai)
      : undefined;
  if (!opsi.tingkatUp3) {
    const baris = perSubUlp(rows);
    return baris ? { key: 'subUlp', label: 'Sub ULP', baris } : null;
  }
  const baris = [...bagiPerLabel(rows, opsi.ulp)].map(([nama, isi]) => ({
    ...kelompokDari(nama, isi, opsi.nilai),
    anak: perSubUlp(isi),
  }));
  return { key: 'ulp', label: 'ULP', baris: baris.sort(terbesarDulu) };
}

export interface StatistikHarian {
  /** The number of days that have records. */
  hari: number;
  rataPerHari: number;
  /** Of equal days, the one that comes first among the records. */
  tertinggi: { tanggal: string; nilai: number } | null;
}

export function statistikHarian<T>(
  rows: readonly T[],
  tanggal: BacaTeks<T>,
  nilai: (row: T) => number,
): StatistikHarian {
  const perHari = new Map<string, number>();
  for (const row of rows) {
    const hari = tanggal(row)?.slice(0, 10);
    if (hari) perHari.set(hari, (perHari.get(hari) ?? 0) + nilai(row));
  }
  let total = 0;
  let tertinggi: StatistikHarian['tertinggi'] = null;
  for (const [hari, jumlah] of perHari) {
    total += jumlah;
    if (!tertinggi || jumlah > tertinggi.nilai) tertinggi = { tanggal: hari, nilai: jumlah };
  }
  return { hari: perHari.size, rataPerHari: perHari.size > 0 ? total / perHari.size : 0, tertinggi };
}

import { useMemo } from 'react';

import {
  kelompokkan,
  sebaranWilayah,
  type BacaAngka,
  type BacaTeks,
  type KelompokNilai,
  type OpsiWilayah,
} from '@/shared/dashboard/kelompok';
import { fmtAngka } from '@/shared/util/angka';
import { labelNilai, TANPA } from '@/shared/util/teks';

import type { BarisSebaran } from './BarisTabel';
import { TabelSebaran, type DimensiTabel } from './TabelSebaran';
import type { Dasbor } from './use-dasbor';

/** A column sums one value over each group's rows. When none of them has the value, it shows "—". */
export interface Kolom<T> {
  judul: string;
  nilai: BacaAngka<T>;
  /** Writes the sum, given also the group's number of rows. */
  teks?: (total: number, baris: number) => string;
}

/** Makes one tab from the dashboard's rows and the columns' values. Null leaves the tab out. */
export type TabSebaran<T> = (d: Dasbor<T>, nilai: readonly BacaAngka<T>[]) => DimensiTabel | null;

/** Wires a tab to one dimension of the filter: its selected values, and the tap that toggles one. */
export function pilihanTab<T>(d: Dasbor<T>, key: string) {
  return { key, aktif: d.pilihan(key), onPilih: (nilai: string) => d.alih(key, nilai) };
}

/** A tab whose rows are worked out when it is drawn: all the others would cost as much again at each tap on the dashboard. */
export function tabDenganBaris<Tab extends object>(tab: Tab, hitung: () => KelompokNilai[]) {
  let baris: KelompokNilai[] | undefined;
  return {
    ...tab,
    get baris() {
      return (baris ??= hitung());
    },
  };
}

function dimensiBernilai<T>(d: Dasbor<T>, key: string): { baca: BacaTeks<T>; label: string } {
  const dimensi = d.dimensi.find((satu) => satu.key === key);
  if (!dimensi?.nilai) throw new Error(`The dashboard has no dimension "${key}" with values to group by.`);
  return { baca: dimensi.nilai, label: dimensi.label };
}

/** The tab of a dimension that has a `nilai`, under the dimension's label or another. */
export function tabDimensi<T>(key: string, label?: string): TabSebaran<T> {
  return (d, nilai) => {
    const dimensi = dimensiBernilai(d, key);
    const isi = { ...pilihanTab(d, key), label: label ?? dimensi.label };
    return tabDenganBaris(isi, () => kelompokkan(d.kecuali(key), dimensi.baca, nilai));
  };
}

/** The same without the records that have no such value, and no tab at all when no record has one. */
export function tabBernilai<T>(key: string): TabSebaran<T> {
  return (d, nilai) => {
    const { baca, label } = dimensiBernilai(d, key);
    const bernilai = (row: T) => labelNilai(baca(row)) !== TANPA;
    const rows = d.kecuali(key);
    if (!rows.some(bernilai)) return null;
    return tabDenganBaris({ ...pilihanTab(d, key), label }, () => kelompokkan(rows.filter(bernilai), baca, nilai));
  };
}

/** The tab of the dimensions "ulp" and "subUlp": ULPs that open to their sub-ULPs, or below UP3 level the sub-ULPs. */
export function tabWilayah<T>(opsi: Omit<OpsiWilayah<T>, 'nilai'>): TabSebaran<T> {
  return (d, nilai) => {
    const sebaran = sebaranWilayah(d.kecuali(['ulp', 'subUlp']), { ...opsi, nilai });
    const { aktif: aktifAnak, onPilih: onPilihAnak } = pilihanTab(d, 'subUlp');
    return sebaran && { ...sebaran, ...pilihanTab(d, sebaran.key), anakBerinduk: true, aktifAnak, onPilihAnak };
  };
}

interface Props<T> {
  d: Dasbor<T>;
  judul?: string;
  /** The first column sorts the rows. */
  kolom: readonly Kolom<T>[];
  /** A text names a dimension of the dashboard. */
  tab: readonly (string | TabSebaran<T>)[];
  lebarKolom?: number;
}

/** A distribution table that is wired to the dashboard's filter. Each tab ignores its own selection. */
export function Sebaran<T>({ d, kolom, tab, ...tabel }: Props<T>) {
  const dimensi = useMemo(() => {
    const nilai = kolom.map((satu) => satu.nilai);
    return tab.flatMap((satu) => (typeof satu === 'string' ? tabDimensi<T>(satu) : satu)(d, nilai) ?? []);
  }, [d, kolom, tab]);

  const sel = ({ nilai, terisi, jumlah }: BarisSebaran) =>
    kolom.map(({ teks = fmtAngka }, index) => (terisi?.[index] === false ? '—' : teks(nilai[index] ?? 0, jumlah)));
  return <TabelSebaran {...tabel} dimensi={dimensi} kolom={kolom.map(({ judul }) => judul)} sel={sel} />;
}

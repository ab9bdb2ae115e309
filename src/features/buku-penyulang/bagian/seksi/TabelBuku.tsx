/*
 * Builds a table from a list of records of whatever shape, with functions from the caller that
 * name a row and read its figures. The figures stay numbers while the rows are sorted and become
 * text only when a cell is drawn.
 */
import { useMemo } from 'react';

import type { BarisSebaran } from '@/components/dasbor/BarisTabel';
import { TabelSebaran } from '@/components/dasbor/TabelSebaran';
import { fmtAngka } from '@/shared/util/angka';

interface KolomBuku<Baris> {
  judul: string;
  nilai: (baris: Baris) => number;
  /**
   * Without it the figure is written as a plain number.
   */
  teks?: (nilai: number) => string;
}

interface TabelBukuProps<Baris> {
  judul: string;
  /** What the rows are. */
  label: string;
  isi: readonly Baris[];
  nama: (baris: Baris) => string;
  /** The first one sorts the rows. */
  kolom: readonly KolomBuku<Baris>[];
  lebarKolom?: number;
}

/** How some figures of the book spread. Without rows there is no table. */
export function TabelBuku<Baris>({ judul, label, isi, nama, kolom, lebarKolom = 64 }: TabelBukuProps<Baris>) {
  // Recomputed when a function or the column list is a new object, so callers should keep those
  // outside their render. Sorting works on the mapped copy and leaves the caller's list alone;
  // equal figures keep their order.
  const baris = useMemo(
    () =>
      isi
        .map((satu): BarisSebaran => {
          const nilai = kolom.map((kolomnya) => kolomnya.nilai(satu));
          return { label: nama(satu), jumlah: nilai[0] ?? 0, nilai };
        })
        .sort((a, b) => b.jumlah - a.jumlah),
    [isi, nama, kolom],
  );
  // Stands after the hook, because React needs the same hooks on each render, with or without
  // rows.
  if (baris.length === 0) return null;
  return (
    <TabelSebaran
      judul={judul}
      dimensi={[{ key: label, label, baris }]}
      kolom={kolom.map((satu) => satu.judul)}
      sel={({ nilai }) => kolom.map(({ teks = fmtAngka }, ke) => teks(nilai[ke] ?? 0))}
      lebarKolom={lebarKolom}
    />
  );
}

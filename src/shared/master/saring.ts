import { bagiPer } from '@/shared/util/bagi';

import { ingatPerDaftar } from './per-daftar';

/** Rows with these columns, from either source. */
export type BarisDengan<Kolom extends string> = { readonly [kolom in Kolom]?: string | null };

/** A choice in a form. A missing or empty value means that nothing is chosen. */
export type Pilihan = string | null | undefined;

// The server's own catalogues aren't checked when they arrive.
export const rapi = (nilai: unknown) => (typeof nilai === 'string' ? nilai.trim() : '');
export const samakan = (nilai: unknown) => rapi(nilai).toLowerCase();

export function teksUnik<Kolom extends string>(baris: readonly BarisDengan<Kolom>[], kolom: Kolom): string[] {
  return [...new Set(baris.map((satu) => rapi(satu[kolom])).filter(Boolean))];
}

/** The distinct texts of a column, by character codes. */
export const opsiKolom = ingatPerDaftar(
  <Kolom extends string>(baris: readonly BarisDengan<Kolom>[], kolom: Kolom): readonly string[] =>
    teksUnik(baris, kolom).sort(),
);

/** The rows with this text in the column, whatever its case and the blanks around it. */
export const barisSama = ingatPerDaftar(
  <Kolom extends string, Baris extends BarisDengan<Kolom>>(
    baris: readonly Baris[],
    kolom: Kolom,
    nilai: Pilihan,
  ): readonly Baris[] => {
    const dicari = samakan(nilai);
    return baris.filter((satu) => samakan(satu[kolom]) === dicari);
  },
);

/** The rows that match all choices that are made. */
export function barisSesuai<Kolom extends string, Baris extends BarisDengan<Kolom>>(
  baris: readonly Baris[],
  pilihan: { readonly [kolom in Kolom]?: Pilihan },
): readonly Baris[] {
  const dipilih = Object.entries<Pilihan>(pilihan).filter(([, nilai]) => nilai) as [Kolom, Pilihan][];
  return dipilih.reduce((sisa, [kolom, nilai]) => barisSama(sisa, kolom, nilai), baris);
}

/** Rows with the same texts in these columns, whatever their case, in the order in which they first appear. */
export function kelompokkan<Kolom extends string, Baris extends BarisDengan<Kolom>>(
  baris: readonly Baris[],
  kolom: readonly Kolom[],
): [Baris, ...Baris[]][] {
  return [...bagiPer(baris, (satu) => kolom.map((nama) => samakan(satu[nama])).join('|')).values()];
}

const KOSONG: readonly never[] = [];

/** Replaces a missing list by an empty one that keeps its identity. */
export const isiDaftar = <Baris>(daftar: readonly Baris[] | undefined): readonly Baris[] =>
  Array.isArray(daftar) ? daftar : KOSONG;

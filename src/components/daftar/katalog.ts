import type { PlainObject } from '@/shared/util/json';
import { angkaLonggar, cacah, daftarDari, sebagaiTeks, teksLonggar } from '@/shared/util/nilai';

/** A page of a register that only the server has. */
export interface HalamanKatalog<Baris> {
  total: number;
  count: number;
  offset: number;
  rows: Baris[];
}

/** How many rows of a register a unit has. */
export interface JumlahUlp {
  ulpKey: string;
  ulp: string | null;
  jumlah: number;
}

interface CaraBaca<Baris> {
  /** Counts where the server names no offset. */
  offsetDiminta: number;
  /** The member that holds the rows. */
  daftar: string;
  baca: (isi: PlainObject) => Baris | null;
}

export function bacaHalamanKatalog<Baris>(
  jawaban: PlainObject,
  { offsetDiminta, daftar, baca }: CaraBaca<Baris>,
): HalamanKatalog<Baris> {
  return {
    total: cacah(jawaban.total),
    count: cacah(jawaban.count),
    offset: angkaLonggar(jawaban.offset) ?? offsetDiminta,
    rows: daftarDari(jawaban[daftar], baca),
  };
}

/** The units of a summary. One without a key couldn't be filtered by. */
export const bacaPerUlp = (nilai: unknown): JumlahUlp[] =>
  daftarDari(nilai, ({ ulpKey, ulp, jumlah }) => {
    const key = sebagaiTeks(ulpKey);
    return key === '' ? null : { ulpKey: key, ulp: teksLonggar(ulp), jumlah: cacah(jumlah) };
  });

/**
 * Where the next page begins; undefined after the last one. An empty page ends the list whatever the total says, or the same
 * offset would be asked for ever.
 */
export function offsetBerikutnya({ total, count, offset }: Omit<HalamanKatalog<unknown>, 'rows'>): number | undefined {
  const berikut = offset + count;
  return count > 0 && berikut < total ? berikut : undefined;
}

/** The rows of all pages. One that two pages have, because the register changed between them, stands once. */
export function gabungHalaman<Baris extends { id: string }>(halaman: readonly HalamanKatalog<Baris>[]): Baris[] {
  const perId = new Map<string, Baris>();
  for (const { rows } of halaman) for (const baris of rows) if (!perId.has(baris.id)) perId.set(baris.id, baris);
  return [...perId.values()];
}

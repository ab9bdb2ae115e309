import { isPlainObject, type PlainObject } from './json';

/**
 * Reads single members of an answer or a row that nobody has checked. None of these functions fails: a value of another
 * kind counts as missing.
 */

export const teksAtauNull = (nilai: unknown): string | null => (typeof nilai === 'string' ? nilai : null);

/** The same, but a number counts too: some servers and tables hold ids, codes and names as numbers. */
export const teksLonggar = (nilai: unknown): string | null =>
  typeof nilai === 'number' ? String(nilai) : teksAtauNull(nilai);

/** The same, and empty instead of null: for ids and codes, which are never missing. */
export const sebagaiTeks = (nilai: unknown): string => teksLonggar(nilai) ?? '';

export const angkaAtauNull = (nilai: unknown): number | null =>
  typeof nilai === 'number' && Number.isFinite(nilai) ? nilai : null;

/** The same, but a text that is a number counts too, as databases write exact decimals. */
export function angkaLonggar(nilai: unknown): number | null {
  return angkaAtauNull(typeof nilai === 'string' && nilai.trim() !== '' ? Number(nilai) : nilai);
}

export const objekAtauKosong = (nilai: unknown): PlainObject => (isPlainObject(nilai) ? nilai : {});

/** The texts of a list, without its other entries. */
export const daftarTeks = (nilai: unknown): string[] =>
  Array.isArray(nilai) ? nilai.filter((satu) => typeof satu === 'string') : [];

/** The objects of a list, each read by `baca`. Entries of another kind are dropped, and those that `baca` makes null of. */
export function daftarDari<Isi>(nilai: unknown, baca: (entri: PlainObject) => Isi | null): Isi[] {
  const entri: unknown[] = Array.isArray(nilai) ? nilai : [];
  return entri.flatMap((satu) => (isPlainObject(satu) ? (baca(satu) ?? []) : []));
}

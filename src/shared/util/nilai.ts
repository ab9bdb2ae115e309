import { isPlainObject, type PlainObject } from './json';

/**
 * Reads single members of an answer or a row that nobody has checked. None of these functions fails: a value of another
 * kind counts as missing.
 */

export const teksAtauNull = (nilai: unknown): string | null => (typeof nilai === 'string' ? nilai : null);

/** For ids and codes, which some servers and tables hold as numbers. Empty for anything else. */
export const sebagaiTeks = (nilai: unknown): string =>
  typeof nilai === 'number' ? String(nilai) : (teksAtauNull(nilai) ?? '');

export const angkaAtauNull = (nilai: unknown): number | null =>
  typeof nilai === 'number' && Number.isFinite(nilai) ? nilai : null;

export const objekAtauKosong = (nilai: unknown): PlainObject => (isPlainObject(nilai) ? nilai : {});

/** The texts of a list, without its other entries. */
export const daftarTeks = (nilai: unknown): string[] =>
  Array.isArray(nilai) ? nilai.filter((satu) => typeof satu === 'string') : [];

/** The objects of a list, each read by `baca`. Entries of another kind are dropped, and those that `baca` makes null of. */
export function daftarDari<Isi>(nilai: unknown, baca: (entri: PlainObject) => Isi | null): Isi[] {
  const entri: unknown[] = Array.isArray(nilai) ? nilai : [];
  return entri.flatMap((satu) => (isPlainObject(satu) ? (baca(satu) ?? []) : []));
}

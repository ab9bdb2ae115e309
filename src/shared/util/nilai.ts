import { ingat } from './ingat';
import { isPlainObject, type PlainObject } from './json';
import { samaPerElemen } from './pembanding';

/**
 * Reads single members of an answer or a row that nobody has checked. None of these functions fails: a value of another
 * kind counts as missing.
 */

export const teksAtauNull = (nilai: unknown): string | null => (typeof nilai === 'string' ? nilai : null);

/** Like `teksAtauNull`, with an empty text instead of null. */
export const teksAtauKosong = (nilai: unknown): string => teksAtauNull(nilai) ?? '';

/** Like `teksAtauNull`, but a number counts too: some servers and tables hold ids, codes and names as numbers. */
export const teksLonggar = (nilai: unknown): string | null =>
  typeof nilai === 'number' ? String(nilai) : teksAtauNull(nilai);

/** Like `teksLonggar`, with an empty text instead of null: for ids and codes, which are never missing. */
export const sebagaiTeks = (nilai: unknown): string => teksLonggar(nilai) ?? '';

export const angkaAtauNull = (nilai: unknown): number | null =>
  typeof nilai === 'number' && Number.isFinite(nilai) ? nilai : null;

/** Like `angkaAtauNull`, but "12.50" counts too: databases write exact decimals as texts. */
export function angkaLonggar(nilai: unknown): number | null {
  return angkaAtauNull(typeof nilai === 'string' && nilai.trim() !== '' ? Number(nilai) : nilai);
}

/** A count or a sum. One that is missing is 0. */
export const cacah = (nilai: unknown): number => angkaLonggar(nilai) ?? 0;

export const objekAtauKosong = (nilai: unknown): PlainObject => (isPlainObject(nilai) ? nilai : {});

const adalahTeks = (nilai: unknown) => typeof nilai === 'string';

/** The texts of a list, without its other entries. The list itself when it has none. */
export function daftarTeks(nilai: unknown): string[] {
  if (!Array.isArray(nilai)) return [];
  return nilai.every(adalahTeks) ? nilai : nilai.filter(adalahTeks);
}

/** The listed members of an object, all read in the same way. */
export const anggotaSejenis = <Nama extends string, Nilai>(
  isi: PlainObject,
  nama: readonly Nama[],
  baca: (nilai: unknown) => Nilai,
) => Object.fromEntries(nama.map((satu) => [satu, baca(isi[satu])])) as Record<Nama, Nilai>;

/**
 * The objects of a list, each read by `baca`. Entries of another kind are dropped, and those that `baca` makes null of.
 */
export function daftarDari<Isi>(nilai: unknown, baca: (entri: PlainObject) => Isi | null): Isi[] {
  const hasil: Isi[] = [];
  if (!Array.isArray(nilai)) return hasil;
  for (const entri of nilai as unknown[]) {
    const terbaca = isPlainObject(entri) ? baca(entri) : null;
    if (terbaca !== null) hasil.push(terbaca);
  }
  return hasil;
}

type Pembaca = Readonly<Record<string, (nilai: unknown) => unknown>>;
type Terbaca<Isi extends Pembaca> = PlainObject & { [nama in keyof Isi]?: ReturnType<Isi[nama]> | null };

/** Going through the members of an object again for each row takes longer than reading the row. */
const anggotaPembaca = ingat((pembaca: Pembaca) => Object.entries(pembaca));

/**
 * Reads the listed members of a record, and keeps its others. Missing ones stay missing. A record in which all is right is
 * returned itself: with thousands of rows, copies would take longer than all else that a list does.
 */
export function bacaAnggota<Isi extends Pembaca>(rekaman: PlainObject, pembaca: Isi): Terbaca<Isi> {
  let hasil = rekaman;
  for (const [nama, baca] of anggotaPembaca(pembaca)) {
    const nilai = rekaman[nama];
    const terbaca = nilai === null || nilai === undefined ? nilai : baca(nilai);
    if (terbaca === nilai) continue;
    if (hasil === rekaman) hasil = { ...rekaman };
    hasil[nama] = terbaca;
  }
  return hasil as Terbaca<Isi>;
}

/** For a member of `bacaAnggota`: a list of such records. Like them, it stays the same list when all is right. */
export const daftarAnggota =
  <Isi extends Pembaca>(pembaca: Isi) =>
  (nilai: unknown): readonly Terbaca<Isi>[] => {
    const terbaca = daftarDari(nilai, (entri) => bacaAnggota(entri, pembaca));
    return Array.isArray(nilai) && samaPerElemen(nilai, terbaca) ? (nilai as Terbaca<Isi>[]) : terbaca;
  };

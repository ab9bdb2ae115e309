import type { PlainObject } from '@/shared/util/json';
import { daftarDari } from '@/shared/util/nilai';

import { isMereMessage, objectAnswer, UNKNOWN_ANSWER } from './http';

/** An answer that has to hold a list of this name. Without it the read fails, so that the phone's copy stays. */
export function jawabanBerdaftar(data: unknown, nama: string): PlainObject {
  const jawaban = objectAnswer(data);
  if (!Array.isArray(jawaban[nama])) throw new Error(UNKNOWN_ANSWER);
  return jawaban;
}

/** An answer that may leave its lists out, which then says that there is nothing. A mere message doesn't say that, and fails the read. */
export function bukanPesan(data: unknown): PlainObject {
  if (isMereMessage(data)) throw new Error(UNKNOWN_ANSWER);
  return objectAnswer(data);
}

/** The lists of which something couldn't be read. */
const berkurang = new WeakSet<readonly unknown[]>();

/** Reads the long list of an answer as `daftarDari` does, and notes for `periksaDaftar` whether anything of it is missing. */
export function daftarJawaban<Isi>(nilai: unknown, baca: (entri: PlainObject) => Isi | null): Isi[] {
  const daftar = daftarDari(nilai, baca);
  if (!Array.isArray(nilai) || daftar.length < nilai.length) berkurang.add(daftar);
  return daftar;
}

/** Joins the parts of a list that was read in pieces. */
export function gabungBagian<Isi>(bagian: readonly (readonly Isi[])[]): Isi[] {
  const daftar = bagian.flat();
  if (bagian.some((satu) => berkurang.has(satu))) berkurang.add(daftar);
  return daftar;
}

/**
 * Whether a list holds all that the server has listed. Only then is a record gone that it lacks. Throws when nothing could be
 * read: an answer of somebody on the way, or of a server that isn't well, must not pass for an empty list.
 */
export function periksaDaftar(daftar: readonly unknown[]): boolean {
  const utuh = !berkurang.has(daftar);
  if (!utuh && daftar.length === 0) throw new Error(UNKNOWN_ANSWER);
  return utuh;
}

import { ingat } from './ingat';

/**
 * "SUPER OVERLOAD" as "Super Overload". Hyphens, dots and the like begin a new word too ("Nur-Aini", "S.T."), but an
 * e-mail address counts as one.
 */
export function toProperCase(teks: string | null | undefined): string {
  return (teks ?? '')
    .trim()
    .toLowerCase()
    .replace(/\S+@\S+|[^\s\-.,/()]+/g, (kata) => kata.charAt(0).toUpperCase() + kata.slice(1));
}

/** Like `toProperCase`, but only a blank begins a new word ("Nur-aini"), and a text with "@" is all in lower case. */
export function namaKata(teks: string | null | undefined): string {
  const kecil = (teks ?? '').trim().toLowerCase();
  return kecil.includes('@') ? kecil : kecil.replace(/\S+/g, (kata) => kata.charAt(0).toUpperCase() + kata.slice(1));
}

/** "pohon BAMBU/rumpun (liar)" as "Pohon Bambu/Rumpun (Liar)". A dot or a comma begins no new word. */
export function hurufJudul(teks: string): string {
  return teks
    .trim()
    .toLowerCase()
    .replace(/(?<![^\s/(-])\S/g, (huruf) => huruf.toUpperCase());
}

/** The parts that are there, joined. */
export function gabungTeks(pemisah: string, bagian: readonly (string | false | null | undefined)[]): string {
  return bagian.filter(Boolean).join(pemisah);
}

/** The name of the group of records that lack a value. */
export const TANPA = '(Tanpa)';

/** A value as the name of its group: trimmed, and "(Tanpa)" when nothing is left. */
export function labelNilai(teks: string | null | undefined): string {
  return teks?.trim() || TANPA;
}

/**
 * In capitals. For words that many rows share, such as a status: the phone's engine takes longer to convert a word than
 * to remember it, and a dashboard asks for those of 10,000 rows at each tap.
 */
export const kataBesar = ingat((kata: string) => kata.toUpperCase());

/** A text with more than blanks in it, unchanged. Anything else is null. */
export function teksTerisi(nilai: unknown): string | null {
  return typeof nilai === 'string' && nilai.trim() !== '' ? nilai : null;
}

/** Trimmed. Null for a blank, and for what is no text. */
export const teksBersih = (nilai: unknown): string | null => (typeof nilai === 'string' && nilai.trim()) || null;

/** A text trimmed, with each run of white space as one blank. Empty for a value that is no text. */
export function rapatkan(nilai: unknown): string {
  return typeof nilai === 'string' ? nilai.trim().replace(/\s+/g, ' ') : '';
}

/** The first letters of a text, at most so many. An emoji that takes two is never cut in half: others would read "�". */
export const potongTeks = (teks: string, maks: number): string => teks.slice(0, maks).replace(/[\uD800-\uDBFF]$/, '');

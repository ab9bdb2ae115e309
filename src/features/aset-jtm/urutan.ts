import { ingat } from '@/shared/util/ingat';

/** The kinds of tokens, in their order. */
const SPASI = 0;
const TANDA = 1;
const ANGKA = 2;
const HURUF = 3;

function kelas(huruf: string): number {
  if (huruf >= 'A' && huruf <= 'Z') return HURUF;
  if (huruf >= '0' && huruf <= '9') return ANGKA;
  if (huruf.trim() === '') return SPASI;
  return huruf >= '\u00C0' ? HURUF : TANDA;
}

function ujungAngka(teks: string, mulai: number): number {
  let ujung = mulai;
  while (ujung < teks.length && kelas(teks[ujung]!) === ANGKA) ujung += 1;
  return ujung;
}

/**
 * The natural order of names: "A2" before "A10", whatever the case. It uses no collator, which on Android is too slow
 * for the thousands of lines of a UP3.
 */
export function bandingAlami(teksA: string, teksB: string): number {
  if (teksA === teksB) return 0;
  const a = teksA.toUpperCase();
  const b = teksB.toUpperCase();
  let i = 0;
  let j = 0;
  while (i < a.length && j < b.length) {
    const kelasA = kelas(a[i]!);
    const bedaKelas = kelasA - kelas(b[j]!);
    if (bedaKelas !== 0) return bedaKelas;
    if (kelasA === ANGKA) {
      const ujungA = ujungAngka(a, i);
      const ujungB = ujungAngka(b, j);
      const beda = Number(a.slice(i, ujungA)) - Number(b.slice(j, ujungB));
      if (beda !== 0) return beda;
      i = ujungA;
      j = ujungB;
    } else {
      if (a[i] !== b[j]) return a[i]! < b[j]! ? -1 : 1;
      i += 1;
      j += 1;
    }
  }
  return a.length - i - (b.length - j);
}

const kolator = ingat((bahasa: string) => new Intl.Collator(bahasa, { numeric: true }));

/** The language's own order, with numbers by their value. For short lists. */
export const bandingNama = (a: string, b: string): number => kolator('id').compare(a, b);

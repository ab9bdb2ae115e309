import { ingat } from './ingat';

// Making a format is some 40 times slower than using one, so there is one for each number of decimals.
const formatId = ingat((desimal: number) => new Intl.NumberFormat('id-ID', { maximumFractionDigits: desimal }));

/** 1234.5 as "1.234,5", with at most three decimals. */
export function fmtAngka(nilai: number): string {
  return fmtDesimal(nilai, 3);
}

/** 1234.5 as "1.235". */
export function fmtBulat(nilai: number): string {
  return fmtDesimal(Math.round(nilai), 0);
}

/** With at most so many decimals; zeros at the end are left out. */
export function fmtDesimal(nilai: number, desimal: number): string {
  // Most figures are small counts, and on Android each use of the format is a call into Java.
  if (Number.isInteger(nilai) && Math.abs(nilai) < 1000) return String(nilai);
  return formatId(desimal).format(nilai);
}

/** A reading with exactly so many decimals, a point and no grouping: "1234.5". Halves go away from zero. */
export function fmtTetap(nilai: number, desimal = 1): string {
  // toFixed alone makes 1.1 of 1.15, which is stored as a little less.
  const bulat = Math.round(Number((Math.abs(nilai) * 10 ** desimal).toPrecision(15)));
  return ((Math.sign(nilai) * bulat) / 10 ** desimal).toFixed(desimal);
}

/** Removes the tiny error of floating point from a result: 100.1 - 80.1 becomes 20, not 19.999999999999993. */
export function tanpaGalatHitung(nilai: number): number {
  return Math.round(nilai * 1e9) / 1e9;
}

/** The sum of all that are numbers. Null if none is. */
export function jumlahAngka(daftar: readonly unknown[]): number | null {
  const angka = daftar.filter((satu): satu is number => Number.isFinite(satu));
  return angka.length > 0 ? tanpaGalatHitung(angka.reduce((total, satu) => total + satu)) : null;
}

/** The lowest number above 0. Null if there is none. */
export function terendahPositif(daftar: readonly unknown[]): number | null {
  const angka = daftar.filter((satu): satu is number => Number.isFinite(satu) && (satu as number) > 0);
  return angka.length > 0 ? Math.min(...angka) : null;
}

/** A share with exactly so many decimals, "45%" or "45,3%"; halves round up. Null when there is no whole to take it of. */
export function persen(bagian: number, seluruh: number, desimal = 0): string | null {
  return seluruh > 0 ? `${fmtTetap((bagian / seluruh) * 100, desimal).replace('.', ',')}%` : null;
}

/** A field's number for a sum. A field that is missing, or still the text of a draft, counts as 0. */
export function angka(nilai: unknown): number {
  return typeof nilai === 'number' && Number.isFinite(nilai) ? nilai : 0;
}

const denganTitik = (teks: string) => teks.trim().replace(',', '.');

/** The number that a typed text begins with, or null. A comma may mark the decimals. */
export function bacaAngka(teks: string): number | null {
  const nilai = parseFloat(denganTitik(teks).replace('−', '-'));
  return Number.isFinite(nilai) ? nilai : null;
}

const ANGKA_UTUH = /^[+-]?(\d+\.?\d*|\.\d+)(e[+-]?\d+)?$/i;

/** The number that the whole text stands for, or null. Unlike `Number` it takes neither a blank text nor "0x10". */
export function bacaAngkaUtuh(teks: string): number | null {
  const rapi = denganTitik(teks).replace('−', '-');
  const nilai = ANGKA_UTUH.test(rapi) ? Number(rapi) : NaN;
  return Number.isFinite(nilai) ? nilai : null;
}

/** A typed amount: its number when the whole text is one and above 0, else null. */
export function bacaJumlah(teks: string | null | undefined): number | null {
  const nilai = Number(denganTitik(teks ?? ''));
  return Number.isFinite(nilai) && nilai > 0 ? nilai : null;
}

export const isJumlahValid = (teks: string | null | undefined): boolean => bacaJumlah(teks) !== null;

/** "1.500", as the app itself writes 1500, would be read as 1.5. */
export const MUNGKIN_RIBUAN = /^[1-9]\d{0,2}\.\d{3}$/;

/** "1500 atau 1,5": the two things that a typed "1.500" may stand for. Null for any other text. */
export function duaArti(teks: string): string | null {
  const rapi = teks.trim();
  return MUNGKIN_RIBUAN.test(rapi) ? `${rapi.replace('.', '')} atau ${String(Number(rapi)).replace('.', ',')}` : null;
}

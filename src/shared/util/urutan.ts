/** For a sort by days, times or codes, whose plain order is the right one. */
export const naik = (a: string, b: string): number => Number(a > b) - Number(a < b);

/** ASCII's punctuation in the language's order, in which all of it comes before digits and letters. */
const TANDA_BACA = ' _-,;:!?.\'"()[]{}@*/\\&#%`^+<=>|~$';

/** A text whose plain order is the language's, save for capitals. Null where there may be none. */
function kunciPolos(teks: string): string | null {
  if (!/^[ -~]*$/.test(teks)) return null;
  return teks.toLowerCase().replace(/[^a-z0-9]/g, (tanda) => String.fromCharCode(TANDA_BACA.indexOf(tanda) + 1));
}

/**
 * The place of each text in the language's order. On Android each question to the collator copies both texts to Java:
 * it's asked only about what plain comparison can't tell.
 */
function tempat(teks: readonly string[]): Map<string, number> {
  const { compare } = new Intl.Collator('id');
  const urut = [...new Set(teks)]
    .map((satu) => ({ satu, kunci: kunciPolos(satu) }))
    .sort((a, b) => {
      if (a.kunci === null || b.kunci === null || a.kunci === b.kunci) return compare(a.satu, b.satu);
      return a.kunci < b.kunci ? -1 : 1;
    });
  return new Map(urut.map(({ satu }, index) => [satu, index]));
}

/** Sorted by these texts in the language's order, the first of them before the others. */
export function urutkan<Kolom extends string, Isi extends { readonly [kolom in Kolom]: string }>(
  daftar: readonly Isi[],
  kolom: readonly Kolom[],
): Isi[] {
  const urutan = tempat(daftar.flatMap((isi) => kolom.map((nama) => isi[nama])));
  return daftar
    .map((isi) => ({ isi, nomor: kolom.reduce((nomor, nama) => nomor * urutan.size + urutan.get(isi[nama])!, 0) }))
    .sort((a, b) => a.nomor - b.nomor)
    .map(({ isi }) => isi);
}

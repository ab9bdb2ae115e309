import { ingat } from '@/shared/util/ingat';

export interface BatangKategori {
  /** What a tap reports, and the bar's name unless there is a label. */
  kunci: string;
  label?: string;
  nilai: number;
  /** The filled part of the bar. */
  isi?: number;
}

export interface OpsiBatangKategori {
  /** The largest first, or by the number in the key. */
  urut?: 'nilai' | 'angka';
  /** How many of the largest are drawn. The selected ones come on top of that. */
  batas?: number;
  aktif?: readonly string[];
}

// Made at first use, since making one is slow on Android.
const pembanding = ingat((bahasa: string) => new Intl.Collator(bahasa, { numeric: true, sensitivity: 'base' }));

const menurutNama = (a: BatangKategori, b: BatangKategori) => pembanding('id').compare(a.kunci, b.kunci);
const menurutNilai = (a: BatangKategori, b: BatangKategori) => b.nilai - a.nilai || menurutNama(a, b);

/** A key without a number comes last. */
function angkaPertama({ kunci }: BatangKategori): number {
  const angka = /\d+([.,]\d+)?/.exec(kunci)?.[0];
  return angka ? Number(angka.replace(',', '.')) : Number.MAX_VALUE;
}

const menurutAngka = (a: BatangKategori, b: BatangKategori) => angkaPertama(a) - angkaPertama(b) || menurutNama(a, b);

/** The bars to draw, in their order, and how many categories with a value are left out. */
export function susunBatangKategori(
  data: readonly BatangKategori[],
  { urut = 'nilai', batas = 12, aktif = [] }: OpsiBatangKategori = {},
): { batang: BatangKategori[]; sisa: number } {
  const berisi = data.filter(({ nilai }) => nilai > 0).sort(menurutNilai);
  const batang = berisi.filter(({ kunci }, index) => index < batas || aktif.includes(kunci));
  return { batang: urut === 'angka' ? batang.sort(menurutAngka) : batang, sisa: berisi.length - batang.length };
}

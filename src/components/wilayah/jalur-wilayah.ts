import type { SegmenWilayah } from '@/shared/wilayah/segmen';

export interface TingkatWilayah extends Partial<SegmenWilayah> {
  subUlp?: string;
}

const PANAH = ' → ';

const samakan = (nama = '') => nama.trim().replace(/\s+/g, ' ').toUpperCase();

/** The way down to a segment. Levels that only repeat another one's name are left out. */
export function jalurWilayah({ up3, ulp, subUlp, penyulang, zona, segmen }: TingkatWilayah): string {
  const terpakai = new Set(['', samakan(segmen)]);
  const tingkat = [up3, ulp, subUlp, penyulang, zona].filter((nama) => {
    const baru = !terpakai.has(samakan(nama));
    terpakai.add(samakan(nama));
    return baru;
  });
  return tingkat.join(PANAH);
}

/** The last two levels of a way, and what stands before them. */
export function belahJalur(jalur: string): { depan: string; belakang: string } {
  const tingkat = jalur.split(PANAH);
  const depan = tingkat.slice(0, -2).join(PANAH);
  return { depan, belakang: `${depan && '→ '}${tingkat.slice(-2).join(PANAH)}` };
}

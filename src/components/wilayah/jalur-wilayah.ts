import type { SegmenWilayah } from '@/shared/wilayah/segmen';

export interface TingkatWilayah extends Partial<SegmenWilayah> {
  subUlp?: string;
}

const samakan = (nama = '') => nama.trim().replace(/\s+/g, ' ').toUpperCase();

/** The way down to a segment. Levels that only repeat another one's name are left out. */
export function jalurWilayah({ up3, ulp, subUlp, penyulang, zona, segmen }: TingkatWilayah): string {
  const terpakai = new Set(['', samakan(segmen)]);
  const tingkat = [up3, ulp, subUlp, penyulang, zona].filter((nama) => {
    const baru = !terpakai.has(samakan(nama));
    terpakai.add(samakan(nama));
    return baru;
  });
  return tingkat.join(' → ');
}

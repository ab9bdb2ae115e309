import type { AsetGardu, GarduEviden } from '../rekaman';

/** The units from the top down. A sub-ULP that only repeats its ULP's name is left out. */
export function jenjangWilayah({ up3, ulp, subUlp }: Pick<AsetGardu, 'up3' | 'ulp' | 'subUlp'>): string[] {
  const kunci = (nama = '') => nama.trim().toUpperCase();
  return [up3 ?? '', ulp ?? '', subUlp ?? '']
    .filter((nama) => kunci(nama) !== '')
    .filter((nama, urutan, semua) => kunci(nama) !== kunci(semua[urutan - 1]));
}

/** All photos in one list. Those of a kind that has several are numbered. */
export function fotoEviden(eviden: readonly GarduEviden[]): { url: string; label: string }[] {
  return eviden.flatMap(({ jenis, fotoUrls }) =>
    fotoUrls.map((url, urutan) => ({ url, label: fotoUrls.length > 1 ? `${jenis} ${urutan + 1}` : jenis })),
  );
}

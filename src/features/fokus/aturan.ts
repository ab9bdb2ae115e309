import type { ItemTemuanTugas } from '@/features/work-order/tugas/item';
import { koordinatTerpakai, type Letak } from '@/shared/geo/koordinat';
import { jamWita } from '@/shared/util/wita';

import type { JenisFokus } from './peran';

/** The keys of the reports that the menu of new reports offers in each view. */
export const LAPORAN_PER_FOKUS: Readonly<Record<JenisFokus, readonly string[]>> = {
  eksekutor: [
    'row',
    'p0',
    'penebangan-ekstra',
    'pemeliharaan-jtmr',
    'pemeliharaan-gardu',
    'penyeimbangan-gardu',
    'pengukuran-gardu',
  ],
  inspeksi: [
    'inspeksi-rutin',
    'inspeksi-tier-2',
    'inspeksi-gardu-tier-1',
    'inspeksi-gardu-tier-2',
    'temuan',
    'temuan-gardu',
    'pengukuran-gardu',
  ],
};

/** How many rows a queue shows before the user asks for more. */
export const MAKS_BARIS_ANTREAN = 30;

/** What a tab says of its list. Before every source has answered, the rows that are there would pass for all of them. */
export const jumlahTab = (jumlah: number, terjawab: boolean): number | null => (terjawab ? jumlah : null);

/** The figures that a top card shows. While the queue isn't known, a 0 would say that there is nothing to do. */
export const butirDiketahui = <Butir extends { nilai?: number | null }>(butir: readonly Butir[], terjawab: boolean) =>
  terjawab ? butir : butir.filter(({ nilai }) => !!nilai);

/** The width in pixels at which the photos of rows are asked for. */
export const LEBAR_FOTO_BARIS = 160;

export const TINGGI_KONTROL_ATAS = 36;
export const UKURAN_TOMBOL_ATAS = 32;

/** The point of a record. Null for one that can't stand on the map. */
export function titikDari(lat: number | null | undefined, lng: number | null | undefined): Letak | null {
  return typeof lat === 'number' && typeof lng === 'number' && koordinatTerpakai(lat, lng) ? { lat, lng } : null;
}

/** What was found, such as "4 Pohon, 1 Layang". */
export function teksItemTemuan(items: readonly ItemTemuanTugas[] | null | undefined): string {
  const jumlahPerJenis = new Map<string, number>();
  for (const { jenis, kategori, jumlah } of items ?? []) {
    const nama = (jenis ?? kategori ?? '').trim();
    if (nama) jumlahPerJenis.set(nama, (jumlahPerJenis.get(nama) ?? 0) + (jumlah && jumlah > 0 ? jumlah : 1));
  }
  return [...jumlahPerJenis].map(([nama, jumlah]) => `${jumlah} ${nama}`).join(', ');
}

/** Which load can be measured at this moment, by the clock in WITA. */
export function waktuUkurSekarang(sekarang: number): 'Siang' | 'Malam' {
  const jam = Number(jamWita(sekarang).slice(0, 2));
  return jam >= 6 && jam < 18 ? 'Siang' : 'Malam';
}

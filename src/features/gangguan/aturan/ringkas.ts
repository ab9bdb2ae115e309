import { dalamRentang, type PeriodRange } from '@/shared/dashboard/periode';
import { ingatPerObjek } from '@/shared/util/ingat';
import { hariWita } from '@/shared/util/wita';

import type { BarisGangguan } from '../rekaman';

/** The day of an outage in WITA. It is kept, because a dashboard asks for it some ten times at each tap. */
export const hariGangguan = ingatPerObjek(({ waktuKejadian }: BarisGangguan) => hariWita(waktuKejadian));

/** Whether an outage's day lies in a period. One without a readable time lies in none. */
export function dalamPeriode(baris: BarisGangguan, rentang: PeriodRange): boolean {
  const hari = hariGangguan(baris);
  return hari !== '' && dalamRentang(hari, rentang);
}

const lipat = (nama: string) => nama.trim().toUpperCase();

export const samaNama = (a: string, b: string): boolean => a === b || lipat(a) === lipat(b);

/** "Z1 / Anggrek". */
export const namaZona = ({ zona, penyulang }: Pick<BarisGangguan, 'zona' | 'penyulang'>): string =>
  `${zona.trim()} / ${penyulang.trim()}`;

/** Whether an outage still lacks any photo. One that only this phone has is not counted. */
export const menungguEviden = (baris: BarisGangguan): boolean =>
  baris.status === 'AKTIF' &&
  !baris.lokal &&
  baris.fotoEvidenUrls.length === 0 &&
  baris.fotoTindakLanjutUrls.length === 0;

export interface Hitungan {
  nama: string;
  /** Such as the feeder of a zone. */
  induk?: string;
  jumlah: number;
}

const terbanyakDulu = (a: Hitungan, b: Hitungan) => b.jumlah - a.jumlah || a.nama.localeCompare(b.nama);

/** Counts by name. Names that differ only in case or in blanks at their ends are one, written as it was first met. */
function hitungPer(
  rows: readonly BarisGangguan[],
  nama: (row: BarisGangguan) => string,
  induk: (row: BarisGangguan) => string = () => '',
): Hitungan[] {
  const hitungan = new Map<string, Hitungan>();
  for (const row of rows) {
    const milik = nama(row).trim();
    if (!milik) continue;
    const atasan = induk(row).trim();
    const kunci = `${milik}/${atasan}`.toUpperCase();
    const ada = hitungan.get(kunci);
    if (ada) ada.jumlah++;
    else hitungan.set(kunci, { nama: milik, ...(atasan && { induk: atasan }), jumlah: 1 });
  }
  return [...hitungan.values()].sort(terbanyakDulu);
}

export interface HitunganKategori {
  kategoriId: string;
  kode: number;
  nama: string;
  jumlah: number;
}

/** The outages by category, the most frequent first. */
export function ringkasKategori(rows: readonly BarisGangguan[]): HitunganKategori[] {
  const hitungan = new Map<string, HitunganKategori>();
  for (const { status, kategoriId, kategoriKode, kategoriNama } of rows) {
    if (status !== 'AKTIF') continue;
    const ada = hitungan.get(kategoriId);
    if (ada) ada.jumlah++;
    else hitungan.set(kategoriId, { kategoriId, kode: kategoriKode, nama: kategoriNama, jumlah: 1 });
  }
  return [...hitungan.values()].sort((a, b) => b.jumlah - a.jumlah || a.kode - b.kode);
}

/** The tables of the dashboard. All rows are active outages. */
export const SEBARAN_GANGGUAN = {
  ulp: (rows: readonly BarisGangguan[]) => hitungPer(rows, ({ ulp }) => ulp),
  kategori: (rows: readonly BarisGangguan[]): Hitungan[] => ringkasKategori(rows),
  penyulang: (rows: readonly BarisGangguan[]) => hitungPer(rows, ({ penyulang }) => penyulang),
  zona: (rows: readonly BarisGangguan[]) =>
    hitungPer(
      rows,
      ({ zona }) => zona,
      ({ penyulang }) => penyulang,
    ),
} as const;
export type KunciSebaran = keyof typeof SEBARAN_GANGGUAN;

/** The headline figures of active outages. */
export function ringkasGangguan(rows: readonly BarisGangguan[]) {
  const hari = new Set(rows.map(hariGangguan));
  hari.delete('');
  return { total: rows.length, penyulang: SEBARAN_GANGGUAN.penyulang(rows).length, hari: hari.size };
}

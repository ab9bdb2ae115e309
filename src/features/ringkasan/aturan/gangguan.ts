import type { BarisGangguan } from '@/features/gangguan/rekaman';
import { kunciWilayah } from '@/shared/util/kunci-wilayah';
import { naik } from '@/shared/util/urutan';

import { hitungPer, type Kelompok } from './angka';

export type GangguanRingkas = Pick<
  BarisGangguan,
  'id' | 'status' | 'ulp' | 'penyulang' | 'waktuKejadian' | 'kategoriNama'
>;

export interface RingkasanGangguan {
  /** The newest first. */
  kejadian: GangguanRingkas[];
  penyulangTerdampak: number;
  /** Feeders with more than one outage. */
  berulang: Kelompok[];
  perSebab: Kelompok[];
}

/** The outages that weren't cancelled, of one unit or of the whole area. */
export function ringkasGangguan(rows: readonly GangguanRingkas[], ulp: string | undefined): RingkasanGangguan {
  const kejadian = rows
    .filter((row) => row.status === 'AKTIF' && (!ulp || kunciWilayah(row.ulp, 'ULP') === ulp))
    .sort((a, b) => naik(b.waktuKejadian, a.waktuKejadian));
  const perPenyulang = hitungPer(kejadian, ({ penyulang }) => penyulang.toUpperCase());
  return {
    kejadian,
    penyulangTerdampak: perPenyulang.length,
    berulang: perPenyulang.filter(({ n }) => n > 1),
    perSebab: hitungPer(kejadian, ({ kategoriNama }) => kategoriNama),
  };
}

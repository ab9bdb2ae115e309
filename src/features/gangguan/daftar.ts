import { dimensiWaktu, type DimensiSaring } from '@/shared/dashboard/saring';
import type { SaringDasbor } from '@/shared/dashboard/use-saring-dasbor';

import { hariGangguan, menungguEviden, namaZona, samaNama } from './aturan/ringkas';
import type { BarisGangguan } from './rekaman';

const dimensiNama = (
  key: string,
  label: string,
  nama: (baris: BarisGangguan) => string,
): DimensiSaring<BarisGangguan> => ({ key, label, cocok: (baris, nilai) => samaNama(nama(baris), nilai) });

/** What all tabs of the list can be narrowed by. */
export const DIMENSI_GANGGUAN: readonly DimensiSaring<BarisGangguan>[] = [
  dimensiNama('ulp', 'ULP', ({ ulp }) => ulp),
  dimensiNama('kategori', 'Kategori', ({ kategoriNama }) => kategoriNama),
  dimensiNama('penyulang', 'Penyulang', ({ penyulang }) => penyulang),
  dimensiNama('zona', 'Zona', namaZona),
  { key: 'eviden', label: 'Eviden', cocok: menungguEviden, teks: () => 'Belum ada' },
  dimensiWaktu(hariGangguan, undefined, 'Tanggal'),
];

export type SaringGangguan = Pick<SaringDasbor<BarisGangguan>, 'pilihan' | 'alih' | 'lepas'>;

/** Whether a row of a table, by any of its spellings, is chosen. */
export const terpilihNama = (d: SaringGangguan, key: string, ejaan: readonly string[]): boolean =>
  d.pilihan(key).some((nilai) => ejaan.some((satu) => samaNama(satu, nilai)));

/** Chooses a row of a table in all its spellings, or takes it back. */
export function alihNama(d: SaringGangguan, key: string, ejaan: readonly string[]): void {
  const terpilih = d.pilihan(key).filter((nilai) => ejaan.some((satu) => samaNama(satu, nilai)));
  for (const nilai of terpilih) d.lepas(key, nilai);
  if (terpilih.length === 0) for (const nilai of ejaan) d.alih(key, nilai);
}

import { dimensiWaktu, type DimensiSaring } from '@/shared/dashboard/saring';

import type { RingkasanSesi } from './rekaman-server';

export const tanggalPatroli = ({ tanggalInspeksi }: RingkasanSesi): string => tanggalInspeksi;
export const hasilPatroli = ({ status, jumlahHasil }: RingkasanSesi): number =>
  status === 'DIBATALKAN' ? 0 : jumlahHasil;
export const ulpPatroli = ({ ulp }: RingkasanSesi): string | null => ulp;

const ada = (key: string, teks: string, jumlah: (sesi: RingkasanSesi) => number): DimensiSaring<RingkasanSesi> => ({
  key,
  label: 'Ada',
  cocok: (sesi) => jumlah(sesi) > 0,
  teks: () => `${teks} > 0`,
});

const DIMENSI: readonly DimensiSaring<RingkasanSesi>[] = [
  ada('segmen', 'Segmen', ({ jumlahSegmen }) => jumlahSegmen),
  ada('hasil', 'Hasil', ({ jumlahHasil }) => jumlahHasil),
  ada('temuan', 'Temuan', ({ jumlahTemuan }) => jumlahTemuan),
];

/** What the dashboard can be narrowed by. With `perUlp`, the time chart has a row for each ULP. */
export const DIMENSI_PATROLI: Readonly<Record<'perUlp' | 'semua', readonly DimensiSaring<RingkasanSesi>[]>> = {
  perUlp: [...DIMENSI, dimensiWaktu(tanggalPatroli, ulpPatroli)],
  semua: [...DIMENSI, dimensiWaktu(tanggalPatroli)],
};

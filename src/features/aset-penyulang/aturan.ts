import { fmtDesimal, tanpaGalatHitung } from '@/shared/util/angka';

import type { PenyulangAset } from './susunan';

/** How many of a feeder's segments are drawn: all, some or none. */
export const STATUS_PEMETAAN = ['LENGKAP', 'SEBAGIAN', 'BELUM'] as const;
export type StatusPemetaan = (typeof STATUS_PEMETAAN)[number];

export function statusPemetaan({ jumlahSegmen, terpetakan }: PenyulangAset): StatusPemetaan {
  if (terpetakan === 0) return 'BELUM';
  return terpetakan === jumlahSegmen ? 'LENGKAP' : 'SEBAGIAN';
}

export const adaBelumDipetakan = ({ jumlahSegmen, terpetakan }: PenyulangAset): boolean => terpetakan < jumlahSegmen;

/** Without the one that stands for "no zone". */
export const jumlahZona = ({ zona }: PenyulangAset): number => zona.filter(({ nama }) => nama !== '').length;

export function ringkasPenyulang(semua: readonly PenyulangAset[]) {
  const jumlahkan = (nilai: (penyulang: PenyulangAset) => number) =>
    semua.reduce((jumlah, penyulang) => jumlah + nilai(penyulang), 0);
  const segmen = jumlahkan(({ jumlahSegmen }) => jumlahSegmen);
  const terpetakan = jumlahkan((penyulang) => penyulang.terpetakan);
  return {
    penyulang: semua.length,
    zona: jumlahkan(jumlahZona),
    segmen,
    terpetakan,
    panjangMeter: jumlahkan(({ panjangMeter }) => panjangMeter),
    jumlahTiang: jumlahkan(({ jumlahTiang }) => jumlahTiang),
    belumSegmen: segmen - terpetakan,
    belumPenyulang: semua.filter(adaBelumDipetakan).length,
  };
}

/** What a search for a feeder looks into. */
export const teksCariPenyulang = ({ nama, ulp, zona }: PenyulangAset): string[] => [
  nama,
  ulp,
  ...zona.map((satu) => satu.nama),
  ...zona.flatMap(({ segmen }) => segmen.map((satu) => satu.nama)),
];

/** A share as a percentage. One below 1% keeps a decimal, since a large network is drawn little by little. */
export function porsi(bagian: number, seluruh: number): string {
  const nilai = seluruh > 0 && bagian > 0 ? tanpaGalatHitung((bagian / seluruh) * 100) : 0;
  return `${fmtDesimal(nilai, nilai < 1 ? 1 : 0)}%`;
}

import type { StatistikHarian } from '@/shared/dashboard/kelompok';
import { enkodeWaktu } from '@/shared/dashboard/waktu';
import { fmtDesimal } from '@/shared/util/angka';

import type { ItemAngka } from './DeretStatistik';
import type { Dasbor } from './use-dasbor';

/** The busiest day as a figure of a strip. A tap narrows the dashboard to it. */
export function angkaPuncak<T>(d: Dasbor<T>, tertinggi: StatistikHarian['tertinggi']): ItemAngka {
  if (!tertinggi) return { label: 'Puncak', nilai: '0' };
  const { tanggal, nilai } = tertinggi;
  return {
    label: `Puncak ${tanggal.slice(8, 10)}/${tanggal.slice(5, 7)}`,
    nilai: fmtDesimal(nilai, 1),
    ...d.saklar('waktu', enkodeWaktu('hari', tanggal)),
  };
}

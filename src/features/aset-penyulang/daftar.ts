import { kelompokkan, type KelompokNilai } from '@/shared/dashboard/kelompok';
import type { DimensiSaring } from '@/shared/dashboard/saring';
import type { KelompokStatus } from '@/shared/dashboard/status-laporan';
import { labelNilai } from '@/shared/util/teks';

import { STATUS_PEMETAAN, statusPemetaan, type StatusPemetaan } from './aturan';
import type { PenyulangAset } from './susunan';
import { WARNA_PEMETAAN } from './warna';

/** A feeder as the list filters and groups it. */
export interface BarisPenyulang {
  id: string;
  p: PenyulangAset;
  status: StatusPemetaan;
  ulp: string;
  penyulang: string;
}

export const LABEL_PEMETAAN: Readonly<Record<StatusPemetaan, string>> = {
  LENGKAP: 'Lengkap',
  SEBAGIAN: 'Sebagian',
  BELUM: 'Belum dipetakan',
};

export const keBaris = (p: PenyulangAset): BarisPenyulang => ({
  id: p.id,
  p,
  status: statusPemetaan(p),
  ulp: p.ulp,
  penyulang: p.nama,
});

export const KELOMPOK_PEMETAAN: readonly KelompokStatus<BarisPenyulang>[] = STATUS_PEMETAAN.map((key) => ({
  key,
  label: LABEL_PEMETAAN[key],
  warna: WARNA_PEMETAAN[key],
  cocok: ({ status }) => status === key,
}));

const denganUlp = ({ penyulang, ulp }: BarisPenyulang) => `${penyulang} · ${ulp}`;

export const DIMENSI_PENYULANG: readonly DimensiSaring<BarisPenyulang>[] = [
  { key: 'ulp', label: 'ULP', nilai: ({ ulp }) => ulp },
  {
    key: 'penyulang',
    label: 'Penyulang',
    // A choice survives when the rows come to lie in several units, and the labels change.
    cocok: (row, nilai) => labelNilai(row.penyulang) === nilai || labelNilai(denganUlp(row)) === nilai,
  },
];

const JUMLAH = [({ p }: BarisPenyulang) => p.jumlahSegmen, ({ p }: BarisPenyulang) => p.terpetakan];

/** Segments and drawn segments by unit. */
export const segmenPerUlp = (rows: readonly BarisPenyulang[]): KelompokNilai[] =>
  kelompokkan(rows, ({ ulp }) => ulp, JUMLAH);

/** The same by feeder. Two units may have a feeder of one name. */
export const sebaranPenyulang = (rows: readonly BarisPenyulang[], { banyakUlp }: { banyakUlp: boolean }) =>
  kelompokkan(
    rows.filter(({ p }) => p.jumlahSegmen > 0),
    banyakUlp ? denganUlp : ({ penyulang }) => penyulang,
    JUMLAH,
  );

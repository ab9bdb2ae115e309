import type * as v from 'valibot';

import { bacaanLaporan } from '@/shared/laporan/bacaan';
import {
  pemeliharaanJtmrDetailResponseSchema,
  pemeliharaanJtmrListResponseSchema,
} from '@/shared/schemas/pemeliharaan-jtmr';
import { buatWilayahMemory } from '@/shared/wilayah/wilayah-memory';

export const MODUL = 'pemeliharaan_jtmr';
export const RUTE = 'pemeliharaan-jtmr';
export const JENIS_FOTO = 'laporan_pemeliharaan_jtmr';

/** The photos that the form takes. A stored report may also have extra ones, which are only shown. */
export const GRUP_FOTO = ['sebelum', 'sesudah', 'sementara'] as const;

type Jawaban = v.InferOutput<typeof pemeliharaanJtmrDetailResponseSchema>;

/** A report with its work items and materials. An offline copy may lack the lists. */
export type DetailJtmr = Pick<Jawaban, 'laporan'> & Partial<Jawaban>;

export const pemeliharaanJtmrApi = bacaanLaporan(MODUL, {
  daftar: pemeliharaanJtmrListResponseSchema,
  satu: pemeliharaanJtmrDetailResponseSchema,
});

export const usePemeliharaanJtmrList = pemeliharaanJtmrApi.useList;

export const jtmrWilayahMemory = buatWilayahMemory('dorirur.pemeliharaan-jtmr.wilayah.recent.', {
  wajib: ['up3', 'ulp'],
});

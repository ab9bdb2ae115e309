import type * as v from 'valibot';

import { bacaanLaporan } from '@/shared/laporan/bacaan';
import {
  pemeliharaanGarduDetailResponseSchema,
  pemeliharaanGarduListResponseSchema,
} from '@/shared/schemas/pemeliharaan-gardu';

export const MODUL = 'pemeliharaan_gardu';
export const RUTE = 'pemeliharaan-gardu';
export const JENIS_FOTO = 'laporan_pemeliharaan_gardu';

type Jawaban = v.InferOutput<typeof pemeliharaanGarduDetailResponseSchema>;

/** A report with its work items, materials and evidence. An offline copy may lack the lists. */
export type DetailPemeliharaan = Pick<Jawaban, 'laporan'> & Partial<Jawaban>;

export const pemeliharaanGarduApi = bacaanLaporan(MODUL, {
  daftar: pemeliharaanGarduListResponseSchema,
  satu: pemeliharaanGarduDetailResponseSchema,
});

export const usePemeliharaanGarduList = pemeliharaanGarduApi.useList;

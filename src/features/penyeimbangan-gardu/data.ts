import { bacaanLaporan } from '@/shared/laporan/bacaan';
import {
  penyeimbanganGarduDetailResponseSchema,
  penyeimbanganGarduListResponseSchema,
} from '@/shared/schemas/penyeimbangan-gardu';

export const penyeimbanganGarduApi = bacaanLaporan('penyeimbangan_gardu', {
  daftar: penyeimbanganGarduListResponseSchema,
  satu: penyeimbanganGarduDetailResponseSchema,
});

export const usePenyeimbanganGarduList = penyeimbanganGarduApi.useList;

/** A report with its materials. */
export type RekamanSeimbang = Awaited<ReturnType<typeof penyeimbanganGarduApi.get>>;

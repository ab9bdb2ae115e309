import { apiClient } from '@/shared/api/client';
import { bacaanLaporan } from '@/shared/laporan/bacaan';
import { kmsRowListResponseSchema, kmsRowSchema } from '@/shared/schemas/kms-row';
import { buatWilayahMemory } from '@/shared/wilayah/wilayah-memory';

export const kmsRowApi = bacaanLaporan('kms_row', { daftar: kmsRowListResponseSchema, satu: kmsRowSchema });

export const useKmsRowList = kmsRowApi.useList;

export const kmsWilayahMemory = buatWilayahMemory('dorirur.kms-row.wilayah.recent.');

export interface PermintaanCekRuas {
  tanggal: string;
  ulp: string;
  /** The report that is being edited, which must not be warned of itself. */
  kecualiId: string | null;
  realisasiKms?: number | null;
  /** All rows of the form: the answer names them by their place. */
  ruas: readonly { penyulang: string; segmen: string }[];
}

/** Asks what the server knows of these segments on that day. Nothing checks the answer's shape. */
export async function cekRuas(permintaan: PermintaanCekRuas): Promise<unknown> {
  return (await apiClient.post('/api/laporan-kms-row/cek-ruas', permintaan)).data;
}

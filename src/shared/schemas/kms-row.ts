import * as v from 'valibot';

import {
  amplop,
  angkaOpsional,
  daftarLaporan,
  identitas,
  jaringan,
  kunciUnit,
  pembuat,
  rekaman,
  teksOpsional,
  unit,
  waktuCatat,
} from './dasar';

export const TAHAP_KMS = ['Rencana', 'Realisasi'] as const;
/** Not the "PADAM" of the other reports: neither is accepted in place of the other. */
export const STATUS_PADAM_KMS = ['Tanpa Padam', 'Padam'] as const;

export const ruasKmsSchema = amplop({
  penyulang: v.string(),
  zona: teksOpsional,
  segmen: v.string(),
  rencanaKms: angkaOpsional,
  realisasiKms: angkaOpsional,
});

export const kmsRowSchema = rekaman({
  ...identitas,
  status: v.string(),
  tanggal: teksOpsional,
  tahap: teksOpsional,
  rencanaKms: angkaOpsional,
  realisasiKms: angkaOpsional,
  statusPadam: teksOpsional,
  ...unit,
  ...kunciUnit,
  ...jaringan,
  catatan: teksOpsional,
  ruas: v.optional(v.array(ruasKmsSchema)),
  ...pembuat,
  ...waktuCatat,
});
export type KmsRow = v.InferOutput<typeof kmsRowSchema>;
export const kmsRowListResponseSchema = daftarLaporan(kmsRowSchema);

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
import { catatan, isian, tanggal, teksWajib } from './isian';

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

/** @public The app itself doesn't call it. */
export const kmsRowCreateSchema = isian({
  tanggal,
  tahap: v.picklist(TAHAP_KMS),
  statusPadam: v.picklist(STATUS_PADAM_KMS),
  up3: teksWajib('UP3 wajib'),
  ulp: teksWajib('ULP wajib'),
  penyulang: v.nullish(teksWajib('Penyulang wajib')),
  zona: teksWajib('Zona wajib'),
  segmen: teksWajib('Segmen wajib'),
  rencanaKms: v.pipe(
    v.number(),
    v.minValue(0, 'Rencana KMS minimal 0'),
    v.maxValue(99_999, 'Rencana KMS maksimal 99.999'),
  ),
  realisasiKms: v.nullish(
    v.pipe(v.number(), v.minValue(0, 'Realisasi KMS minimal 0'), v.maxValue(99_999, 'Realisasi KMS maksimal 99.999')),
  ),
  catatan,
});

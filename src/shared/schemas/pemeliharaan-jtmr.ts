import * as v from 'valibot';

import {
  amplop,
  daftarLaporan,
  daftarTeks,
  eksekutor,
  identitas,
  jaringan,
  kunciUnit,
  pembuat,
  posisi,
  rekaman,
  teksOpsional,
  unit,
  waktuCatat,
} from './dasar';
import { materialRingkasSchema, materialSchema, pekerjaanRingkasSchema, pekerjaanSchema } from './rincian';

export const jtmrItemRingkasSchema = pekerjaanRingkasSchema;
export const jtmrItemSchema = pekerjaanSchema;
export const jtmrMaterialSchema = materialSchema;

export const pemeliharaanJtmrSchema = rekaman({
  ...identitas,
  temuanId: teksOpsional,
  status: v.string(),
  tanggal: teksOpsional,
  ...unit,
  ...kunciUnit,
  ...jaringan,
  ...posisi,
  keterangan: teksOpsional,
  fotoSebelumUrls: daftarTeks,
  fotoSesudahUrls: daftarTeks,
  fotoSementaraUrls: daftarTeks,
  fotoTambahanUrls: daftarTeks,
  ...pembuat,
  ...eksekutor,
  ...waktuCatat,
  items: v.optional(v.array(jtmrItemRingkasSchema)),
  itemCount: v.optional(v.number()),
  materialCount: v.optional(v.number()),
  materials: v.optional(v.array(materialRingkasSchema)),
});
export type PemeliharaanJtmr = v.InferOutput<typeof pemeliharaanJtmrSchema>;
export const pemeliharaanJtmrListResponseSchema = daftarLaporan(pemeliharaanJtmrSchema);

export const pemeliharaanJtmrDetailResponseSchema = amplop({
  laporan: pemeliharaanJtmrSchema,
  items: v.array(jtmrItemSchema),
  materials: v.array(jtmrMaterialSchema),
});

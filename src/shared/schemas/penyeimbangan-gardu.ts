import * as v from 'valibot';

import {
  amplop,
  angkaOpsional,
  daftarLaporan,
  eksekutor,
  objekBebas,
  pembuat,
  rekaman,
  sampaiKodeGardu,
  sesudahKodeGardu,
  teksOpsional,
  waktuCatat,
} from './dasar';
import { MODE_PENGUKURAN } from './pengukuran-gardu';
import { materialRingkasSchema, materialSchema } from './rincian';

/** The readings of a measurement, before and after the load was shifted. */
const bacaan = {
  ...v.entriesFromList(['rSebelum', 'sSebelum', 'tSebelum', 'nSebelum', 'ffSebelum', 'fnSebelum'], angkaOpsional),
  ...v.entriesFromList(['rSesudah', 'sSesudah', 'tSesudah', 'nSesudah', 'ffSesudah', 'fnSesudah'], angkaOpsional),
};
const fotoBacaan = v.entriesFromList(
  [
    'fotoRSebelumUrl',
    'fotoSSebelumUrl',
    'fotoTSebelumUrl',
    'fotoNSebelumUrl',
    'fotoFfSebelumUrl',
    'fotoFnSebelumUrl',
    'fotoRSesudahUrl',
    'fotoSSesudahUrl',
    'fotoTSesudahUrl',
    'fotoNSesudahUrl',
    'fotoFfSesudahUrl',
    'fotoFnSesudahUrl',
  ],
  teksOpsional,
);

export const penyeimbanganJurusanSchema = rekaman({
  id: v.string(),
  nomor: v.pipe(v.number(), v.integer()),
  diseimbangkan: v.optional(v.boolean()),
  ...bacaan,
  ...fotoBacaan,
});
export type PenyeimbanganJurusan = v.InferOutput<typeof penyeimbanganJurusanSchema>;

export const penyeimbanganGarduMaterialSchema = materialSchema;
export type PenyeimbanganGarduMaterial = v.InferOutput<typeof penyeimbanganGarduMaterialSchema>;

export const penyeimbanganGarduSchema = rekaman({
  ...sampaiKodeGardu,
  ...sesudahKodeGardu,
  ...bacaan,
  mode: v.optional(v.picklist(MODE_PENGUKURAN)),
  kvaSebelum: angkaOpsional,
  kvaSesudah: angkaOpsional,
  jurusan: v.optional(v.array(penyeimbanganJurusanSchema)),
  ...fotoBacaan,
  fotoEvidenGarduUrl: teksOpsional,
  fotoEvidenPekerjaanUrl: teksOpsional,
  ...pembuat,
  ...eksekutor,
  data: v.optional(objekBebas),
  ...waktuCatat,
  materials: v.optional(v.array(materialRingkasSchema)),
  materialCount: v.optional(v.number()),
});
export type PenyeimbanganGardu = v.InferOutput<typeof penyeimbanganGarduSchema>;
export const penyeimbanganGarduListResponseSchema = daftarLaporan(penyeimbanganGarduSchema);

export const penyeimbanganGarduDetailResponseSchema = amplop({
  laporan: penyeimbanganGarduSchema,
  materials: v.optional(v.array(penyeimbanganGarduMaterialSchema), []),
});

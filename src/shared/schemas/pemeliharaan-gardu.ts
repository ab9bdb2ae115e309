import * as v from 'valibot';

import {
  amplop,
  daftarAlamat,
  daftarLaporan,
  daftarTeks,
  eksekutor,
  pembuat,
  rekaman,
  sampaiKodeGardu,
  sesudahKodeGardu,
  teksOpsional,
  waktuCatat,
} from './dasar';
import {
  barisLaporan,
  materialRingkasSchema,
  materialSchema,
  pekerjaanRingkasSchema,
  pekerjaanSchema,
} from './rincian';

export const garduItemRingkasSchema = pekerjaanRingkasSchema;
export const garduItemSchema = pekerjaanSchema;
export const garduMaterialSchema = materialSchema;

const fotoEviden = v.optional(v.pipe(v.unknown(), v.transform(daftarAlamat)), []);

export const garduPemeliharaanEvidenSchema = rekaman({
  ...barisLaporan,
  jenis: v.string(),
  isWajib: v.nullish(v.boolean()),
  fotoSebelumUrls: fotoEviden,
  fotoSementaraUrls: fotoEviden,
  fotoSesudahUrls: fotoEviden,
  keterangan: teksOpsional,
  ...waktuCatat,
});
export type GarduPemeliharaanEviden = v.InferOutput<typeof garduPemeliharaanEvidenSchema>;

const isiPemeliharaanGardu = {
  ...sampaiKodeGardu,
  namaGardu: teksOpsional,
  ...sesudahKodeGardu,
  itemCount: v.optional(v.number()),
  materialCount: v.optional(v.number()),
  items: v.optional(v.array(garduItemRingkasSchema)),
  materials: v.optional(v.array(materialRingkasSchema)),
  fotoSebelumUrls: v.optional(v.array(v.string())),
  fotoSesudahUrls: v.optional(v.array(v.string())),
  ...pembuat,
  ...eksekutor,
  ...waktuCatat,
};

export const pemeliharaanGarduSchema = rekaman({
  ...isiPemeliharaanGardu,
  fotoTanahTrafoUrls: daftarTeks,
  fotoTanahPhbtrUrls: daftarTeks,
  fotoPhbtrDalamUrls: daftarTeks,
  fotoKencangBautUrls: daftarTeks,
  fotoBersihUrls: daftarTeks,
  fotoLainUrls: daftarTeks,
  fotoReferensiUrls: daftarTeks,
});
export type PemeliharaanGardu = v.InferOutput<typeof pemeliharaanGarduSchema>;

/** A row of the list has no further photos. Asked for them, 10,000 rows would all be copied to get their empty lists. */
export const barisPemeliharaanGarduSchema = rekaman(isiPemeliharaanGardu);
export const pemeliharaanGarduListResponseSchema = daftarLaporan(barisPemeliharaanGarduSchema);

export const pemeliharaanGarduDetailResponseSchema = amplop({
  laporan: pemeliharaanGarduSchema,
  items: v.array(garduItemSchema),
  materials: v.array(garduMaterialSchema),
  eviden: v.optional(v.array(garduPemeliharaanEvidenSchema), []),
  wajibEviden: v.nullish(garduPemeliharaanEvidenSchema),
});

import * as v from 'valibot';

import {
  angkaOpsional,
  daftarLaporan,
  daftarTeks,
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
import { catatan, garisBujur, garisLintang, isian, kondisiPekerjaan, tanggal, teksWajib } from './isian';

export const STATUS_PADAM_ROW = ['PADAM', 'TANPA PADAM'] as const;
export const JENIS_EKSEKUSI_ROW = ['PANGKAS', 'TEBANG'] as const;
export const KONDISI_PEKERJAAN_ROW = [
  'Cuaca Cerah',
  'Cuaca Hujan',
  'Dalam Kota',
  'Luar Kota',
  'Medan Sulit',
  'Dekat Jaringan',
  'Perlu Alat Berat',
] as const;

/** @public The app itself doesn't call it. */
export const STATUS_PADAM_P0 = STATUS_PADAM_ROW;
/** @public The app itself doesn't call it. */
export const JENIS_EKSEKUSI_P0 = JENIS_EKSEKUSI_ROW;
/** @public The app itself doesn't call it. */
export const KONDISI_PEKERJAAN_P0 = KONDISI_PEKERJAAN_ROW;

// P0 has a sub-ULP field after the ULP; all other fields are the same as ROW's.
const sampaiUlp = {
  ...identitas,
  inspeksiRefId: teksOpsional,
  temuanId: teksOpsional,
  status: v.string(),
  statusPadam: teksOpsional,
  tanggal: teksOpsional,
  eksekusi: teksOpsional,
  jenisPohon: teksOpsional,
  jumlah: angkaOpsional,
  kondisiPekerjaan: daftarTeks,
  ...unit,
};
const sesudahUlp = {
  ...kunciUnit,
  ...jaringan,
  ...posisi,
  koordinatSource: teksOpsional,
  fotoSebelumUrls: daftarTeks,
  fotoSesudahUrls: daftarTeks,
  collageUrl: teksOpsional,
  thumbnailUrl: teksOpsional,
  photoStatus: teksOpsional,
  catatan: teksOpsional,
  ...pembuat,
  ...waktuCatat,
};

export const eksekusiRowSchema = rekaman({ ...sampaiUlp, ...sesudahUlp });
export type EksekusiRow = v.InferOutput<typeof eksekusiRowSchema>;
export const eksekusiRowListResponseSchema = daftarLaporan(eksekusiRowSchema);

export const eksekusiP0Schema = rekaman({ ...sampaiUlp, subUlp: teksOpsional, ...sesudahUlp });
export type EksekusiP0 = v.InferOutput<typeof eksekusiP0Schema>;
export const eksekusiP0ListResponseSchema = daftarLaporan(eksekusiP0Schema);

const isianSampaiUlp = {
  tanggal,
  statusPadam: v.picklist(STATUS_PADAM_ROW),
  up3: teksWajib('UP3 wajib'),
  ulp: teksWajib('ULP wajib'),
};
const isianSesudahUlp = {
  penyulang: teksWajib('Penyulang wajib'),
  zona: teksWajib('Zona wajib'),
  segmen: teksWajib('Segmen wajib'),
  eksekusi: v.picklist(JENIS_EKSEKUSI_ROW),
  jenisPohon: v.pipe(teksWajib('Jenis pohon wajib'), v.maxLength(120)),
  jumlah: v.pipe(v.number(), v.integer(), v.minValue(1, 'Jumlah minimal 1'), v.maxValue(9999)),
  kondisiPekerjaan,
  latitude: garisLintang,
  longitude: garisBujur,
  catatan,
  temuanId: teksOpsional,
};

export const eksekusiRowCreateSchema = isian({ ...isianSampaiUlp, ...isianSesudahUlp });
export const eksekusiP0CreateSchema = isian({
  ...isianSampaiUlp,
  subUlp: teksWajib('Sub-ULP wajib'),
  ...isianSesudahUlp,
});

import * as v from 'valibot';

import {
  angkaOpsional,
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
import { KONDISI_PEKERJAAN_ROW, STATUS_PADAM_ROW } from './eksekusi';
import { catatan, garisBujur, garisLintang, isian, kondisiPekerjaan, tanggal, teksWajib } from './isian';

export const STATUS_PADAM_EXTR = STATUS_PADAM_ROW;
/** @public The app itself doesn't call it. */
export const KONDISI_PEKERJAAN_EXTR = KONDISI_PEKERJAAN_ROW;

export const penebanganEkstraSchema = rekaman({
  ...identitas,
  status: v.string(),
  statusPadam: teksOpsional,
  tanggal: teksOpsional,
  jenisPohon: teksOpsional,
  /** A class of the master list, not a number. */
  diameter: teksOpsional,
  jumlahPohon: angkaOpsional,
  kondisiPekerjaan: daftarTeks,
  ...unit,
  subUlp: teksOpsional,
  ...kunciUnit,
  subUlpKey: teksOpsional,
  ...jaringan,
  ...posisi,
  fotoBatangUrls: daftarTeks,
  fotoSebelumUrls: daftarTeks,
  fotoSesudahUrls: daftarTeks,
  collageUrl: teksOpsional,
  keterangan: teksOpsional,
  ...pembuat,
  ...eksekutor,
  ...waktuCatat,
});
export type PenebanganEkstra = v.InferOutput<typeof penebanganEkstraSchema>;
export const penebanganEkstraListResponseSchema = daftarLaporan(penebanganEkstraSchema);

export const penebanganEkstraCreateSchema = isian({
  tanggal,
  statusPadam: v.picklist(STATUS_PADAM_EXTR),
  up3: teksWajib('UP3 wajib'),
  ulp: teksWajib('ULP wajib'),
  subUlp: v.nullish(v.pipe(v.string(), v.maxLength(120))),
  penyulang: teksWajib('Penyulang wajib'),
  zona: teksWajib('Zona wajib'),
  segmen: teksWajib('Segmen wajib'),
  jenisPohon: v.pipe(teksWajib('Jenis pohon wajib'), v.maxLength(120)),
  diameter: v.pipe(teksWajib('Diameter wajib'), v.maxLength(60)),
  jumlahPohon: v.pipe(v.number(), v.minValue(0.1, 'Jumlah minimal 0.1'), v.maxValue(9999)),
  kondisiPekerjaan,
  latitude: garisLintang,
  longitude: garisBujur,
  keterangan: catatan,
});

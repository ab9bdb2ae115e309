import * as v from 'valibot';

import { amplop, kunciUnit, rekaman, teksOpsional, unit } from './dasar';

const total = v.number();
const aktif = v.nullish(v.boolean());

export const masterPenyulangSchema = rekaman({
  id: v.string(),
  ...unit,
  ...kunciUnit,
  penyulang: teksOpsional,
  penyulangKey: teksOpsional,
  zona: teksOpsional,
  segmen: teksOpsional,
  status: teksOpsional,
});
export const masterPenyulangListResponseSchema = amplop({ total, penyulang: v.array(masterPenyulangSchema) });

export const masterJenisPohonSchema = amplop({ id: v.string(), nama: v.string(), aktif });
export const masterJenisPohonListResponseSchema = amplop({ total, jenisPohon: v.array(masterJenisPohonSchema) });

export const masterUnitSchema = rekaman({
  id: v.string(),
  kodeUnit: teksOpsional,
  ...unit,
  subUlp: teksOpsional,
  ...kunciUnit,
  kategori: teksOpsional,
  alamat: teksOpsional,
  status: teksOpsional,
});
export const masterUnitListResponseSchema = amplop({ total, unit: v.array(masterUnitSchema) });

const masterPekerjaanSchema = rekaman({
  id: v.string(),
  kategori: teksOpsional,
  jenis: teksOpsional,
  item: teksOpsional,
  satuan: teksOpsional,
  tindakan: teksOpsional,
  aktif,
});
const masterPekerjaanListResponseSchema = amplop({ total, pekerjaan: v.array(masterPekerjaanSchema) });

/** @public The app itself doesn't call it. */
export const masterPekerjaanJtmSchema = masterPekerjaanSchema;
export const masterPekerjaanJtmListResponseSchema = masterPekerjaanListResponseSchema;

/** @public The app itself doesn't call it. */
export const masterPekerjaanGarduSchema = masterPekerjaanSchema;
export const masterPekerjaanGarduListResponseSchema = masterPekerjaanListResponseSchema;

export const masterMaterialSchema = rekaman({
  id: v.string(),
  kategori: teksOpsional,
  item: teksOpsional,
  satuan: teksOpsional,
  aktif,
});
export const masterMaterialListResponseSchema = amplop({ total, material: v.array(masterMaterialSchema) });

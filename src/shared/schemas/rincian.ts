import * as v from 'valibot';

import { angkaOpsional, rekaman, teksOpsional, waktuCatat } from './dasar';

// Lists of reports carry their work and material in short, a single report carries whole rows.
const pekerjaan = {
  kategoriPkr: teksOpsional,
  jenisPkr: teksOpsional,
  item: teksOpsional,
  tindakan: teksOpsional,
  jumlah: angkaOpsional,
  satuan: teksOpsional,
};
const material = { kategori: teksOpsional, item: teksOpsional, jumlah: angkaOpsional, satuan: teksOpsional };

export const barisLaporan = { id: v.string(), laporanId: v.string(), urutan: angkaOpsional };

export const pekerjaanRingkasSchema = rekaman(pekerjaan);
export const pekerjaanSchema = rekaman({ ...barisLaporan, ...pekerjaan, ...waktuCatat });

export const materialRingkasSchema = rekaman(material);
export const materialSchema = rekaman({ ...barisLaporan, ...material, ...waktuCatat });

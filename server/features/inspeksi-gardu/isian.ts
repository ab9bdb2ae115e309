import * as v from 'valibot';

import { hashSchema } from '../foto/alamat';
import { pengukuranSchema } from '../temuan/pengukuran';
import { KOMPONEN } from './inspeksi';

const teks = v.nullable(v.string());
const wajib = v.pipe(v.string(), v.trim(), v.minLength(1));
const saat = v.pipe(v.string(), v.isoTimestamp());
const hari = v.pipe(v.string(), v.isoDate());
const kode = v.picklist(KOMPONEN);

const komponen = v.pipe(
  v.array(
    v.strictObject({
      komponen: kode,
      kondisi: v.picklist(['BAIK', 'TEMUAN', 'TIDAK_ADA']),
      keterangan: v.optional(v.string()),
      pengukuran: v.optional(pengukuranSchema),
    }),
  ),
  v.check((semua) => KOMPONEN.every((satu, ke) => semua[ke]?.komponen === satu) && semua.length === 5, 'lima komponen'),
);
export type KomponenDikirim = v.InferOutput<typeof komponen>[number];

const items = v.array(
  v.strictObject({
    masterTemuanId: teks,
    kategori: wajib,
    jenis: teks,
    prioritas: teks,
    jumlah: v.nullable(v.pipe(v.number(), v.integer())),
    komponen: kode,
  }),
);

const fotoRefs = v.array(
  v.strictObject({
    group: v.picklist(['komponen', 'termal', 'pd']),
    komponen: kode,
    index: v.pipe(v.number(), v.maxValue(4)),
    hash: hashSchema,
  }),
);
export type FotoDikirim = v.InferOutput<typeof fotoRefs>[number];

export const simpanSchema = v.strictObject({
  laporan: v.strictObject({
    id: v.pipe(v.string(), v.uuid()),
    tier: v.picklist([1, 2]),
    tanggalInspeksi: hari,
    asetGarduId: wajib,
    kodeGardu: wajib,
    latitude: v.nullable(v.number()),
    longitude: v.nullable(v.number()),
    diambilAt: v.nullable(saat),
    catatan: teks,
    sumber: v.literal('HP'),
    komponen,
    items,
    up3: v.optional(wajib),
    ulp: v.optional(wajib),
  }),
  fotoRefs,
});

export const koreksiSchema = v.strictObject({
  id: wajib,
  koreksiAt: saat,
  sumber: v.literal('HP'),
  alasan: teks,
  tanggalInspeksi: v.optional(hari),
  asetGarduId: v.optional(wajib),
  catatan: v.optional(teks),
  komponen: v.optional(komponen),
  items: v.optional(items),
  diambilAt: v.optional(saat),
  fotoRefs: v.optional(fotoRefs, []),
});

export const batalSchema = v.strictObject({
  id: wajib,
  alasan: v.pipe(v.string(), v.trim(), v.minLength(3)),
  batalAt: saat,
  batalkanTemuan: v.boolean(),
});

import * as v from 'valibot';

import { hashSchema } from '../foto/alamat';
import { pengukuranSchema } from '../temuan/pengukuran';

const teks = v.nullable(v.string());
const wajib = v.pipe(v.string(), v.trim(), v.minLength(1));
const id = v.pipe(v.string(), v.uuid());
const saat = v.pipe(v.string(), v.isoTimestamp());
const hari = v.pipe(v.string(), v.isoDate());
const alasan = v.optional(v.string());

const tujuan = { penyulangTujuan: teks, zonaTujuan: teks, segmenTujuan: teks };
const titik = { latitude: v.nullable(v.number()), longitude: v.nullable(v.number()) };

const item = v.strictObject({
  masterTemuanId: teks,
  kategori: wajib,
  jenis: teks,
  prioritas: teks,
  jumlah: v.nullable(v.number()),
});
const fotoRefs = v.array(
  v.strictObject({
    group: v.picklist(['foto', 'eviden', 'termal', 'pd']),
    index: v.number(),
    hash: hashSchema,
  }),
);
/** The server's own addresses. A path on the phone says nothing to anybody else. */
const alamat = v.array(v.pipe(v.string(), v.regex(/^(https?:\/\/[^/]+)?\/foto\//, 'harus alamat foto di server')));

const gardu = { objek: v.literal('GARDU'), asetGarduId: wajib };

export const mulaiSchema = v.strictObject({
  inspeksi: v.strictObject({
    id,
    up3: v.string(),
    ulp: wajib,
    tanggalInspeksi: hari,
    mulaiAt: saat,
    ...tujuan,
    sumber: v.picklist(['HP', 'WEB']),
    tier: v.optional(v.literal(2)),
    alat: v.optional(v.pipe(v.array(v.picklist(['THERMOVISION', 'PD'])), v.minLength(1))),
  }),
});

export const hasilSchema = v.strictObject({
  inspeksiId: id,
  alasan,
  hasil: v.strictObject({
    id,
    urutan: v.number(),
    kondisi: v.picklist(['BAIK', 'TEMUAN']),
    penyulang: teks,
    zona: teks,
    segmen: wajib,
    tiangId: teks,
    kodeTiang: teks,
    ...titik,
    catatan: teks,
    diambilAt: v.optional(saat),
    items: v.array(item),
    sumber: v.optional(v.literal('WEB')),
    ...v.partial(v.object(gardu)).entries,
    pengukuran: v.optional(pengukuranSchema),
  }),
  fotoRefs: v.optional(fotoRefs),
});

export const koreksiSchema = v.strictObject({
  hasilId: id,
  segmen: v.strictObject({ penyulang: v.string(), zona: teks, segmen: wajib }),
  catatan: teks,
  alasan: teks,
  koreksiAt: saat,
  lokasiTetap: v.optional(v.literal(true)),
  tiangId: v.optional(teks),
  kodeTiang: v.optional(teks),
  kondisi: v.optional(v.picklist(['BAIK', 'TEMUAN'])),
  items: v.optional(v.array(item)),
  latitude: v.optional(v.number()),
  longitude: v.optional(v.number()),
  diambilAt: v.optional(saat),
  fotoRefs: v.optional(fotoRefs),
  evidenUrls: v.optional(alamat),
  objek: v.optional(v.picklist(['JARINGAN', 'GARDU'])),
  asetGarduId: v.optional(teks),
  pengukuran: v.optional(v.nullable(pengukuranSchema)),
  fotoUkurUrls: v.optional(v.strictObject({ THERMOVISION: v.optional(alamat), PD: v.optional(alamat) })),
});
export type Koreksi = v.InferOutput<typeof koreksiSchema>;

export const hasilHapusSchema = v.strictObject({ hasilId: id });

export const selesaiSchema = v.strictObject({ inspeksiId: id, selesaiAt: saat, catatan: v.optional(teks), alasan });
export const lanjutSchema = v.strictObject({ inspeksiId: id, lanjutAt: saat, alasan });
export const batalSchema = v.strictObject({
  inspeksiId: id,
  alasan: v.pipe(v.string(), v.trim(), v.minLength(3)),
  batalAt: saat,
  batalkanTemuan: v.optional(v.literal(true)),
});
export const hapusSchema = v.strictObject({ inspeksiId: id });
export const pulihkanSchema = v.strictObject({ inspeksiId: id, alasan });
export const ubahSchema = v.strictObject({
  inspeksiId: id,
  ...v.partial(v.object(tujuan)).entries,
  catatan: v.optional(teks),
  alasan,
});

import * as v from 'valibot';

import { ISO_DATE_PATTERN } from '@/shared/util/wita';

import { garisBujur, garisLintang, isian, teksWajib } from './isian';
import { KATEGORI_TEMUAN, STATUS_TEMUAN } from './status';

const teksSampai = (panjang: number) => v.nullish(v.pipe(v.string(), v.maxLength(panjang)));

export const temuanItemSchema = isian({
  masterTemuanId: teksSampai(120),
  kategori: teksSampai(120),
  jenis: teksSampai(120),
  prioritas: teksSampai(60),
  jumlah: v.nullish(v.pipe(v.number(), v.integer(), v.minValue(0), v.maxValue(100_000))),
});
export type TemuanItem = v.InferOutput<typeof temuanItemSchema>;

const tanggalTemuan = v.nullish(v.pipe(v.string(), v.regex(ISO_DATE_PATTERN, 'format tanggal harus YYYY-MM-DD')));
const jaringan = { penyulang: teksSampai(120), zona: teksSampai(120), segmen: teksSampai(120) };
const items = v.optional(v.pipe(v.array(temuanItemSchema), v.maxLength(50)));
const klasifikasi = v.optional(v.picklist(KATEGORI_TEMUAN));
const fotoUrls = v.array(v.pipe(v.string(), v.url()));

/** @public The app itself doesn't call it. */
export const temuanCreateSchema = v.pipe(
  isian({
    deskripsi: teksSampai(2000),
    klasifikasi,
    items,
    tanggalTemuan,
    up3: teksWajib('UP3 wajib'),
    ulp: teksWajib('ULP wajib'),
    ...jaringan,
    latitude: v.optional(garisLintang),
    longitude: v.optional(garisBujur),
    fotoUrls: v.optional(fotoUrls, []),
  }),
  v.partialCheck(
    [['items'], ['klasifikasi']],
    ({ items: isi = [], klasifikasi: jenis }) => isi.length > 0 || jenis !== undefined,
    'wajib kirim items[] atau klasifikasi',
  ),
);

export const temuanPatchSchema = isian({
  status: v.optional(v.picklist(STATUS_TEMUAN)),
  delegatedToRole: v.nullish(v.string()),
  deskripsi: v.optional(v.pipe(v.string(), v.minLength(3), v.maxLength(2000))),
  tanggalTemuan,
  ...jaringan,
  latitude: v.nullish(garisLintang),
  longitude: v.nullish(garisBujur),
  fotoUrls: v.optional(fotoUrls),
  items,
  klasifikasi,
});

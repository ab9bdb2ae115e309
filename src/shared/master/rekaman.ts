/*
 * Turns raw replica rows of the master tables into objects with camelCase fields and settled
 * types. The mappers pass their columns through a few small converters, which decide what a null,
 * a missing column or a value of another type becomes. The `Master…` types are inferred from what
 * the mappers return, so a field added to a mapper appears in its type as well. Nothing is
 * filtered here: inactive rows come through with their flag set to false.
 */
import type { SqlValue } from '@/platform/database/types';
import type { AppSchema } from '@/shared/replica/skema-replika';
import { parseJson } from '@/shared/util/json';

type Tabel = typeof AppSchema;
type Nilai = SqlValue | boolean | undefined;

/** A row as the replica gives it: the sync service doesn't keep to the columns' types. */
export type Baris<Nama extends keyof Tabel> = {
  /**
   * Every column is optional and may hold any of the value types, so a mapper has to convert what
   * it reads, while a column name that the schema lacks fails to compile.
   */
  readonly [kolom in 'id' | keyof Tabel[Nama]['columns']]?: Nilai;
};

/**
 * Only null and a missing column become null. An empty text stays empty, and the number 0 becomes
 * "0".
 */
const kolomTeks = (nilai: Nilai) => (nilai === null || nilai === undefined ? null : String(nilai));
/**
 * The fallback stands in for null or a missing column, not for an empty text, which is kept as it
 * is.
 */
const teks = (nilai: Nilai, bilaKosong = '') => kolomTeks(nilai) ?? bilaKosong;
/**
 * Numeric text is converted, so "70" gives 70. An empty text gives 0 and other text NaN; neither
 * becomes null.
 */
const kolomAngka = (nilai: Nilai) => (nilai === null || nilai === undefined ? null : Number(nilai));
/**
 * Strict on purpose of type: the number 1 and true count, while the text "1", other numbers, null
 * and a missing column give false.
 */
const ya = (nilai: Nilai) => nilai === 1 || nilai === true;
/**
 * Null or a missing column counts as true here. A stored 0 or false isn't replaced by `??`, so it
 * still gives false.
 */
const yaAtauKosong = (nilai: Nilai) => ya(nilai ?? true);

/** One segment of a feeder. */
export type MasterPenyulang = ReturnType<typeof masterPenyulang>;
export const masterPenyulang = (baris: Baris<'master_penyulang'>) => ({
  id: teks(baris.id),
  up3: kolomTeks(baris.up3),
  ulp: kolomTeks(baris.ulp),
  up3Key: kolomTeks(baris.up3_key),
  ulpKey: kolomTeks(baris.ulp_key),
  penyulang: kolomTeks(baris.penyulang),
  zona: kolomTeks(baris.zona),
  segmen: kolomTeks(baris.segmen),
});

export type MasterUnit = ReturnType<typeof masterUnit>;
export const masterUnit = (baris: Baris<'master_unit'>) => ({
  id: teks(baris.id),
  up3: kolomTeks(baris.up3),
  ulp: kolomTeks(baris.ulp),
  subUlp: kolomTeks(baris.sub_ulp),
});

export type MasterJenisPohon = ReturnType<typeof masterJenisPohon>;
export const masterJenisPohon = (baris: Baris<'master_jenis_pohon'>) => ({
  id: teks(baris.id),
  nama: teks(baris.nama),
  aktif: ya(baris.aktif),
});

/** One action on one work item. */
export type MasterPekerjaan = ReturnType<typeof masterPekerjaan>;
/**
 * Serves both work tables, so only columns that the two have in common can be read here.
 */
export const masterPekerjaan = (baris: Baris<'master_pekerjaan_jtm' | 'master_pekerjaan_gardu'>) => ({
  id: teks(baris.id),
  kategori: kolomTeks(baris.kategori),
  jenis: kolomTeks(baris.jenis),
  item: kolomTeks(baris.item),
  satuan: kolomTeks(baris.satuan),
  tindakan: kolomTeks(baris.tindakan),
  aktif: ya(baris.aktif),
});

export type MasterMaterial = ReturnType<typeof masterMaterial>;
export const masterMaterial = (baris: Baris<'master_material'>) => ({
  id: teks(baris.id),
  kategori: kolomTeks(baris.kategori),
  item: kolomTeks(baris.item),
  satuan: kolomTeks(baris.satuan),
  aktif: ya(baris.aktif),
});

export type MasterTemuan = ReturnType<typeof masterTemuan>;
/**
 * `data` may arrive as JSON text or as a value that needs no parsing; null becomes an empty
 * object. A finding without an `aktif` value counts as active, unlike a work item or a material.
 */
export const masterTemuan = (baris: Baris<'master_temuan'>) => ({
  id: teks(baris.id),
  legacyId: kolomTeks(baris.legacy_id),
  klasifikasi: kolomTeks(baris.klasifikasi),
  objek: kolomTeks(baris.objek),
  komponen: kolomTeks(baris.komponen),
  kategori: kolomTeks(baris.kategori),
  jenis: kolomTeks(baris.jenis),
  prioritas: kolomTeks(baris.prioritas),
  aktif: yaAtauKosong(baris.aktif),
  data: (typeof baris.data === 'string' ? parseJson(baris.data) : baris.data) ?? {},
});

/** How a measured value of a substation is computed, and from where on it is yellow or red. */
export type MasterFormulaGardu = ReturnType<typeof masterFormulaGardu>;
/**
 * A missing threshold stays null, so it can be told from a threshold of 0, whereas a missing
 * `urutan` becomes 0.
 */
export const masterFormulaGardu = (baris: Baris<'master_formula_gardu'>) => ({
  id: teks(baris.id),
  kode: teks(baris.kode),
  nama: teks(baris.nama),
  deskripsi: kolomTeks(baris.deskripsi),
  kategori: teks(baris.kategori, 'PENGUKURAN'),
  fasa: teks(baris.fasa, 'all'),
  formula: teks(baris.formula),
  unit: kolomTeks(baris.unit),
  thresholdGreen: kolomAngka(baris.threshold_green),
  thresholdYellow: kolomAngka(baris.threshold_yellow),
  thresholdDirection: kolomTeks(baris.threshold_direction),
  recommendationYellow: kolomTeks(baris.recommendation_yellow),
  recommendationRed: kolomTeks(baris.recommendation_red),
  standardRef: kolomTeks(baris.standard_ref),
  urutan: kolomAngka(baris.urutan) ?? 0,
  active: yaAtauKosong(baris.active),
});

/** A kind of extra photo of a substation. */
export type MasterEvidenGardu = ReturnType<typeof masterEvidenGardu>;
/**
 * `urutan` counts only when it is already a number: the text "3" gives 0 here, but 3 in
 * `masterFormulaGardu`.
 */
export const masterEvidenGardu = (baris: Baris<'master_eviden_gardu'>) => ({
  id: teks(baris.id),
  nama: teks(baris.nama),
  urutan: typeof baris.urutan === 'number' ? baris.urutan : 0,
  isActive: ya(baris.is_active),
});

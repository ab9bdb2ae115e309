import type { SqlValue } from '@/platform/database/types';
import type { AppSchema } from '@/shared/replica/skema-replika';
import { parseJson } from '@/shared/util/json';

type Tabel = typeof AppSchema;
type Nilai = SqlValue | boolean | undefined;

/** A row as the replica gives it: the sync service doesn't keep to the columns' types. */
export type Baris<Nama extends keyof Tabel> = {
  readonly [kolom in 'id' | keyof Tabel[Nama]['columns']]?: Nilai;
};

const teksAtauNull = (nilai: Nilai) => (nilai === null || nilai === undefined ? null : String(nilai));
const teks = (nilai: Nilai, bilaKosong = '') => teksAtauNull(nilai) ?? bilaKosong;
const angkaAtauNull = (nilai: Nilai) => (nilai === null || nilai === undefined ? null : Number(nilai));
const ya = (nilai: Nilai) => nilai === 1 || nilai === true;
const yaAtauKosong = (nilai: Nilai) => ya(nilai ?? true);

/** One segment of a feeder. */
export type MasterPenyulang = ReturnType<typeof masterPenyulang>;
export const masterPenyulang = (baris: Baris<'master_penyulang'>) => ({
  id: teks(baris.id),
  up3: teksAtauNull(baris.up3),
  ulp: teksAtauNull(baris.ulp),
  up3Key: teksAtauNull(baris.up3_key),
  ulpKey: teksAtauNull(baris.ulp_key),
  penyulang: teksAtauNull(baris.penyulang),
  zona: teksAtauNull(baris.zona),
  segmen: teksAtauNull(baris.segmen),
});

export type MasterUnit = ReturnType<typeof masterUnit>;
export const masterUnit = (baris: Baris<'master_unit'>) => ({
  id: teks(baris.id),
  up3: teksAtauNull(baris.up3),
  ulp: teksAtauNull(baris.ulp),
  subUlp: teksAtauNull(baris.sub_ulp),
});

export type MasterJenisPohon = ReturnType<typeof masterJenisPohon>;
export const masterJenisPohon = (baris: Baris<'master_jenis_pohon'>) => ({
  id: teks(baris.id),
  nama: teks(baris.nama),
  aktif: ya(baris.aktif),
});

/** One action on one work item. */
export type MasterPekerjaan = ReturnType<typeof masterPekerjaan>;
export const masterPekerjaan = (baris: Baris<'master_pekerjaan_jtm' | 'master_pekerjaan_gardu'>) => ({
  id: teks(baris.id),
  kategori: teksAtauNull(baris.kategori),
  jenis: teksAtauNull(baris.jenis),
  item: teksAtauNull(baris.item),
  satuan: teksAtauNull(baris.satuan),
  tindakan: teksAtauNull(baris.tindakan),
  aktif: ya(baris.aktif),
});

export type MasterMaterial = ReturnType<typeof masterMaterial>;
export const masterMaterial = (baris: Baris<'master_material'>) => ({
  id: teks(baris.id),
  kategori: teksAtauNull(baris.kategori),
  item: teksAtauNull(baris.item),
  satuan: teksAtauNull(baris.satuan),
  aktif: ya(baris.aktif),
});

export type MasterTemuan = ReturnType<typeof masterTemuan>;
export const masterTemuan = (baris: Baris<'master_temuan'>) => ({
  id: teks(baris.id),
  legacyId: teksAtauNull(baris.legacy_id),
  klasifikasi: teksAtauNull(baris.klasifikasi),
  objek: teksAtauNull(baris.objek),
  komponen: teksAtauNull(baris.komponen),
  kategori: teksAtauNull(baris.kategori),
  jenis: teksAtauNull(baris.jenis),
  prioritas: teksAtauNull(baris.prioritas),
  aktif: yaAtauKosong(baris.aktif),
  data: (typeof baris.data === 'string' ? parseJson(baris.data) : baris.data) ?? {},
});

/** How a measured value of a substation is computed, and from where on it is yellow or red. */
export type MasterFormulaGardu = ReturnType<typeof masterFormulaGardu>;
export const masterFormulaGardu = (baris: Baris<'master_formula_gardu'>) => ({
  id: teks(baris.id),
  kode: teks(baris.kode),
  nama: teks(baris.nama),
  deskripsi: teksAtauNull(baris.deskripsi),
  kategori: teks(baris.kategori, 'PENGUKURAN'),
  fasa: teks(baris.fasa, 'all'),
  formula: teks(baris.formula),
  unit: teksAtauNull(baris.unit),
  thresholdGreen: angkaAtauNull(baris.threshold_green),
  thresholdYellow: angkaAtauNull(baris.threshold_yellow),
  thresholdDirection: teksAtauNull(baris.threshold_direction),
  recommendationYellow: teksAtauNull(baris.recommendation_yellow),
  recommendationRed: teksAtauNull(baris.recommendation_red),
  standardRef: teksAtauNull(baris.standard_ref),
  urutan: angkaAtauNull(baris.urutan) ?? 0,
  active: yaAtauKosong(baris.active),
});

/** A kind of extra photo of a substation. */
export type MasterEvidenGardu = ReturnType<typeof masterEvidenGardu>;
export const masterEvidenGardu = (baris: Baris<'master_eviden_gardu'>) => ({
  id: teks(baris.id),
  nama: teks(baris.nama),
  urutan: typeof baris.urutan === 'number' ? baris.urutan : 0,
  isActive: ya(baris.is_active),
});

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

export const masterUnit = (baris: Baris<'master_unit'>) => ({
  id: teks(baris.id),
  up3: teksAtauNull(baris.up3),
  ulp: teksAtauNull(baris.ulp),
  subUlp: teksAtauNull(baris.sub_ulp),
});

export const masterJenisPohon = (baris: Baris<'master_jenis_pohon'>) => ({
  id: teks(baris.id),
  nama: teks(baris.nama),
  aktif: ya(baris.aktif),
});

export const masterPekerjaan = (baris: Baris<'master_pekerjaan_jtm' | 'master_pekerjaan_gardu'>) => ({
  id: teks(baris.id),
  kategori: teksAtauNull(baris.kategori),
  jenis: teksAtauNull(baris.jenis),
  item: teksAtauNull(baris.item),
  satuan: teksAtauNull(baris.satuan),
  tindakan: teksAtauNull(baris.tindakan),
  aktif: ya(baris.aktif),
});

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

export const masterEvidenGardu = (baris: Baris<'master_eviden_gardu'>) => ({
  id: teks(baris.id),
  nama: teks(baris.nama),
  urutan: typeof baris.urutan === 'number' ? baris.urutan : 0,
  isActive: ya(baris.is_active),
});

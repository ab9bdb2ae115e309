import { gabungTeks, teksTerisi } from '@/shared/util/teks';

import type { HasilInspeksi, ItemHasil, KondisiHasil } from '../rekaman';
import { angkaUkur, LABEL_ALAT } from './ukur';

export const PESAN_HASIL_TEMUAN = 'Hasil dengan temuan tidak bisa dihapus dari sesi. Koreksinya lewat halaman Temuan.';

/** Whether a result must stay in its session once the server has it: it has become a finding there. */
export function hasilTerkunciHapus({
  kondisi,
  temuan,
  pengukuran,
}: Pick<HasilInspeksi, 'kondisi' | 'temuan' | 'pengukuran'>): boolean {
  return kondisi !== 'BAIK' || temuan.length > 0 || !!pengukuran?.some(({ tingkat }) => tingkat !== 'NORMAL');
}

/** The items that count: only those of a finding, and only with a category. */
export const itemTerpakai = <Item extends { kategori?: string | null }>(
  kondisi: KondisiHasil,
  items: readonly Item[],
): Item[] => (kondisi === 'TEMUAN' ? items.filter(({ kategori }) => teksTerisi(kategori)) : []);

/**
 * What was found at a point: the chosen items, and one for each measurement above "Normal". The server may have added its own
 * items for these already.
 */
export function itemTemuan({
  kondisi,
  items,
  pengukuran,
}: Pick<HasilInspeksi, 'kondisi' | 'items' | 'pengukuran'>): ItemHasil[] {
  if (kondisi !== 'TEMUAN') return [];
  const terukur = (pengukuran ?? []).filter(
    ({ alat, tingkat }) => tingkat !== 'NORMAL' && !items.some(({ kategori }) => kategori === LABEL_ALAT[alat]),
  );
  const dariUkur = terukur.map((entri) => ({
    masterTemuanId: null,
    kategori: LABEL_ALAT[entri.alat],
    jenis: gabungTeks(' ', [entri.titikUkur, angkaUkur(entri)]),
    prioritas: null,
    jumlah: 1,
  }));
  return [...items, ...dariUkur];
}

interface HasilDiisi {
  adaFoto: boolean;
  latitude: number | null | undefined;
  longitude: number | null | undefined;
  segmen: string | null | undefined;
  kondisi: KondisiHasil | null | undefined;
  items: readonly { kategori?: string | null }[];
  /** A measurement gives the condition, so no item needs to be chosen. */
  itemOpsional?: boolean;
}

/** What is still missing before a result can be saved. */
export function periksaHasil(isi: HasilDiisi): string | null {
  if (!isi.adaFoto) return 'Ambil foto hasil inspeksi dulu.';
  if (typeof isi.latitude !== 'number' || typeof isi.longitude !== 'number') return 'Lokasi GPS belum didapat.';
  if (!teksTerisi(isi.segmen)) return 'Pilih segmen, atau isi segmen yang belum terdaftar.';
  if (!isi.kondisi) {
    return isi.itemOpsional ? 'Isi angka ukur dulu.' : 'Pilih kondisi: Baik atau Terdapat temuan.';
  }
  const tanpaItem = isi.kondisi === 'TEMUAN' && itemTerpakai(isi.kondisi, isi.items).length === 0;
  return tanpaItem && !isi.itemOpsional ? 'Tambah minimal satu item temuan.' : null;
}

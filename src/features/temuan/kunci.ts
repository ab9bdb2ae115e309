import { QK_INSPEKSI } from '@/features/inspeksi-rutin/data/kunci';
import type { ParamsDaftar } from '@/shared/laporan/bacaan';

/** Every query about findings begins with `semua`. */
export const QK_TEMUAN = {
  semua: ['temuan'],
  daftar: (params: ParamsDaftar) => ['temuan', 'list', params],
  detail: (id: string) => ['temuan', 'detail', id],
  diAntrean: (id: string) => ['temuan', 'antrean', id],
  rantai: (id: string) => ['temuan', 'laporan-chain', id],
};

/** The queries that tell how far findings are. Patrols and feeders show that of their own ones. */
export const MENAMPILKAN_TEMUAN = [QK_TEMUAN.semua, QK_INSPEKSI.semuaDetail, QK_INSPEKSI.semuaPenyulang];

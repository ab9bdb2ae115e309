import type { ParamsDaftar } from '@/shared/laporan/bacaan';

/** Every query about findings begins with `semua`. */
export const QK_TEMUAN = {
  semua: ['temuan'],
  daftar: (params: ParamsDaftar) => ['temuan', 'list', params],
  detail: (id: string) => ['temuan', 'detail', id],
  rantai: (id: string) => ['temuan', 'laporan-chain', id],
};

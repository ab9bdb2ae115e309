import type { Tier } from '../rekaman';

/** The query keys of patrols. Whatever begins with a key is outdated together with it. */
export const QK_INSPEKSI = {
  aktifServer: ['inspeksi-rutin', 'aktif-server'],
  daftar: ['inspeksi-rutin', 'saya'],
  antrean: ['inspeksi-rutin', 'antrean'],
  semuaDetail: ['inspeksi-rutin', 'detail'],
  detail: (id: string) => ['inspeksi-rutin', 'detail', id],
  salinan: (id: string) => ['inspeksi-rutin', 'detail', id, 'salinan'],
  semuaCakupan: ['inspeksi-rutin', 'cakupan'],
  cakupan: (userId: string, tier: Tier) => ['inspeksi-rutin', 'cakupan', userId, `tier${tier}`],
  semuaPenyulang: ['inspeksi-rutin', 'penyulang'],
  rincian: (penyulang: string, dari?: string, sampai?: string) => [
    'inspeksi-rutin',
    'penyulang',
    penyulang,
    dari,
    sampai,
  ],
  riwayatPenyulang: (penyulang: string, dari?: string, sampai?: string) => [
    ...['inspeksi-rutin', 'penyulang', 'riwayat'],
    ...[penyulang, dari, sampai],
  ],
  semuaTiang: ['inspeksi-rutin', 'tiang-cache'],
  tiang: (userId: string, lineId: string) => ['inspeksi-rutin', 'tiang-cache', userId, lineId],
  unduhan: ['inspeksi-rutin', 'tiang-unduhan'],
};

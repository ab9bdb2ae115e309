import { KOMPONEN_GARDU } from '@/shared/master/komponen';

/** The reports that photos belong to, as the photo queue and the photo server name them. */
export const LAPORAN_TYPES = [
  'laporan_eksekusi_row',
  'laporan_eksekusi_p0',
  'laporan_kms_row',
  'laporan_penebangan_ekstra',
  'laporan_pemeliharaan_jtmr',
  'laporan_pemeliharaan_gardu',
  'laporan_pengukuran_gardu',
  'laporan_penyeimbangan_gardu',
  'temuan',
  'inspeksi_rutin_hasil',
  'gangguan_penyulang',
  'inspeksi_gardu',
] as const;
export type LaporanType = (typeof LAPORAN_TYPES)[number];

/** The phases, neutral, phase to phase, phase to neutral. */
const TITIK_UKUR = ['r', 's', 't', 'n', 'ff', 'fn'] as const;
const TITIK_PER_WAKTU = TITIK_UKUR.flatMap((titik) => [`${titik}_sebelum`, `${titik}_sesudah`] as const);

/** Photos of a measurement. With "phasa", the point stands in a field of its own. */
export const GRUP_UKUR = ['phasa', ...TITIK_UKUR, ...TITIK_PER_WAKTU] as const;

const GRUP_KOMPONEN = (['komponen', 'termal', 'pd'] as const).flatMap((jenis) =>
  KOMPONEN_GARDU.map((komponen) => `${jenis}:${komponen}` as const),
);

/** The place of a photo in its report. */
export const FOTO_GROUPS = [
  'sebelum',
  'sesudah',
  'collage',
  'batang',
  'sementara',
  'tambahan',
  ...TITIK_UKUR,
  ...TITIK_PER_WAKTU,
  'eviden_gardu',
  'eviden_pekerjaan',
  'kondisi',
  'eviden',
  'phasa',
  'foto',
  'termal',
  'pd',
  'tindak_lanjut',
  ...GRUP_KOMPONEN,
] as const;
export type FotoGroup = (typeof FOTO_GROUPS)[number];

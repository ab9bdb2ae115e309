import { KOMPONEN_GARDU } from '@/shared/master/komponen';
import { MODUL_KERJA } from '@/shared/schemas/modul';

/** The reports that photos belong to, as the photo queue and the photo server name them. */
export const LAPORAN_TYPES = [
  ...MODUL_KERJA.map((modul) => `laporan_${modul}` as const),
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

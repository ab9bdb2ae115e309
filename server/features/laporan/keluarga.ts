import { PENGAWAS, type Role } from '../../accounts/roles';
import { lengkapiPengukuran, lengkapiPenyeimbangan } from './beban';
import {
  type Isian,
  ISIAN_JTMR,
  ISIAN_KMS,
  ISIAN_P0,
  ISIAN_PEMELIHARAAN_GARDU,
  ISIAN_PENEBANGAN,
  ISIAN_PENGUKURAN,
  ISIAN_PENYEIMBANGAN,
  ISIAN_ROW,
  TITIK_UKUR,
} from './isian';
import { type Laporan } from './laporan';

/** The last part of a family's path: "eksekusi-row" is /api/laporan-eksekusi-row. */
export const NAMA_KELUARGA = [
  'eksekusi-row',
  'eksekusi-p0',
  'kms-row',
  'penebangan-ekstra',
  'pemeliharaan-jtmr',
  'pemeliharaan-gardu',
  'pengukuran-gardu',
  'penyeimbangan-gardu',
] as const;
export type NamaKeluarga = (typeof NAMA_KELUARGA)[number];

/** All that differs between the eight families of reports. */
export interface KeluargaLaporan {
  label: string;
  /** Begins the numbers of its reports. */
  kode: string;
  pembaca: readonly Role[];
  pembuat: readonly Role[];
  /** Who may change the reports of colleagues in the same unit. */
  pengelola: readonly Role[];
  penyetuju: readonly Role[];
  /** The member of a create's payload that holds the report's own fields. */
  bungkus: 'header' | 'parent' | 'laporan';
  isian: Isian;
  /** The lists of rows that stand beside `laporan` in the answer for one report. Without it the answer is the report. */
  rincian?: readonly ('items' | 'materials' | 'eviden')[];
  /** The groups of photos that the report itself can hold, in the order in which they are shared. */
  grupFoto: readonly string[];
  /** Its reports record whether the company's own crew did the work. */
  eksekutor?: true;
  /** Its reports are about a substation, and carry a copy of that substation's data. */
  gardu?: true;
  /** Computes the fields that follow from others, after each write. */
  lengkapi?: (laporan: Laporan) => void;
}

const INSPEKSI: readonly Role[] = ['INSPEKSI', 'INSPEKTOR'];
const PIMPINAN_ULP: readonly Role[] = ['ADMIN', 'TL_ULP', 'KOORDINATOR'];

const HAK_UMUM = {
  pengelola: [...PIMPINAN_ULP, 'HAR_ROW', 'HAR_KONSTRUKSI'],
  penyetuju: ['ADMIN', 'TL_UP3', 'TL_ULP'],
} as const;

export const KELUARGA_LAPORAN: Record<NamaKeluarga, KeluargaLaporan> = {
  'eksekusi-row': {
    ...HAK_UMUM,
    label: 'Eksekusi ROW',
    kode: 'ROW',
    pembaca: [...PENGAWAS, ...INSPEKSI, 'HAR_ROW'],
    pembuat: [...PIMPINAN_ULP, 'HAR_ROW'],
    bungkus: 'header',
    isian: ISIAN_ROW,
    grupFoto: ['sebelum', 'sesudah', 'collage'],
  },
  'eksekusi-p0': {
    ...HAK_UMUM,
    label: 'Eksekusi P0',
    kode: 'P0',
    pembaca: [...PENGAWAS, ...INSPEKSI, 'YANTEK'],
    pembuat: [...PIMPINAN_ULP, 'YANTEK'],
    bungkus: 'header',
    isian: ISIAN_P0,
    grupFoto: ['sebelum', 'sesudah', 'collage'],
  },
  'kms-row': {
    label: 'KMS ROW',
    kode: 'KMS',
    pembaca: [...PENGAWAS, 'HAR_ROW'],
    pembuat: ['ADMIN', 'TL_ULP'],
    pengelola: ['ADMIN'],
    penyetuju: ['ADMIN', 'TL_UP3'],
    bungkus: 'header',
    isian: ISIAN_KMS,
    grupFoto: [],
  },
  'penebangan-ekstra': {
    ...HAK_UMUM,
    label: 'Penebangan Ekstra',
    kode: 'TBG',
    pembaca: [...PENGAWAS, 'YANTEK', 'HAR_ROW'],
    pembuat: [...PIMPINAN_ULP, 'YANTEK', 'HAR_ROW'],
    bungkus: 'header',
    isian: ISIAN_PENEBANGAN,
    grupFoto: ['sebelum', 'sesudah', 'batang', 'collage'],
    eksekutor: true,
  },
  'pemeliharaan-jtmr': {
    ...HAK_UMUM,
    label: 'Pemeliharaan JTMR',
    kode: 'JTM',
    pembaca: [...PENGAWAS, ...INSPEKSI, 'YANTEK', 'HAR_KONSTRUKSI'],
    pembuat: [...PIMPINAN_ULP, 'YANTEK', 'HAR_KONSTRUKSI'],
    bungkus: 'parent',
    isian: ISIAN_JTMR,
    rincian: ['items', 'materials'],
    grupFoto: ['sebelum', 'sementara', 'sesudah', 'tambahan'],
    eksekutor: true,
  },
  'pemeliharaan-gardu': {
    ...HAK_UMUM,
    label: 'Pemeliharaan Gardu',
    kode: 'GRD',
    pembaca: [...PENGAWAS, ...INSPEKSI, 'HAR_KONSTRUKSI'],
    pembuat: [...PIMPINAN_ULP, 'HAR_KONSTRUKSI'],
    bungkus: 'parent',
    isian: ISIAN_PEMELIHARAAN_GARDU,
    rincian: ['items', 'materials', 'eviden'],
    grupFoto: ['sebelum', 'sementara', 'sesudah'],
    eksekutor: true,
    gardu: true,
  },
  'pengukuran-gardu': {
    ...HAK_UMUM,
    label: 'Pengukuran Gardu',
    kode: 'UKR',
    pembaca: [...PENGAWAS, ...INSPEKSI, 'YANTEK', 'HAR_KONSTRUKSI'],
    pembuat: [...PIMPINAN_ULP, 'INSPEKSI', 'YANTEK', 'HAR_KONSTRUKSI'],
    bungkus: 'laporan',
    isian: ISIAN_PENGUKURAN,
    rincian: [],
    grupFoto: TITIK_UKUR,
    gardu: true,
    lengkapi: lengkapiPengukuran,
  },
  'penyeimbangan-gardu': {
    ...HAK_UMUM,
    label: 'Penyeimbangan Gardu',
    kode: 'SMB',
    pembaca: [...PENGAWAS, ...INSPEKSI, 'HAR_KONSTRUKSI'],
    pembuat: [...PIMPINAN_ULP, 'HAR_KONSTRUKSI'],
    bungkus: 'laporan',
    isian: ISIAN_PENYEIMBANGAN,
    rincian: ['materials'],
    grupFoto: [
      'eviden_gardu',
      'eviden_pekerjaan',
      ...TITIK_UKUR.map((fasa) => `${fasa}_sebelum`),
      ...TITIK_UKUR.map((fasa) => `${fasa}_sesudah`),
    ],
    eksekutor: true,
    gardu: true,
    lengkapi: lengkapiPenyeimbangan,
  },
};

/** As the outbox names the family: "eksekusi_row". */
export const modulDari = (nama: NamaKeluarga) => nama.replaceAll('-', '_');

/** The family that a name means, whether it is written with hyphens or with underscores. */
export function cariKeluarga(nama: string): NamaKeluarga | undefined {
  return NAMA_KELUARGA.find((satu) => satu === nama.replaceAll('_', '-'));
}

import { PENGAWAS, type Role } from '../../accounts/roles';
import { isiPengukuran, isiPenyeimbangan } from './demo/beban';
import { isiPemeliharaanGardu, isiPemeliharaanJtmr } from './demo/pemeliharaan';
import { isiEksekusi, isiKms, isiPenebangan } from './demo/vegetasi';
import { type Bahan } from './laporan';

export interface KeluargaLaporan {
  /** Begins the numbers of its reports. */
  kode: string;
  /** Who may read them. */
  pembaca: readonly Role[];
  /**
   * What the answer for one report holds beside the report, and what stands there when it has none. Without this member
   * the answer is the report itself.
   */
  rincian?: Readonly<Record<string, unknown>>;
  /** Whether a report is about a substation, and so carries a copy of its data. */
  gardu?: true;
  /** For demo data: who writes them, and what. */
  pembuat: Role;
  isi: (bahan: Bahan) => Record<string, unknown>;
}

const INSPEKSI: readonly Role[] = ['INSPEKSI', 'INSPEKTOR'];

/** By the last part of their path: "eksekusi-row" is /api/laporan-eksekusi-row. */
export const KELUARGA_LAPORAN = {
  'eksekusi-row': {
    kode: 'ROW',
    pembaca: [...PENGAWAS, ...INSPEKSI, 'HAR_ROW'],
    pembuat: 'HAR_ROW',
    isi: isiEksekusi,
  },
  'eksekusi-p0': {
    kode: 'P0',
    pembaca: [...PENGAWAS, ...INSPEKSI, 'YANTEK'],
    pembuat: 'YANTEK',
    isi: isiEksekusi,
  },
  'kms-row': {
    kode: 'KMS',
    pembaca: [...PENGAWAS, 'HAR_ROW'],
    pembuat: 'TL_ULP',
    isi: isiKms,
  },
  'penebangan-ekstra': {
    kode: 'TBG',
    pembaca: [...PENGAWAS, 'YANTEK', 'HAR_ROW'],
    pembuat: 'HAR_ROW',
    isi: isiPenebangan,
  },
  'pemeliharaan-jtmr': {
    kode: 'JTM',
    pembaca: [...PENGAWAS, ...INSPEKSI, 'YANTEK', 'HAR_KONSTRUKSI'],
    rincian: { items: [], materials: [] },
    pembuat: 'HAR_KONSTRUKSI',
    isi: isiPemeliharaanJtmr,
  },
  'pemeliharaan-gardu': {
    kode: 'GRD',
    pembaca: [...PENGAWAS, ...INSPEKSI, 'HAR_KONSTRUKSI'],
    rincian: { items: [], materials: [], eviden: [], wajibEviden: null },
    gardu: true,
    pembuat: 'HAR_KONSTRUKSI',
    isi: isiPemeliharaanGardu,
  },
  'pengukuran-gardu': {
    kode: 'UKR',
    pembaca: [...PENGAWAS, ...INSPEKSI, 'YANTEK', 'HAR_KONSTRUKSI'],
    rincian: {},
    gardu: true,
    pembuat: 'INSPEKSI',
    isi: isiPengukuran,
  },
  'penyeimbangan-gardu': {
    kode: 'SMB',
    pembaca: [...PENGAWAS, ...INSPEKSI, 'HAR_KONSTRUKSI'],
    rincian: { materials: [] },
    gardu: true,
    pembuat: 'HAR_KONSTRUKSI',
    isi: isiPenyeimbangan,
  },
} satisfies Record<string, KeluargaLaporan>;

export type NamaKeluarga = keyof typeof KELUARGA_LAPORAN;
export const NAMA_KELUARGA = Object.keys(KELUARGA_LAPORAN) as NamaKeluarga[];

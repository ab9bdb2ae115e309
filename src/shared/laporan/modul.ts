import { pathSegment } from '@/shared/offline/server-record';

/** The eight reports of field work. They share their form frame, their list and their detail. */
export type ModulKerja =
  | 'eksekusi_row'
  | 'eksekusi_p0'
  | 'penebangan_ekstra'
  | 'kms_row'
  | 'pemeliharaan_jtmr'
  | 'pemeliharaan_gardu'
  | 'pengukuran_gardu'
  | 'penyeimbangan_gardu';

/**
 * The modules whose records go through the status machine. The key is also the record's type in the outbox and the
 * offline copies.
 */
export type LaporanModul = ModulKerja | 'temuan' | 'aset_gardu_create_request' | 'aset_gardu_update_request';

export const isTemuan = (modul: LaporanModul) => modul === 'temuan';

/** What the photo queue calls the records of each module. The server's share texts go by the same names. */
export const FOTO_QUEUE_RESOURCE = {
  temuan: 'temuan',
  eksekusi_row: 'laporan_eksekusi_row',
  eksekusi_p0: 'laporan_eksekusi_p0',
  penebangan_ekstra: 'laporan_penebangan_ekstra',
  kms_row: 'laporan_kms_row',
  pemeliharaan_jtmr: 'laporan_pemeliharaan_jtmr',
  pemeliharaan_gardu: 'laporan_pemeliharaan_gardu',
  pengukuran_gardu: 'laporan_pengukuran_gardu',
  penyeimbangan_gardu: 'laporan_penyeimbangan_gardu',
  aset_gardu_create_request: 'aset_gardu_create_request',
  aset_gardu_update_request: 'aset_gardu_update_request',
} as const satisfies Record<LaporanModul, string>;

export const REST_BASE: Readonly<Record<LaporanModul, string>> = {
  temuan: '/api/temuan',
  eksekusi_row: '/api/laporan-eksekusi-row',
  eksekusi_p0: '/api/laporan-eksekusi-p0',
  penebangan_ekstra: '/api/laporan-penebangan-ekstra',
  kms_row: '/api/laporan-kms-row',
  pemeliharaan_jtmr: '/api/laporan-pemeliharaan-jtmr',
  pemeliharaan_gardu: '/api/laporan-pemeliharaan-gardu',
  pengukuran_gardu: '/api/laporan-pengukuran-gardu',
  penyeimbangan_gardu: '/api/laporan-penyeimbangan-gardu',
  aset_gardu_create_request: '/api/aset-gardu-create-request',
  aset_gardu_update_request: '/api/aset-gardu-update-request',
};

/** The server's path of one record. The id is encoded, because one from a link could lead to another path. */
export const pathLaporan = (modul: LaporanModul, id: string) => `${REST_BASE[modul]}/${pathSegment(id)}`;

type DenganStrip<Teks extends string> = Teks extends `${infer Awal}_${infer Sisa}`
  ? `${Awal}-${DenganStrip<Sisa>}`
  : Teks;

/** The module's route folder, such as "eksekusi-row". Its drafts, its rights and its queries have the same key. */
export function ruteModul<Modul extends LaporanModul>(modul: Modul): DenganStrip<Modul> {
  return modul.replaceAll('_', '-') as DenganStrip<Modul>;
}

/** The route folders of the field work's reports. Each has a list, a form and a detail. */
export type RuteKerja = DenganStrip<ModulKerja>;

/** The record that an action is about. */
export interface Sasaran {
  modul: LaporanModul;
  laporanId: string;
}

export const LABEL_STATUS_WO = {
  DELEGASI: 'Delegasi',
  ON_PROGRESS: 'Delegasi',
  PENDING: 'Pending',
  REJECT: 'Ditolak',
  REVISION: 'Revisi',
  CLOSED: 'Selesai',
  DITOLAK: 'Ditolak petugas',
  CANCELLED: 'Dibatalkan',
} as const;

/**
 * REJECT means that the team lead sent the report back, DITOLAK that the officer refused the work order. A newer server
 * may send other statuses.
 */
export type StatusWo = keyof typeof LABEL_STATUS_WO | (string & {});

/** A status that isn't known is shown as it came. */
export const labelStatusWo = (status: string): string =>
  Object.hasOwn(LABEL_STATUS_WO, status) ? LABEL_STATUS_WO[status as keyof typeof LABEL_STATUS_WO] : status;

const ALIAS = new Map([
  ['', 'DELEGASI'],
  ['DITUGASKAN', 'DELEGASI'],
  ['ON_PROGRESS', 'DELEGASI'],
  ['DIKERJAKAN', 'DELEGASI'],
  ['SELESAI', 'CLOSED'],
  ['BATAL', 'CANCELLED'],
]);

export function normalisasiStatusWo(nilai: unknown): StatusWo {
  const status = typeof nilai === 'string' ? nilai.trim().toUpperCase() : '';
  return ALIAS.get(status) ?? status;
}

/** The statuses of a work order whose report is submitted but not approved. */
export const STATUS_WO_DIKERJAKAN: readonly StatusWo[] = ['PENDING', 'REJECT', 'REVISION'];

/** Whether somebody has submitted a report of the work. */
export const sudahDilaporkan = (status: StatusWo): boolean =>
  status === 'CLOSED' || STATUS_WO_DIKERJAKAN.includes(status);

/** The statuses in which the work is still open, and so can be late. */
export const STATUS_BISA_DIKERJAKAN: readonly StatusWo[] = ['DELEGASI', ...STATUS_WO_DIKERJAKAN];
export const STATUS_DITUGASKAN_KE_SAYA = STATUS_BISA_DIKERJAKAN;

export const LABEL_PRIORITAS_WO = { NORMAL: 'Normal', TINGGI: 'Tinggi', DARURAT: 'Darurat' } as const;
export type PrioritasWo = keyof typeof LABEL_PRIORITAS_WO;

export const TAHAP_WO = ['DELEGASI', 'PENDING', 'CLOSED'] as const;
export const LABEL_TAHAP_WO = { DELEGASI: 'Delegasi', PENDING: 'Pending', CLOSED: 'Selesai' } as const;

export interface PosisiTahapWo {
  /** The position in `TAHAP_WO`. */
  aktif: 0 | 1 | 2;
  keadaan: 'normal' | 'kembali' | 'berhenti';
  catatan: string | null;
}

const POSISI = new Map<StatusWo, PosisiTahapWo>([
  ['DELEGASI', { aktif: 0, keadaan: 'normal', catatan: null }],
  ['ON_PROGRESS', { aktif: 0, keadaan: 'normal', catatan: null }],
  ['PENDING', { aktif: 1, keadaan: 'normal', catatan: null }],
  ['REJECT', { aktif: 1, keadaan: 'kembali', catatan: 'Laporan dikembalikan — perlu diperbaiki' }],
  ['REVISION', { aktif: 1, keadaan: 'normal', catatan: 'Diajukan ulang — menunggu TL' }],
  ['CLOSED', { aktif: 2, keadaan: 'normal', catatan: null }],
  ['DITOLAK', { aktif: 0, keadaan: 'berhenti', catatan: 'Ditolak petugas' }],
  ['CANCELLED', { aktif: 0, keadaan: 'berhenti', catatan: 'Dibatalkan' }],
]);

export const tahapanStatusWo = (status: StatusWo): PosisiTahapWo | undefined => POSISI.get(status);

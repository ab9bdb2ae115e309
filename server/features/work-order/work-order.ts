import { type Langkah, type StatusLaporan } from '../laporan/laporan';

export type StatusWorkOrder = 'DELEGASI' | 'DITOLAK' | 'CANCELLED' | Exclude<StatusLaporan, 'DRAFT'>;

/** A team lead's order to one role: make this report on this substation. */
export interface WorkOrder {
  id: string;
  kode: string;
  /** The family of the report, as the outbox names it. */
  modul: 'pemeliharaan_gardu' | 'pengukuran_gardu' | 'penyeimbangan_gardu';
  status: StatusWorkOrder;
  asetGarduId: string;
  kodeGardu: string;
  up3: string | null;
  ulp: string | null;
  peranPenerima: string;
  catatan: string;
  /** A day in WITA. */
  tenggat: string | null;
  pekerjaan: Record<string, string | number | null>[];
  updatedAt: string;
  workflowHistory: Langkah<StatusWorkOrder>[];
  [isi: string]: unknown;
}

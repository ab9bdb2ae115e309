import { type Random } from '../../demo/random';
import { type Gardu } from '../gardu/gardu';
import { type Master } from '../master/master';

export type StatusLaporan = 'DRAFT' | 'PENDING' | 'REVISION' | 'REJECT' | 'CLOSED';

export interface Langkah {
  seq: number;
  action: string;
  via: string;
  at: string;
  by: string;
  byName: string;
  byEmail: string;
  byRole: string;
  from: StatusLaporan | null;
  to: StatusLaporan;
  note: string | null;
}

/** Work, material, evidence or a measured direction. */
export interface BarisLaporan {
  id: string;
  [isi: string]: unknown;
}

/** A report of any family with all that belongs to it; what only its own family has are further members. */
export interface Laporan {
  id: string;
  /** The number that users see. */
  idLaporan: string;
  status: StatusLaporan;
  /** The day of the work in WITA. */
  tanggal: string;
  up3: string | null;
  ulp: string | null;
  subUlp: string | null;
  createdAt: string;
  updatedAt: string;
  workflowHistory: Langkah[];
  items?: BarisLaporan[];
  materials?: BarisLaporan[];
  eviden?: BarisLaporan[];
  wajibEviden?: BarisLaporan | null;
  jurusan?: BarisLaporan[];
  [isi: string]: unknown;
}

/** What the content of a demo report is made from. */
export interface Bahan {
  id: string;
  random: Random;
  master: Master;
  /** The substation that was worked on, or the one beside the work on a line. */
  gardu: Gardu;
  /** Addresses for photos of a group. */
  foto: (grup: string, jumlah?: number) => string[];
}

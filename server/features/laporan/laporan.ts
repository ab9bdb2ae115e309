export type StatusLaporan = 'DRAFT' | 'PENDING' | 'REVISION' | 'REJECT' | 'CLOSED';

/** One entry of a record's history. */
export interface Langkah<Status = StatusLaporan> {
  seq: number;
  action: string;
  via: string;
  at: string;
  by: string;
  byName: string;
  byEmail: string;
  byRole: string;
  from: Status | null;
  to: Status;
  note: string | null;
}

/** Work, material, evidence or a measured direction. */
export interface BarisLaporan {
  id: string;
  [isi: string]: unknown;
}

/** A report of any family with all its rows. The fields of its own family are further members. */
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
  createdBy?: string;
  createdAt: string;
  /** The version that an edit is compared with. Photos that arrive do not change it. */
  updatedAt: string;
  workflowHistory: Langkah[];
  items?: BarisLaporan[];
  materials?: BarisLaporan[];
  eviden?: BarisLaporan[];
  jurusan?: BarisLaporan[];
  [isi: string]: unknown;
}

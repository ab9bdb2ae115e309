import { isPlainObject } from '@/shared/util/json';
import { angkaAtauNull, daftarAnggota, teksAtauNull } from '@/shared/util/nilai';

type Teks = string | null;

/**
 * One step in the life of a report. The server writes them; the phone writes only the first one of a report that it
 * makes.
 */
export interface WorkflowHistoryEntry {
  seq?: number | null;
  action?: Teks;
  /** "mobile", "api" or "mobile-offline". */
  via?: Teks;
  at?: Teks;
  by?: Teks;
  byName?: Teks;
  byEmail?: Teks;
  byRole?: Teks;
  from?: Teks;
  to?: Teks;
  note?: Teks;
}

/** What the records of all modules have. */
export interface Laporan {
  id: string;
  /** The report's number. One that the server hasn't had yet has none. */
  idLaporan?: Teks;
  status?: Teks;
  tanggal?: Teks;
  ulp?: Teks;
  eksekutor?: unknown;
  pelaksana?: unknown;
  createdBy?: Teks;
  createdByName?: Teks;
  createdByEmail?: Teks;
  createdAt?: string | Date;
  updatedAt?: string | Date;
  /** No schema checks it: read it with `riwayatLaporan`. */
  workflowHistory?: unknown;
}

/** A record with its report under `laporan`. Records that have children come from the server in this shape. */
export type Dibungkus<Rekaman> = Rekaman extends { laporan: object } ? Rekaman : { laporan: Rekaman };

export function bungkus<Rekaman extends object>(rekaman: Rekaman): Dibungkus<Rekaman> {
  const sudah = 'laporan' in rekaman && isPlainObject(rekaman.laporan);
  return (sudah ? rekaman : { laporan: rekaman }) as Dibungkus<Rekaman>;
}

export const statusLaporan = ({ status }: Pick<Laporan, 'status'>) => (status ?? 'DRAFT').toUpperCase();

const bacaLangkah = daftarAnggota({
  seq: angkaAtauNull,
  action: teksAtauNull,
  via: teksAtauNull,
  at: teksAtauNull,
  timestamp: teksAtauNull,
  by: teksAtauNull,
  byName: teksAtauNull,
  byEmail: teksAtauNull,
  byRole: teksAtauNull,
  from: teksAtauNull,
  to: teksAtauNull,
  note: teksAtauNull,
});

/** Reads a report's history in the server's order, the oldest step first. */
export const riwayatLaporan = ({
  workflowHistory,
}: Pick<Laporan, 'workflowHistory'>): readonly WorkflowHistoryEntry[] => bacaLangkah(workflowHistory);

/** The channel through which the report was first sent. */
export function viaPembuatan(riwayat: readonly WorkflowHistoryEntry[]): Teks {
  return (riwayat.find(({ action }) => action === 'create') ?? riwayat[0])?.via ?? null;
}

/**
 * The step that last sent the report back, by a rejection or a reopening. What its author has done since, such as an edit or
 * a withdrawn revision, doesn't take the place of the reason.
 */
export function penolakanTerakhir(riwayat: readonly WorkflowHistoryEntry[]): WorkflowHistoryEntry | undefined {
  const ditolak = (status: unknown) => typeof status === 'string' && status.toUpperCase() === 'REJECT';
  return [...riwayat]
    .reverse()
    .find(({ action, from, to }) => action === 'reject' || (action !== 'withdraw' && ditolak(to) && !ditolak(from)));
}

/**
 * What its author tells whoever decides on the report now. He may have withdrawn it and submitted it again without a word, so his
 * earlier submissions count too, back to the step that last sent it back.
 */
export function catatanPengaju(riwayat: readonly WorkflowHistoryEntry[]): Teks {
  const ditolak = penolakanTerakhir(riwayat);
  const sejak = ditolak ? riwayat.slice(riwayat.indexOf(ditolak) + 1) : riwayat;
  const catatan = sejak.flatMap(({ action, note }) => (action?.startsWith('submit') && note?.trim()) || []);
  return catatan.at(-1) ?? null;
}

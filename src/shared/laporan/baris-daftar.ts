import { KELOMPOK_SELESAI, lipatStatus } from '@/shared/dashboard/status-laporan';
import type { DRAFT_FLAG, DRAFT_THUMB, PENDING_FLAG, REFUSED_FLAG } from '@/shared/offline/merge-pending';
import { kataBesar, teksTerisi } from '@/shared/util/teks';
import type { UlpScope } from '@/shared/wilayah/scope';

import type { Laporan } from './rekaman';

type Teks = string | null;

/** What the list frame reads of any module's row. */
export interface BarisLaporan extends Laporan {
  up3?: Teks;
  penyulang?: Teks;
  zona?: Teks;
  [PENDING_FLAG]?: boolean;
  [REFUSED_FLAG]?: boolean;
  [DRAFT_FLAG]?: string;
  [DRAFT_THUMB]?: Teks;
}

/** A row of a module's list. It may be a draft, which lacks fields and can hold numbers as text: sum them with `angka`. */
export type Baris<Rekaman> = BarisLaporan & Partial<Rekaman>;

/** By UP3 and ULP. Whoever belongs to a sub-ULP sees the whole ULP's reports. */
export function dalamScope(row: Pick<BarisLaporan, 'up3' | 'ulp'>, scope: UlpScope): boolean {
  return scope.matchesRecord(row.ulp, row.up3, null);
}

interface Pembaca<Row> {
  userId: string | undefined;
  scope: UlpScope;
  /** Whether a colleague's row belongs to the reader's units. Where not by UP3 and ULP. */
  seunit?: (row: Row, scope: UlpScope) => boolean;
}

type BarisBertuan = Pick<BarisLaporan, 'up3' | 'ulp' | 'createdBy'>;

/**
 * Whether a list shows a row, be it the server's or a copy on the phone: the work of the user's units, and all of the user's own, which
 * may be from the unit before.
 */
export function terdaftar<Row extends BarisBertuan>(row: Row, { userId, scope, seunit = dalamScope }: Pembaca<Row>) {
  return row.createdBy === userId || seunit(row, scope);
}

export function belumDihapus({ status }: BarisLaporan): boolean {
  return status?.toUpperCase() !== 'DELETED';
}

/** Older reports say "REJECTED". The recap's pills don't know that word, and would count fewer than the dashboard. */
export function denganStatusBaku<T extends BarisLaporan>(row: T): T {
  const status = lipatStatus(row.status);
  return status === 'REJECT' && row.status !== status ? { ...row, status } : row;
}

export const tanggalLaporan = ({ tanggal }: BarisLaporan) => tanggal;
/** For modules that count "Kota" and "KOTA" as one ULP. */
export const ulpBesar = ({ ulp }: BarisLaporan) => ulp && kataBesar(ulp);
/** For modules whose schema doesn't know the sub-ULP. */
export const subUlpLaporan = ({ subUlp }: BarisLaporan & { subUlp?: unknown }) => teksTerisi(subUlp);
/** Each report counts as one. */
export const satuLaporan = () => 1;
export const laporanSelesai = (row: BarisLaporan) => Number(KELOMPOK_SELESAI.cocok(row));

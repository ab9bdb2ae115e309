import type { Role } from '@/shared/auth/roles';

import { ROLE_PEMBUAT_PENUGASAN } from '../jenis';

/** How far a piece of work is, in the same words for work orders and findings. */
export const LABEL_STATUS_TAMPIL = {
  PERLU_DITUGASKAN: 'Open',
  DITUGASKAN: 'Delegasi',
  DIKERJAKAN: 'Progres',
  MENUNGGU_PERSETUJUAN: 'Pending',
  DIKEMBALIKAN: 'Ditolak',
  REVISI: 'Revisi',
  SELESAI: 'Selesai',
  DITOLAK_BATAL: 'Ditolak petugas / Batal',
} as const;
export type StatusTampil = keyof typeof LABEL_STATUS_TAMPIL;
export const STATUS_TAMPIL_DIKENAL = Object.keys(LABEL_STATUS_TAMPIL) as StatusTampil[];

/** The statuses of work that is still open for whoever holds it. */
export const STATUS_TAMPIL_DITUGASKAN_KE_SAYA: readonly StatusTampil[] = [
  'DITUGASKAN',
  'DIKERJAKAN',
  'MENUNGGU_PERSETUJUAN',
  'DIKEMBALIKAN',
  'REVISI',
];

/** The statuses of work whose report waits for the team lead, for the first time or corrected. */
export const STATUS_TAMPIL_DIPERIKSA: readonly StatusTampil[] = ['MENUNGGU_PERSETUJUAN', 'REVISI'];

/** A report in one of these waits for the team lead. */
export const STATUS_LAPORAN_MENUNGGU = ['PENDING', 'REVISION'] as const;

export type SumberTugas = 'WO' | 'TEMUAN';

type Teks = string | null | undefined;

export const besar = (nilai: unknown): string => (typeof nilai === 'string' ? nilai.trim().toUpperCase() : '');

export const isStatusTampil = (nilai: string): nilai is StatusTampil => Object.hasOwn(LABEL_STATUS_TAMPIL, nilai);

const SAMA = [
  ['DELEGASI', 'DITUGASKAN'],
  ['PENDING', 'MENUNGGU_PERSETUJUAN'],
  ['REVISION', 'REVISI'],
  ['REJECT', 'DIKEMBALIKAN'],
  ['CLOSED', 'SELESAI'],
  ['CANCELLED', 'DITOLAK_BATAL'],
] as const satisfies [string, StatusTampil][];

// ON_PROGRESS is an old name of a work order's DELEGASI, but a finding has a report by then.
const DARI_STATUS_ASLI: Record<SumberTugas, ReadonlyMap<string, StatusTampil>> = {
  WO: new Map<string, StatusTampil>([
    ...SAMA,
    ['DITUGASKAN', 'DITUGASKAN'],
    ['ON_PROGRESS', 'DITUGASKAN'],
    ['DIKERJAKAN', 'DITUGASKAN'],
    ['SELESAI', 'SELESAI'],
    ['DITOLAK', 'DITOLAK_BATAL'],
    ['BATAL', 'DITOLAK_BATAL'],
  ]),
  TEMUAN: new Map<string, StatusTampil>([...SAMA, ['OPEN', 'PERLU_DITUGASKAN'], ['ON_PROGRESS', 'DIKERJAKAN']]),
};

/** The display status of a work order's or finding's own status. Null for one that isn't known. */
export function statusTampilDari(sumber: SumberTugas, statusAsli: Teks, statusLaporan?: Teks): StatusTampil | null {
  const asli = besar(statusAsli);
  const laporanMenunggu = STATUS_LAPORAN_MENUNGGU.some((status) => status === besar(statusLaporan));
  if (sumber === 'WO' && asli === 'DIKERJAKAN' && laporanMenunggu) return 'MENUNGGU_PERSETUJUAN';
  return DARI_STATUS_ASLI[sumber].get(asli) ?? null;
}

/** The server's display status doesn't tell a returned report from one in the making, nor a revision from a first report. */
export function rinciStatusTampil(statusTampil: StatusTampil, statusAsli: Teks): StatusTampil {
  const asli = besar(statusAsli);
  return asli === 'REJECT' ? 'DIKEMBALIKAN' : asli === 'REVISION' ? 'REVISI' : statusTampil;
}

/** The statuses as the server's filter knows them. */
export function statusTampilUntukServer(daftar: readonly StatusTampil[]): StatusTampil[] {
  const diServer = daftar.map((status) =>
    status === 'DIKEMBALIKAN' ? 'DIKERJAKAN' : status === 'REVISI' ? 'MENUNGGU_PERSETUJUAN' : status,
  );
  return [...new Set(diServer)];
}

/** What an observer's task box lists. Only who gives work out sees what nobody has yet. */
export function statusTampilPemantau(role: Role | null | undefined): readonly StatusTampil[] {
  return role && ROLE_PEMBUAT_PENUGASAN.includes(role)
    ? ['PERLU_DITUGASKAN', ...STATUS_TAMPIL_DITUGASKAN_KE_SAYA]
    : STATUS_TAMPIL_DITUGASKAN_KE_SAYA;
}

export function labelStatusTampil(status: Teks): string {
  if (!status) return '-';
  return isStatusTampil(status) ? LABEL_STATUS_TAMPIL[status] : status;
}

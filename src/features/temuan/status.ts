import { ROLE_PEMBUAT_PENUGASAN } from '@/features/work-order/jenis';
import { INSPECTION_ROLES, type Role } from '@/shared/auth/roles';
import { riwayatLaporan, type Laporan } from '@/shared/laporan/rekaman';
import type { StatusTemuan } from '@/shared/schemas/status';
import { PALET_TERANG, type Palet } from '@/shared/ui/palet';
import { keTanggal, selisihHari } from '@/shared/util/hari';
import { kataBesar } from '@/shared/util/teks';
import { ISO_DATE_PATTERN, toInstant } from '@/shared/util/wita';

import type { TemuanRecord } from './rekaman';

type Teks = string | null | undefined;
type Baris = Pick<TemuanRecord, 'status' | 'delegatedToRole' | 'createdBy' | 'tanggalTemuan' | 'createdAt'>;

/** A status, a role or a class in capitals, as they are compared. Empty for what is no text. */
export const besar = (teks: unknown) => (typeof teks === 'string' ? kataBesar(teks) : '');

export const LABEL_STATUS_TEMUAN: Readonly<Record<StatusTemuan, string>> = {
  OPEN: 'Open',
  DELEGASI: 'Delegasi',
  ON_PROGRESS: 'Delegasi',
  PENDING: 'Pending',
  REVISION: 'Revisi',
  REJECT: 'Ditolak',
  CLOSED: 'Selesai',
  CANCELLED: 'Batal',
};

/** A status that isn't known is shown as it came. */
export function labelStatusTemuan(status: Teks): string {
  return LABEL_STATUS_TEMUAN[besar(status) as StatusTemuan] ?? status ?? '';
}

/** Findings that a dashboard counts together, and that a tap filters by. `hitungLaporan` counts them. */
export interface KelompokTemuan {
  key: string;
  label: string;
  /** The status whose colour it takes. */
  warnaStatus: StatusTemuan;
  cocok: (temuan: Baris) => boolean;
}

export interface KartuAksiTemuan extends KelompokTemuan {
  keterangan: string;
}

/**
 * Says that another report than this one has closed a finding, or waits for its approval: two crews may have done the same work.
 * The finding's history names the report that it follows. Null when there is nothing to say.
 */
export function kabarLaporanLain(temuan: TemuanRecord, { idLaporan, status }: Laporan): string | null {
  if (besar(status) === 'CLOSED') return null;
  const diikuti = riwayatLaporan(temuan)
    .filter(({ action }) => action === 'auto_transition')
    .at(-1)?.note;
  if (diikuti && diikuti === idLaporan) return null;
  if (berstatus(temuan, ['CLOSED'])) {
    return diikuti ? `Temuan ini sudah ditutup dengan laporan ${diikuti}.` : 'Temuan ini sudah ditutup.';
  }
  // A report that has just arrived may not know its own number yet.
  if (!diikuti || !idLaporan || !berstatus(temuan, DIPERIKSA)) return null;
  return `Temuan ini juga dilaporkan dengan laporan ${diikuti}.`;
}

/** Whether a report still answers a finding. One that was approved before the finding was opened again doesn't. */
export const masihMenjawab = (temuan: Pick<TemuanRecord, 'workflowHistory'>, { status }: Laporan): boolean =>
  besar(status) !== 'CLOSED' || riwayatLaporan(temuan).every(({ action }) => action !== 'reopen');

/** Why a finding was opened again, until it is closed once more. */
export function alasanDibuka(temuan: TemuanRecord): string | null {
  if (berstatus(temuan, ['CLOSED', 'CANCELLED'])) return null;
  const dibuka = riwayatLaporan(temuan).filter(({ action }) => action === 'reopen');
  return dibuka.at(-1)?.note?.trim() || null;
}

type DaftarStatus = readonly [StatusTemuan, ...StatusTemuan[]];

const DISERAHKAN = ['DELEGASI', 'ON_PROGRESS'] as const;
const DIPERIKSA = ['PENDING', 'REVISION'] as const;

const berstatus = ({ status }: Baris, daftar: readonly string[]) => daftar.includes(besar(status));

const STATUS_KELOMPOK: DaftarStatus[] = [
  ['OPEN'],
  DISERAHKAN,
  ['PENDING'],
  ['REVISION'],
  ['REJECT'],
  ['CLOSED'],
  ['CANCELLED'],
];

export const KELOMPOK_STATUS: readonly KelompokTemuan[] = STATUS_KELOMPOK.map((daftar) => ({
  key: `status:${daftar[0]}`,
  label: LABEL_STATUS_TEMUAN[daftar[0]],
  warnaStatus: daftar[0],
  cocok: (temuan) => berstatus(temuan, daftar),
}));

export const PERAN_PELAKSANA: readonly Role[] = ['YANTEK', 'HAR_ROW', 'HAR_KONSTRUKSI'];

/** A card takes the colour of its first status. */
type Kartu = readonly [kunci: string, label: string, keterangan: string, status: DaftarStatus];

const KARTU_PERIKSA = ['Menunggu diperiksa', 'Laporan sudah diajukan', DIPERIKSA] as const;
const KARTU_PENUGAS: readonly Kartu[] = [
  ['belum', 'Belum ditugaskan', 'Perlu dibuatkan WO', ['OPEN']],
  ['periksa', ...KARTU_PERIKSA],
  ['ditolak', 'Dikembalikan', 'Menunggu perbaikan', ['REJECT']],
];
const KARTU_PELAKSANA: readonly Kartu[] = [
  ['tugas', 'Ditugaskan ke saya', 'Siap dikerjakan', DISERAHKAN],
  ['perbaiki', 'Perlu diperbaiki', 'Laporan dikembalikan TL', ['REJECT']],
  ['diperiksa', ...KARTU_PERIKSA],
];
const KARTU_KEMAJUAN: readonly Kartu[] = [
  ['open', 'Belum ditugaskan', 'Menunggu Work Order', ['OPEN']],
  ['proses', 'Sedang ditangani', 'Delegasi s.d. diperiksa', [...DISERAHKAN, ...DIPERIKSA, 'REJECT']],
  ['selesai', 'Selesai', 'Pada periode ini', ['CLOSED']],
];

function susunKartu(daftar: readonly Kartu[], milikSaya: (temuan: Baris) => boolean = () => true): KartuAksiTemuan[] {
  return daftar.map(([kunci, label, keterangan, status]) => ({
    key: `aksi:${kunci}`,
    label,
    keterangan,
    warnaStatus: status[0],
    cocok: (temuan) => berstatus(temuan, status) && milikSaya(temuan),
  }));
}

/** The dashboard's cards. Assigners see the unit's open work, executors their role's tasks, and others the progress. */
export function kartuAksiTemuan(role: Teks, userId: Teks): KartuAksiTemuan[] {
  const peran = besar(role) as Role;
  if (ROLE_PEMBUAT_PENUGASAN.includes(peran)) return susunKartu(KARTU_PENUGAS);
  if (PERAN_PELAKSANA.includes(peran)) {
    return susunKartu(KARTU_PELAKSANA, ({ delegatedToRole }) => besar(delegatedToRole) === peran);
  }
  if (!INSPECTION_ROLES.includes(peran)) return susunKartu(KARTU_KEMAJUAN);
  return susunKartu(KARTU_KEMAJUAN, ({ createdBy }) => Boolean(userId) && createdBy === userId);
}

export const UMUR_KUNING_HARI = 7;
export const UMUR_MERAH_HARI = 14;

/** Calendar days, on the phone's clock, that a finding has waited for its executor. Null once it no longer does. */
export function umurTemuanHari(temuan: Baris, sekarang: Date | number = Date.now()): number | null {
  const teks = temuan.tanggalTemuan ?? temuan.createdAt;
  if (!teks || !berstatus(temuan, ['OPEN', ...DISERAHKAN])) return null;
  const sejak = ISO_DATE_PATTERN.test(teks) ? keTanggal(teks) : toInstant(teks);
  return sejak && !Number.isNaN(sejak.getTime()) ? Math.max(0, selisihHari(sejak, new Date(sekarang))) : null;
}

export function warnaUmurTemuan(hari: number, palet: Palet = PALET_TERANG): string {
  if (hari >= UMUR_MERAH_HARI) return palet.bahaya;
  return hari >= UMUR_KUNING_HARI ? palet.kuning[600] : palet.redup;
}

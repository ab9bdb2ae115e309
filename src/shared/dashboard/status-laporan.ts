import type { Palet } from '@/shared/ui/palet';
import { selisihHari } from '@/shared/util/hari';
import { ingat } from '@/shared/util/ingat';
import { isPlainObject, type PlainObject } from '@/shared/util/json';
import { toProperCase } from '@/shared/util/teks';
import { toInstant } from '@/shared/util/wita';

import { WARNA_KARTU_DRAFT, WARNA_STATUS_LAPORAN } from './warna';

type Teks = string | null | undefined;

/** What is read of a report here. The history is as the server sent it, unchecked. */
export interface BarisStatus {
  status?: Teks;
  createdBy?: Teks;
  workflowHistory?: unknown;
  updatedAt?: Teks | Date;
}

/** Rows that a dashboard counts together, and that a tap filters by. */
export interface KelompokStatus<T = BarisStatus> {
  /** "status:PENDING" for a group, "aksi:periksa" for a card. */
  key: string;
  label: string;
  /** Written as "#rrggbb". */
  warna: string;
  cocok: (row: T) => boolean;
}

/** Rows that wait for the user. */
export interface KartuTindakan<T = BarisStatus> extends KelompokStatus<T> {
  keterangan: string;
}

/** In the order of a report's life. */
export const LABEL_STATUS_LAPORAN = {
  DRAFT: 'Draft',
  PENDING: 'Pending',
  REVISION: 'Revisi',
  REJECT: 'Ditolak',
  CLOSED: 'Selesai',
} as const;
type Status = keyof typeof LABEL_STATUS_LAPORAN;

/** The status in capitals, with the older "REJECTED" as "REJECT". */
export function lipatStatus(status: Teks): string {
  const besar = (status ?? '').toUpperCase();
  return besar === 'REJECTED' ? 'REJECT' : besar;
}

const dikenal = (status: string): status is Status => Object.hasOwn(LABEL_STATUS_LAPORAN, status);

/** A status that isn't one of the five is shown as it is. */
export function labelStatusLaporan(status: Teks): string {
  const lipat = lipatStatus(status);
  return dikenal(lipat) ? LABEL_STATUS_LAPORAN[lipat] : (status ?? '');
}

export function warnaStatusLaporan(status: Teks): string {
  const lipat = lipatStatus(status);
  return WARNA_STATUS_LAPORAN[dikenal(lipat) ? lipat : 'DRAFT'];
}

function berstatus(...status: Status[]): (row: BarisStatus) => boolean {
  const termasuk = ingat((satu: Teks) => (status as string[]).includes(lipatStatus(satu)));
  return (row) => termasuk(row.status);
}

const sedangDiperiksa = berstatus('PENDING', 'REVISION');

function kelompok(status: Status): KelompokStatus {
  const warna = WARNA_STATUS_LAPORAN[status];
  return { key: `status:${status}`, label: LABEL_STATUS_LAPORAN[status], warna, cocok: berstatus(status) };
}

export const KELOMPOK_PENDING = kelompok('PENDING');
export const KELOMPOK_SELESAI = kelompok('CLOSED');

export const KELOMPOK_STATUS_LAPORAN: readonly KelompokStatus[] = [
  kelompok('DRAFT'),
  KELOMPOK_PENDING,
  kelompok('REVISION'),
  kelompok('REJECT'),
  KELOMPOK_SELESAI,
];

const KARTU_PEMERIKSA: readonly KartuTindakan[] = [
  {
    key: 'aksi:periksa',
    label: 'Menunggu diperiksa',
    keterangan: 'Pending & revisi',
    warna: WARNA_STATUS_LAPORAN.PENDING,
    cocok: sedangDiperiksa,
  },
  { ...kelompok('REJECT'), key: 'aksi:dikembalikan', label: 'Dikembalikan', keterangan: 'Menunggu perbaikan' },
  { ...KELOMPOK_SELESAI, key: 'aksi:selesai', keterangan: 'Pada periode ini' },
];

const KARTU_PEMBUAT: readonly KartuTindakan[] = [
  {
    key: 'aksi:draft',
    label: 'Draft belum dikirim',
    keterangan: 'Laporan saya',
    warna: WARNA_KARTU_DRAFT,
    cocok: berstatus('DRAFT'),
  },
  { ...kelompok('REJECT'), key: 'aksi:perbaiki', label: 'Perlu diperbaiki', keterangan: 'Dikembalikan TL' },
  {
    key: 'aksi:menunggu',
    label: 'Menunggu diperiksa',
    keterangan: 'Laporan saya',
    warna: WARNA_STATUS_LAPORAN.PENDING,
    cocok: sedangDiperiksa,
  },
];

function adalahPemeriksa(role: string, modul: string): boolean {
  if (role === 'TL_ULP') return modul !== 'kms_row';
  return ['MANAGER_UP3', 'MANAGER_ULP', 'TL_UP3', 'ADMIN'].includes(role);
}

/** Who reviews a module's reports gets cards about all of them; everybody else about their own. */
export function kartuAksiLaporan(role: Teks, userId: Teks, modul: string): readonly KartuTindakan[] {
  if (adalahPemeriksa((role ?? '').toUpperCase(), modul)) return KARTU_PEMERIKSA;
  return KARTU_PEMBUAT.map((kartu) => ({
    ...kartu,
    cocok: (row) => !!userId && row.createdBy === userId && kartu.cocok(row),
  }));
}

/** How many rows each card or group holds. */
export function hitungLaporan<T>(rows: readonly T[], daftar: readonly { cocok: (row: T) => boolean }[]): number[] {
  return daftar.map(({ cocok }) => rows.reduce((jumlah, row) => (cocok(row) ? jumlah + 1 : jumlah), 0));
}

function riwayat({ workflowHistory }: BarisStatus): PlainObject[] {
  return Array.isArray(workflowHistory) ? workflowHistory.filter(isPlainObject) : [];
}

/** Calendar days since a report last entered its review. Null when it isn't under review, or doesn't say since when. */
export function menungguHari(row: BarisStatus, sekarang = Date.now()): number | null {
  if (!sedangDiperiksa(row)) return null;
  const status = lipatStatus(row.status);
  const masuk = riwayat(row)
    .map(({ to, at }) => (typeof to === 'string' && to.toUpperCase() === status && typeof at === 'string' ? at : ''))
    .map((at) => toInstant(at).getTime())
    .filter((waktu) => !Number.isNaN(waktu));
  const sejak = toInstant(masuk.length > 0 ? Math.max(...masuk) : (row.updatedAt ?? NaN));
  return Number.isNaN(sejak.getTime()) ? null : Math.max(0, selisihHari(sejak, new Date(sekarang)));
}

export const MENUNGGU_KUNING_HARI = 3;
export const MENUNGGU_MERAH_HARI = 7;

export function warnaMenungguTema(hari: number, palet: Palet): string {
  if (hari >= MENUNGGU_MERAH_HARI) return palet.bahaya;
  return hari >= MENUNGGU_KUNING_HARI ? palet.kuning[600] : palet.redup;
}

/** The role in which a report was created, such as "Har Row". */
export function peranPembuat(row: BarisStatus): string | null {
  const peran = riwayat(row).find(({ action }) => action === 'create')?.byRole;
  return typeof peran === 'string' && peran && peran !== '(unknown)' ? toProperCase(peran.replaceAll('_', ' ')) : null;
}

export function teksEksekutor(eksekutor: Teks): 'Yantek' | 'Non-Yantek' | null {
  const besar = eksekutor?.trim().toUpperCase();
  if (besar === 'YANTEK') return 'Yantek';
  return besar === 'NON-YANTEK' ? 'Non-Yantek' : null;
}

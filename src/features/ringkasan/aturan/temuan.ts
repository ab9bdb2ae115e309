import { DAY_MS } from '@/shared/util/durasi';
import { naik } from '@/shared/util/urutan';
import { toInstant } from '@/shared/util/wita';

import type { TemuanRingkas } from '../rekaman';

/** What the inspector who reported a finding reads of its status. */
const LABEL_STATUS = new Map([
  ['OPEN', 'Belum ditugaskan'],
  ['DELEGASI', 'Ditugaskan'],
  ['ON_PROGRESS', 'Dikerjakan'],
  ['PENDING', 'Menunggu persetujuan'],
  ['REVISION', 'Revisi'],
  ['REJECT', 'Ditolak'],
  ['CLOSED', 'Selesai'],
]);

export const labelStatusTemuan = (status: string): string => LABEL_STATUS.get(status) ?? status;

/**
 * How many whole days have passed since a date or time; null for what is none. A date alone counts from 8 in the morning in
 * WITA, so one of today may still lie ahead: it is 0 days old.
 */
export function umurHari(sekarang: number, saat: string | null | undefined): number | null {
  const sejak = toInstant(saat ?? NaN).getTime();
  return Number.isNaN(sejak) ? null : Math.max(0, Math.floor((sekarang - sejak) / DAY_MS));
}

export const tanggalTemuan = ({ tanggalTemuan, createdAt }: TemuanRingkas): string => tanggalTemuan ?? createdAt ?? '';

/** The user's own findings, without cancelled ones. */
export const temuanMilik = (rows: readonly TemuanRingkas[], userId: string): TemuanRingkas[] =>
  rows.filter(({ createdBy, status }) => createdBy === userId && status !== 'CANCELLED');

export function nasibTemuan(rows: readonly TemuanRingkas[]) {
  const berstatus = (dicari: string) => rows.filter(({ status }) => status === dicari).length;
  const [belum, selesai] = [berstatus('OPEN'), berstatus('CLOSED')];
  return { total: rows.length, belum, ditugaskan: rows.length - belum - selesai, selesai };
}

/** The findings that aren't closed, the oldest first. With `hanyaBelum`, only those that nobody has been given. */
export function temuanTerbuka(rows: readonly TemuanRingkas[], hanyaBelum = false): TemuanRingkas[] {
  return rows
    .filter(({ status }) => (hanyaBelum ? status === 'OPEN' : status !== 'CLOSED'))
    .map((row) => ({ row, tanggal: tanggalTemuan(row) }))
    .sort((a, b) => naik(a.tanggal, b.tanggal))
    .map(({ row }) => row);
}

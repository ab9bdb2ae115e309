import { teksBerwarnaGelap } from '@/shared/ui/kontras';
import type { Palet } from '@/shared/ui/palet';
import { ingat } from '@/shared/util/ingat';

import type { PrioritasWo, StatusWo } from './status';
import type { StatusTampil } from './tugas/status';

/** A chip's text and its ground, as the light theme draws them. */
export interface WarnaChip {
  fg: string;
  bg: string;
}

const PUTIH = '#FFFFFF';
/** About 18 percent of opacity, as the last two digits of a colour. */
const ALFA_GELAP = '2E';

const chipGelap = ingat((chip: WarnaChip): WarnaChip => ({
  fg: teksBerwarnaGelap(chip.fg),
  bg: `${chip.fg}${ALFA_GELAP}`,
}));

/** The same chip for the theme in use. Give it one of the constants below: each new object is remembered for good. */
export function chipStatusTema(chip: WarnaChip, gelap: boolean): WarnaChip {
  return gelap && chip.fg.toUpperCase() !== PUTIH ? chipGelap(chip) : chip;
}

export const WARNA_STATUS_TAMPIL: Readonly<Record<StatusTampil, WarnaChip>> = {
  PERLU_DITUGASKAN: { fg: '#6D28D9', bg: '#EDE9FE' },
  DITUGASKAN: { fg: '#1D4ED8', bg: '#DBEAFE' },
  DIKERJAKAN: { fg: '#B45309', bg: '#FEF3C7' },
  MENUNGGU_PERSETUJUAN: { fg: '#0E7490', bg: '#CFFAFE' },
  DIKEMBALIKAN: { fg: '#B91C1C', bg: '#FEE2E2' },
  REVISI: { fg: '#C2410C', bg: '#FFEDD5' },
  SELESAI: { fg: '#047857', bg: '#D1FAE5' },
  DITOLAK_BATAL: { fg: '#475569', bg: '#E2E8F0' },
};

/** A status that isn't known, such as one of a linked report, has none and is drawn in neutral colours. */
export const WARNA_STATUS_WO: Readonly<Partial<Record<StatusWo, WarnaChip>>> = {
  DELEGASI: { fg: '#1D4ED8', bg: '#DBEAFE' },
  ON_PROGRESS: { fg: '#0369A1', bg: '#E0F2FE' },
  PENDING: { fg: '#B45309', bg: '#FEF3C7' },
  REJECT: { fg: '#B91C1C', bg: '#FEE2E2' },
  REVISION: { fg: '#C2410C', bg: '#FFEDD5' },
  CLOSED: { fg: '#047857', bg: '#D1FAE5' },
  DITOLAK: { fg: '#B91C1C', bg: '#FEE2E2' },
  CANCELLED: { fg: '#475569', bg: '#E2E8F0' },
};

/** A normal priority shows no chip. */
export const WARNA_PRIORITAS_WO: Readonly<Partial<Record<PrioritasWo, WarnaChip>>> = {
  TINGGI: { fg: '#C2410C', bg: '#FFEDD5' },
  DARURAT: { fg: PUTIH, bg: '#DC2626' },
};

/** The dots of the module screens. */
export const WARNA_TITIK_STATUS_WO = {
  DELEGASI: '#1D4ED8',
  ON_PROGRESS: '#0369A1',
  PENDING: '#B45309',
  REJECT: '#B91C1C',
  REVISION: '#C2410C',
  CLOSED: '#047857',
  DITOLAK: '#991B1B',
  CANCELLED: '#64748B',
} as const;

/** A status that a newer server made up takes the colours of assigned work. */
export const warnaStatusTampil = (status: string): WarnaChip =>
  Object.hasOwn(WARNA_STATUS_TAMPIL, status)
    ? WARNA_STATUS_TAMPIL[status as StatusTampil]
    : WARNA_STATUS_TAMPIL.DITUGASKAN;

/** The badge on a task's card. A normal priority has none. */
export function warnaPrioritasKartu(prioritas: PrioritasWo | null, { gelap, bahayaIsi }: Palet): WarnaChip | null {
  if (prioritas === 'DARURAT') return { fg: PUTIH, bg: bahayaIsi };
  if (prioritas !== 'TINGGI') return null;
  return gelap ? { fg: '#fdba74', bg: '#3d2716' } : { fg: '#C2410C', bg: '#FFEDD5' };
}

/** The buttons and the overdue date in the popups of the task map. */
export const WARNA_POPUP_TUGAS = { mulai: '#0F172A', navigasi: '#0369A1', terlambat: '#B91C1C' } as const;

export const WARNA_TERLAMBAT = '#DC2626';

/** The accent of the two module screens. */
export const AKSEN_MODUL_WO = '#0066CC';

import { FAKTA_MODUL, isModulKerja, type LaporanModul } from '@/shared/schemas/modul';

import type { Laporan } from './rekaman';

/** Who did the work: the company's own crews, or another party, whose name is the report's `pelaksana`. */
export const EKSEKUTOR = ['YANTEK', 'NON-YANTEK'] as const;
export type Eksekutor = (typeof EKSEKUTOR)[number];

export const punyaEksekutor = (modul: LaporanModul) => isModulKerja(modul) && !!FAKTA_MODUL[modul].eksekutor;

export const PANJANG_PELAKSANA = 200;
export const LABEL_PELAKSANA = 'Nama pelaksana (vendor / SPK)';
export const CONTOH_PELAKSANA = 'Opsional — mis. PT Karya Jaringan';

type Peran = string | null | undefined;

const TEAM_LEAD = ['TL_ULP', 'TL_UP3'];
const REGU_SENDIRI = ['KOORDINATOR', 'YANTEK', 'HAR_ROW', 'HAR_KONSTRUKSI', 'INSPEKSI'];

const besar = (role: Peran) => (role ?? '').toUpperCase();

/** The kind that a record names, in whatever case the server has it. */
export function bacaEksekutor(nilai: unknown): Eksekutor | null {
  return EKSEKUTOR.find((jenis) => typeof nilai === 'string' && jenis === nilai.trim().toUpperCase()) ?? null;
}

/** What the server makes the executor of this role's reports. */
export function eksekutorOtomatis(role: Peran): Eksekutor | null {
  if (TEAM_LEAD.includes(besar(role))) return 'NON-YANTEK';
  return REGU_SENDIRI.includes(besar(role)) ? 'YANTEK' : null;
}

/** Whether this role picks the executor of a new report by hand. Only then do forms show that field. */
export const eksekutorDipilih = (role: Peran) => besar(role) === 'ADMIN';

/** The executor that a new report will have. */
export function eksekutorEfektif(role: Peran, dipilih: string | null | undefined): string | null {
  return eksekutorDipilih(role) ? dipilih || null : eksekutorOtomatis(role);
}

/** A team lead corrects the reports of others, not his own. */
export function bolehKoreksiEksekutor(role: Peran, userId: string | null | undefined, createdBy: Laporan['createdBy']) {
  if (besar(role) === 'ADMIN') return true;
  return TEAM_LEAD.includes(besar(role)) && !(userId && userId === createdBy);
}

import { PERAN_KELOLA_GARDU } from '@/shared/auth/roles';
import { diUlpSama } from '@/shared/laporan/tawaran';

import type { AsetGarduRequest } from '../rekaman';

/** Who decides on requests. */
export const APPROVER_ROLES: readonly string[] = ['ADMIN', 'TL_UP3'];

export const bolehMemutuskan = (role: string | null | undefined) => APPROVER_ROLES.includes((role ?? '').toUpperCase());

/** Whether a role makes requests. */
export const bolehMengajukan = (role: string | null | undefined) =>
  PERAN_KELOLA_GARDU.some((satu) => satu === role?.toUpperCase());

export interface HakPengajuan {
  putuskan: boolean;
  editDraf: boolean;
  revisi: boolean;
  hapus: boolean;
}

interface Konteks {
  user: { id?: string; role?: string | null; ulp?: string | null } | null | undefined;
  /** The request itself still waits on the phone, so nobody can decide on it. */
  belumDiServer: boolean;
  /** The request was deleted, and only the phone still has a copy. */
  sudahTiada: boolean;
  /** The server has refused one of the user's changes to it. */
  adaYangDitolak: boolean;
}

const HANYA_HAPUS: HakPengajuan = { putuskan: false, editDraf: false, revisi: false, hapus: true };

/**
 * What the user is offered on a request. Photos may follow after a revision was sent, so its submitter can still edit
 * that. So can who leads the request's unit, since its submitter may have been moved. One that never reached the server can always be
 * taken back, and if it was refused there, no edit could follow it. Whose new role makes no requests would fill in the form in vain.
 */
export function hakPengajuan(
  { status, submittedBy, ulp }: Pick<AsetGarduRequest, 'status' | 'submittedBy' | 'ulp'>,
  { user, belumDiServer, sudahTiada, adaYangDitolak }: Konteks,
): HakPengajuan {
  const milik = (user?.role ?? '').toUpperCase() === 'ADMIN' || (!!user?.id && user.id === submittedBy);
  const memimpin = user?.role?.toUpperCase() === 'TL_ULP' && diUlpSama(user, { ulp });
  const bisaLanjut = (milik || memimpin) && bolehMengajukan(user?.role);
  if (sudahTiada) return { putuskan: false, editDraf: false, revisi: false, hapus: false };
  if (milik && belumDiServer && adaYangDitolak) return HANYA_HAPUS;
  return {
    putuskan: bolehMemutuskan(user?.role) && !belumDiServer && (status === 'PENDING' || status === 'REVISION'),
    editDraf: bisaLanjut && (status === 'DRAFT' || status === 'REVISION'),
    revisi: bisaLanjut && status === 'REJECT',
    hapus: milik && (belumDiServer || status === 'DRAFT' || status === 'REJECT'),
  };
}

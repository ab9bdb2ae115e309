import type { AsetGarduRequest } from './model';

/** Who decides on requests. */
export const APPROVER_ROLES: readonly string[] = ['ADMIN', 'TL_UP3'];

export const bolehMemutuskan = (role: string | null | undefined) => APPROVER_ROLES.includes((role ?? '').toUpperCase());

export interface HakPengajuan {
  putuskan: boolean;
  editDraf: boolean;
  revisi: boolean;
  hapus: boolean;
}

interface Konteks {
  user: { id?: string; role?: string | null } | null | undefined;
  /** Its create still waits on the phone, so nobody can decide on it. */
  belumDiServer: boolean;
}

/**
 * What the user is offered on a request. Photos may follow after a revision was sent, so its submitter can still edit
 * that.
 */
export function hakPengajuan(
  { status, submittedBy }: Pick<AsetGarduRequest, 'status' | 'submittedBy'>,
  { user, belumDiServer }: Konteks,
): HakPengajuan {
  const milik = (user?.role ?? '').toUpperCase() === 'ADMIN' || (!!user?.id && user.id === submittedBy);
  return {
    putuskan: bolehMemutuskan(user?.role) && !belumDiServer && (status === 'PENDING' || status === 'REVISION'),
    editDraf: milik && (status === 'DRAFT' || status === 'REVISION'),
    revisi: milik && status === 'REJECT',
    hapus: milik && (status === 'DRAFT' || status === 'REJECT'),
  };
}

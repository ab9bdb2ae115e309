import type { SessionUser } from '@/shared/auth/schemas';

type Role = SessionUser['role'];

export type JenisFokus = 'eksekutor' | 'inspeksi';

interface PeranFokus {
  jenis: JenisFokus;
  /** This role has no other first screen. */
  wajib?: boolean;
  /** The role may look at both views. */
  ganda?: boolean;
}

const PERAN: Partial<Record<Role, PeranFokus>> = {
  YANTEK: { jenis: 'eksekutor', wajib: true },
  HAR_KONSTRUKSI: { jenis: 'eksekutor', wajib: true },
  HAR_ROW: { jenis: 'eksekutor', wajib: true },
  KOORDINATOR: { jenis: 'eksekutor' },
  INSPEKSI: { jenis: 'inspeksi', wajib: true },
  INSPEKTOR: { jenis: 'inspeksi', wajib: true },
  PEGAWAI: { jenis: 'inspeksi', wajib: true },
  TL_ULP: { jenis: 'inspeksi', ganda: true },
  TL_UP3: { jenis: 'inspeksi', ganda: true },
};

const peranFokus = (role: Role | null | undefined) => (role ? PERAN[role] : undefined);

/** The kind of field work that a role does. Null for those who don't work in the field. */
export const jenisFokus = (role: Role | null | undefined): JenisFokus | null => peranFokus(role)?.jenis ?? null;

/** Whether the role can't switch its focus mode off. */
export const fokusWajib = (role: Role | null | undefined): boolean => peranFokus(role)?.wajib ?? false;

export const fokusGanda = (role: Role | null | undefined): boolean => peranFokus(role)?.ganda ?? false;

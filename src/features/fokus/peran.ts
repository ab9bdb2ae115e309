import type { SessionUser } from '@/shared/auth/schemas';

type Role = SessionUser['role'];

export type JenisFokus = 'eksekutor' | 'inspeksi';

const JENIS: Partial<Record<Role, JenisFokus>> = {
  YANTEK: 'eksekutor',
  HAR_KONSTRUKSI: 'eksekutor',
  HAR_ROW: 'eksekutor',
  KOORDINATOR: 'eksekutor',
  INSPEKSI: 'inspeksi',
  INSPEKTOR: 'inspeksi',
  PEGAWAI: 'inspeksi',
  TL_ULP: 'inspeksi',
  TL_UP3: 'inspeksi',
};

/** The kind of field work that a role does. Null for those who don't work in the field. */
export function jenisFokus(role: Role | null | undefined): JenisFokus | null {
  return (role && JENIS[role]) ?? null;
}

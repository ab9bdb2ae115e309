export const ROLES = [
  'ADMIN',
  'MANAGER_UP3',
  'TL_UP3',
  'MANAGER_ULP',
  'TL_ULP',
  'INSPEKSI',
  'INSPEKTOR',
  'YANTEK',
  'HAR_KONSTRUKSI',
  'HAR_ROW',
  'KOORDINATOR',
  'PEGAWAI',
] as const;

export type Role = (typeof ROLES)[number];

/** The supervising roles, which may read every kind of report. */
export const PENGAWAS: readonly Role[] = ['ADMIN', 'MANAGER_UP3', 'TL_UP3', 'MANAGER_ULP', 'TL_ULP', 'KOORDINATOR'];

/** For docs/server.md, at the lists that only some roles read. */
export const TEBAKAN_DAFTAR = 'which roles it is for, and that the others get an empty list';

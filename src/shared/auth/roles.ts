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
type Roles = readonly Role[];

/** @public The app itself doesn't call it. */
export const ADMIN_ROLES: Roles = ['ADMIN'];
/** @public The app itself doesn't call it. */
export const MANAGERIAL_ROLES: Roles = ['ADMIN', 'MANAGER_UP3', 'TL_UP3', 'MANAGER_ULP', 'TL_ULP'];
/** Who looks after several ULPs: all of one UP3, or as ADMIN all there are. */
export const UP3_LEVEL_ROLES: readonly string[] = ['ADMIN', 'MANAGER_UP3', 'TL_UP3'];
/** @public The app itself doesn't call it. */
export const FIELD_ROLES: Roles = [
  'INSPEKSI',
  'INSPEKTOR',
  'YANTEK',
  'HAR_KONSTRUKSI',
  'HAR_ROW',
  'KOORDINATOR',
  'PEGAWAI',
];
export const OBSERVER_ROLES: Roles = ['ADMIN', 'TL_UP3', 'TL_ULP', 'MANAGER_UP3', 'MANAGER_ULP', 'KOORDINATOR'];
export const INSPECTION_ROLES: Roles = ['INSPEKSI', 'INSPEKTOR'];

export const PERAN_RINGKASAN_PIMPINAN = OBSERVER_ROLES;
export const PERAN_RINGKASAN_INSPEKSI = INSPECTION_ROLES;
export const PERAN_RINGKASAN_KERJA: Roles = ['HAR_ROW', 'HAR_KONSTRUKSI', 'YANTEK'];

export const AKSES_ASET_JTM: Roles = [...OBSERVER_ROLES, ...INSPECTION_ROLES, ...PERAN_RINGKASAN_KERJA];
export const AKSES_ASET_TIANG = AKSES_ASET_JTM;
export const AKSES_ASET_PENYULANG = AKSES_ASET_JTM;
export const AKSES_ASET_PERALATAN = AKSES_ASET_JTM;
export const AKSES_KELOLA_ASET_JTM: Roles = ['ADMIN', 'TL_UP3', 'TL_ULP'];
export const PERAN_KELOLA_GARDU = AKSES_KELOLA_ASET_JTM;

/** A letter for each of `ROLES`, in that order: C opens the module and creates in it, V only opens it. */
const MODULES = {
  ringkasan: 'VVVVVVVVVVV-',
  'eksekusi-row': 'CVVVCVV--CC-',
  'kms-row': 'CVVVC----VV-',
  'penebangan-ekstra': 'CVVVC--C-CC-',
  'eksekusi-p0': 'CVVVCVVC--C-',
  'pemeliharaan-jtmr': 'CVVVCVVCC-C-',
  'pemeliharaan-gardu': 'CVVVCVV-C-C-',
  'pengukuran-gardu': 'CVVVCCVCC-C-',
  'penyeimbangan-gardu': 'CVVVCVV-C-C-',
  temuan: 'CCCCCCCVVVC-',
  inspeksi: 'CCCCCCCVVVC-',
  'inspeksi-gardu': 'CCCCCCCVV-C-',
  'inspeksi-rutin': 'CCCCCCC---C-',
  'inspeksi-tier-2': 'CCCCCCC---C-',
  'inspeksi-gardu-laporan': 'CCCCCCC---C-',
  gardu: 'CVVVCVVVV-V-',
  'wo-jaringan': 'VVVVV-----V-',
  'wo-gardu': 'VVVVV-----V-',
  gangguan: 'CVCVC-----V-',
  'buku-penyulang': 'VVVVV-----V-',
  peringkat: 'VVVVV--VVVV-',
} as const;
export type ModuleKey = keyof typeof MODULES;
type ModuleRoles = Readonly<Record<ModuleKey, Roles>>;

function rolesWith(letters: string): ModuleRoles {
  const lists = Object.entries(MODULES).map(([key, row]) => [
    key,
    ROLES.filter((_, index) => letters.includes(row.charAt(index))),
  ]);
  return Object.fromEntries(lists) as ModuleRoles;
}

export const MODULE_ROLES = rolesWith('CV');
export const MODULE_CREATE_ROLES = rolesWith('C');

function isListed(modules: ModuleRoles, role: string | null | undefined, key: string): boolean {
  return Object.hasOwn(modules, key) && modules[key as ModuleKey].some((listed) => listed === role);
}

export function canAccessModule(role: string | null | undefined, key: string): boolean {
  return isListed(MODULE_ROLES, role, key);
}

export function canCreateInModule(role: string | null | undefined, key: string): boolean {
  return isListed(MODULE_CREATE_ROLES, role, key);
}

const ABBREVIATIONS = ['TL', 'ULP', 'UP3', 'ROW', 'JTM', 'JTR', 'P0'];

/** "HAR_ROW" is shown as "Har ROW". */
export function labelPeranTampil(role: string | null | undefined): string {
  return (role ?? '')
    .split('_')
    .filter((word) => word !== '')
    .map((word) => (ABBREVIATIONS.includes(word) ? word : word.charAt(0) + word.slice(1).toLowerCase()))
    .join(' ');
}

import type { Role } from '@/shared/auth/roles';
import { NAMA_LAPORAN, type RuteKerja } from '@/shared/schemas/modul';

export interface JenisWo {
  label: string;
  labelPendek: string;
  /** The report that carries the work order out, by its route folder, which is also the key of its rights. */
  moduleKey: RuteKerja;
  ruteCreate: `/${RuteKerja}/create`;
  peranPenerima: readonly Role[];
  objek: 'gardu' | 'temuan';
}

function jenis(
  moduleKey: RuteKerja,
  isi: Omit<JenisWo, 'label' | 'moduleKey' | 'ruteCreate'> & { label?: string },
): JenisWo {
  return { label: NAMA_LAPORAN[moduleKey], moduleKey, ruteCreate: `/${moduleKey}/create`, ...isi };
}

/** A work order asks one field role for one report, on a substation or on a finding. */
export const JENIS_WO_HP = {
  pemeliharaan_gardu: jenis('pemeliharaan-gardu', {
    labelPendek: 'Pemeliharaan',
    peranPenerima: ['HAR_KONSTRUKSI'],
    objek: 'gardu',
  }),
  penyeimbangan_gardu: jenis('penyeimbangan-gardu', {
    labelPendek: 'Penyeimbangan',
    peranPenerima: ['HAR_KONSTRUKSI'],
    objek: 'gardu',
  }),
  pengukuran_gardu: jenis('pengukuran-gardu', {
    labelPendek: 'Pengukuran',
    peranPenerima: ['HAR_KONSTRUKSI', 'YANTEK', 'INSPEKSI'],
    objek: 'gardu',
  }),
  eksekusi_row: jenis('eksekusi-row', {
    labelPendek: 'Eksekusi ROW',
    peranPenerima: ['HAR_ROW'],
    objek: 'temuan',
  }),
  eksekusi_p0: jenis('eksekusi-p0', {
    labelPendek: 'Eksekusi P0',
    peranPenerima: ['YANTEK'],
    objek: 'temuan',
  }),
  pemeliharaan_jtmr: jenis('pemeliharaan-jtmr', {
    label: 'Pemeliharaan JTM/R',
    labelPendek: 'JTM/R',
    peranPenerima: ['HAR_KONSTRUKSI', 'YANTEK'],
    objek: 'temuan',
  }),
};
export type ModulWo = keyof typeof JENIS_WO_HP;
export const MODUL_WO = Object.keys(JENIS_WO_HP) as ModulWo[];

export const isModulWo = (nilai: unknown): nilai is ModulWo =>
  typeof nilai === 'string' && Object.hasOwn(JENIS_WO_HP, nilai);

/** Undefined for a kind that this version of the app doesn't know. */
export const jenisWo = (modul: unknown): JenisWo | undefined => (isModulWo(modul) ? JENIS_WO_HP[modul] : undefined);

export const isWoTemuan = (modul: unknown): boolean => jenisWo(modul)?.objek === 'temuan';

export const labelJenisWo = (modul: unknown): string => jenisWo(modul)?.label ?? 'Work Order';

export const ROLE_PENERIMA_WO: readonly Role[] = [
  ...new Set(Object.values(JENIS_WO_HP).flatMap(({ peranPenerima }) => peranPenerima)),
];

export const isPenerimaWo = (role: string | null | undefined): boolean =>
  ROLE_PENERIMA_WO.some((satu) => satu === role);

/** Who gives work orders out, and may cancel them. */
export const ROLE_PEMBUAT_PENUGASAN: readonly Role[] = ['TL_ULP', 'TL_UP3', 'KOORDINATOR', 'ADMIN'];

/** The roles to which a finding of this class can be handed. @public The app itself doesn't call it. */
export function delegateRolesFor(klasifikasi: string | null | undefined): readonly Role[] {
  return klasifikasi === 'VEGETASI' ? ['HAR_ROW', 'YANTEK'] : ['HAR_KONSTRUKSI', 'YANTEK'];
}

import { canAccessModule } from '@/shared/auth/roles';
import { PERIOD_OPTIONS, type PeriodOption } from '@/shared/dashboard/periode';
import { modulDengan, NAMA_LAPORAN, ruteModul } from '@/shared/schemas/modul';

/** The modules whose reports have photos to choose from, in the order of the chips. */
const KUNCI_GALERI = [
  'eksekusi-row',
  'eksekusi-p0',
  'penebangan-ekstra',
  'temuan',
  'pemeliharaan-gardu',
  'pemeliharaan-jtmr',
  'pengukuran-gardu',
  'penyeimbangan-gardu',
] as const;

export interface ModulGaleri {
  key: (typeof KUNCI_GALERI)[number];
  label: string;
}

export const MODUL_GALERI: readonly ModulGaleri[] = KUNCI_GALERI.map((key) => ({
  key,
  label: key === 'temuan' ? 'Temuan' : NAMA_LAPORAN[key],
}));

const MODUL_COLLAGE: readonly string[] = modulDengan('pohon').map(ruteModul);

export const MODE_COLLAGE = [
  {
    key: 'tanpa',
    chip: 'Tanpa collage',
    label: 'Tanpa collage',
    desc: 'Hanya foto lapangan (sebelum, sesudah, batang, dst).',
  },
  {
    key: 'ikut',
    chip: '+ Collage',
    label: 'Foto lapangan + collage',
    desc: 'Collage ditampilkan di samping foto aslinya.',
  },
  {
    key: 'hanya',
    chip: 'Hanya collage',
    label: 'Hanya collage',
    desc: 'Foto lapangan disembunyikan; cocok saat menyusun laporan.',
  },
] as const;

export type ModeCollage = (typeof MODE_COLLAGE)[number]['key'];

/** What the user has chosen. */
export interface SaringanGaleri {
  period: PeriodOption['key'];
  /** In the order of choosing. None means all. */
  modul: readonly ModulGaleri['key'][];
  collage: ModeCollage;
}

export const SARINGAN_AWAL: SaringanGaleri = { period: 'BULAN_INI', modul: [], collage: 'tanpa' };

export function labelPeriodeGaleri(period: SaringanGaleri['period']): string {
  return PERIOD_OPTIONS.find(({ key }) => key === period)?.label ?? 'Periode';
}

export interface CakupanGaleri {
  /** The modules that the role may see, and those of them that have collages. */
  diizinkan: ModulGaleri[];
  berkolase: ModulGaleri[];
  /** What the server is asked for. */
  modul: ModulGaleri['key'][];
  collage: ModeCollage;
  /** Only collages are wanted, of modules that have none. */
  collageMustahil: boolean;
}

/** Works out from the user's choice and role which modules and collages the server is asked for. */
export function cakupanGaleri({ modul: dipilih, collage }: SaringanGaleri, role: string | undefined): CakupanGaleri {
  const diizinkan = MODUL_GALERI.filter(({ key }) => canAccessModule(role, key));
  const modul = diizinkan.map(({ key }) => key).filter((key) => dipilih.length === 0 || dipilih.includes(key));
  const adaCollage = modul.some((key) => MODUL_COLLAGE.includes(key));
  return {
    diizinkan,
    berkolase: diizinkan.filter(({ key }) => MODUL_COLLAGE.includes(key)),
    modul,
    collage: adaCollage ? collage : 'tanpa',
    collageMustahil: collage === 'hanya' && !adaCollage,
  };
}

/** What is true of a module's reports wherever they appear. */
interface FaktaModul {
  nama: string;
  /** The reports are about trees: they name the species, and have a collage of their photos. */
  pohon?: true;
  /** The reports say whether one of the company's own crews did the work, or another party. */
  eksekutor?: true;
  /** The server gives a report with all its lists only at a path of its own. */
  rincian?: true;
}

const FAKTA = {
  eksekusi_row: { nama: 'Eksekusi ROW', pohon: true },
  eksekusi_p0: { nama: 'Eksekusi P0', pohon: true },
  kms_row: { nama: 'KMS ROW' },
  penebangan_ekstra: { nama: 'Penebangan Ekstra', pohon: true, eksekutor: true },
  pemeliharaan_jtmr: { nama: 'Pemeliharaan JTMR', eksekutor: true, rincian: true },
  pemeliharaan_gardu: { nama: 'Pemeliharaan Gardu', eksekutor: true, rincian: true },
  pengukuran_gardu: { nama: 'Pengukuran Gardu', rincian: true },
  penyeimbangan_gardu: { nama: 'Penyeimbangan Gardu', eksekutor: true, rincian: true },
} satisfies Record<string, FaktaModul>;

/** The eight reports of field work. They share their form frame, their list and their detail. */
export type ModulKerja = keyof typeof FAKTA;
export const FAKTA_MODUL: Readonly<Record<ModulKerja, FaktaModul>> = FAKTA;
export const MODUL_KERJA = Object.keys(FAKTA) as ModulKerja[];

export const isModulKerja = (kind: string): kind is ModulKerja => Object.hasOwn(FAKTA, kind);

/** The modules of which a fact is true. */
export const modulDengan = (fakta: 'pohon' | 'eksekutor' | 'rincian') =>
  MODUL_KERJA.filter((modul) => FAKTA_MODUL[modul][fakta]);

/** What goes through the status machine beside the reports of field work. */
const BUKAN_KERJA = ['temuan', 'aset_gardu_create_request', 'aset_gardu_update_request'] as const;

/**
 * The modules whose records go through the status machine. The key is also the record's type in the outbox and the
 * offline copies.
 */
export type LaporanModul = ModulKerja | (typeof BUKAN_KERJA)[number];

export const isLaporanModul = (kind: string): kind is LaporanModul =>
  isModulKerja(kind) || BUKAN_KERJA.some((modul) => modul === kind);

export const isTemuan = (modul: LaporanModul) => modul === 'temuan';

type DenganStrip<Teks extends string> = Teks extends `${infer Awal}_${infer Sisa}`
  ? `${Awal}-${DenganStrip<Sisa>}`
  : Teks;

/** The module's route folder, such as "eksekusi-row". Its drafts, its rights and its queries have the same key. */
export function ruteModul<Modul extends LaporanModul>(modul: Modul): DenganStrip<Modul> {
  return modul.replaceAll('_', '-') as DenganStrip<Modul>;
}

/** The route folders of the field work's reports. Each has a list, a form and a detail. */
export type RuteKerja = DenganStrip<ModulKerja>;
export const RUTE_KERJA: readonly RuteKerja[] = MODUL_KERJA.map(ruteModul);

/** What the reports are called, by their route folder. Some screens have a word of their own for one of them. */
export const NAMA_LAPORAN = Object.fromEntries(
  MODUL_KERJA.map((modul) => [ruteModul(modul), FAKTA_MODUL[modul].nama]),
) as Readonly<Record<RuteKerja, string>>;

/** The record that an action is about. */
export interface Sasaran {
  modul: LaporanModul;
  laporanId: string;
}

import { isModulWo, jenisWo, type ModulWo } from '../jenis';
import type { PrioritasWo } from '../status';

// What the forms that make work orders offer. The detail screen has labels of its own for reasons and modes.

/** In the order of the form. */
export const MODUL_WO_GARDU = ['pemeliharaan_gardu', 'penyeimbangan_gardu', 'pengukuran_gardu'] as const;

export const MAKS_GARDU_PER_BUAT = 100;
export const MAKS_FOTO_RUJUKAN = 10;

export const PRIORITAS_WO: readonly PrioritasWo[] = ['NORMAL', 'TINGGI', 'DARURAT'];

export const LABEL_ALASAN_WO = {
  RUTIN: 'Rutin',
  TEMUAN: 'Temuan inspeksi',
  BEBAN: 'Beban lebih / unbalance',
  KELUHAN: 'Keluhan',
  LAINNYA: 'Lainnya',
} as const;
export type AlasanWo = keyof typeof LABEL_ALASAN_WO;
export const ALASAN_WO = Object.keys(LABEL_ALASAN_WO) as AlasanWo[];

export const LABEL_WAKTU_UKUR_WO = { SIANG: 'Siang', MALAM: 'Malam' } as const;
export type WaktuUkurWo = keyof typeof LABEL_WAKTU_UKUR_WO;
export const WAKTU_UKUR_WO = Object.keys(LABEL_WAKTU_UKUR_WO) as WaktuUkurWo[];

export const LABEL_MODE_UKUR_WO = { INDUK: 'Induk', JURUSAN: 'Per Jurusan' } as const;
export type ModeUkurWo = keyof typeof LABEL_MODE_UKUR_WO;
export const MODE_UKUR_WO = Object.keys(LABEL_MODE_UKUR_WO) as ModeUkurWo[];

export const LABEL_PERAN_PENERIMA: Readonly<Partial<Record<string, string>>> = {
  HAR_ROW: 'HAR ROW',
  HAR_KONSTRUKSI: 'HAR Konstruksi',
  YANTEK: 'Yantek',
  INSPEKSI: 'Inspeksi',
  INSPEKTOR: 'Inspektor',
};

export function labelPeranPenerima(peran: string | null | undefined): string {
  return peran ? (LABEL_PERAN_PENERIMA[peran] ?? peran.replaceAll('_', ' ')) : '-';
}

const PEMELIHARAAN = 'Pekerjaan pemeliharaan, bisa dengan daftar pekerjaan yang diminta.';

export const KETERANGAN_JENIS_WO_GARDU: Readonly<Record<(typeof MODUL_WO_GARDU)[number], string>> = {
  pemeliharaan_gardu: PEMELIHARAAN,
  penyeimbangan_gardu: 'Penyeimbangan beban fasa, diukur sebelum & sesudah.',
  pengukuran_gardu: 'Pengukuran beban gardu, siang atau malam.',
};

/** The kinds that a finding can lead to. */
export const KETERANGAN_JENIS_WO_TEMUAN = {
  eksekusi_row: 'Pangkas/tebang vegetasi di ruang bebas — dikerjakan HAR ROW.',
  eksekusi_p0: 'Eksekusi vegetasi P0 — dikerjakan Yantek.',
  pemeliharaan_jtmr: 'Perbaikan konstruksi jaringan JTM/JTR, bisa dengan daftar pekerjaan yang diminta.',
  pemeliharaan_gardu: PEMELIHARAAN,
} as const satisfies Partial<Record<ModulWo, string>>;

export const KETERANGAN_JENIS_WO: Readonly<Record<ModulWo, string>> = {
  ...KETERANGAN_JENIS_WO_GARDU,
  ...KETERANGAN_JENIS_WO_TEMUAN,
};

export const modulPakaiPekerjaan = (modul: ModulWo): boolean => modul === 'pemeliharaan_gardu';
export const modulPakaiWaktuUkur = (modul: ModulWo): boolean => modul === 'pengukuran_gardu';
export const modulPakaiModeUkur = (modul: ModulWo): boolean =>
  modul === 'pengukuran_gardu' || modul === 'penyeimbangan_gardu';

/** The kinds that fit a finding in the network. */
export function modulWoUntukKelompokTemuan(klasifikasi: string | null | undefined): ModulWo[] {
  return klasifikasi === 'VEGETASI' ? ['eksekusi_row', 'eksekusi_p0'] : ['pemeliharaan_jtmr'];
}

/** The role that gets the work: the chosen one if the kind allows it, else the only one that it allows. */
export function peranTerpilihWo(modul: ModulWo | null, peranPilihan: string | null): string | null {
  const boleh: readonly string[] = jenisWo(modul)?.peranPenerima ?? [];
  if (peranPilihan && boleh.includes(peranPilihan)) return peranPilihan;
  return boleh.length === 1 ? boleh[0]! : null;
}

const MODUL_WO_PEKERJAAN: readonly ModulWo[] = ['pemeliharaan_gardu', 'pemeliharaan_jtmr'];

/** Whether a work order of this kind can list the jobs that are asked for. */
export const woPakaiPekerjaan = (modul: string | null | undefined): boolean =>
  isModulWo(modul) && MODUL_WO_PEKERJAAN.includes(modul);

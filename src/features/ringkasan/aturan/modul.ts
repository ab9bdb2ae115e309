import { canAccessModule } from '@/shared/auth/roles';
import { pathOfKind } from '@/shared/offline/server-record';
import { ruteModul, type ModulKerja } from '@/shared/schemas/modul';

import type { RingkasanModul } from '../rekaman';

/** The modules of the summaries: all reports of field work but KMS ROW, in the order of every list and column. */
const MODUL = [
  ['row', 'eksekusi_row', 'ROW', 'ROW'],
  ['p0', 'eksekusi_p0', 'P0', 'P0'],
  ['ekstra', 'penebangan_ekstra', 'Penebangan Ekstra', 'Ekst'],
  ['jtmr', 'pemeliharaan_jtmr', 'Pemeliharaan JTM/R', 'JTM'],
  ['pemeliharaanGardu', 'pemeliharaan_gardu', 'Pemeliharaan Gardu', 'Grd'],
  ['penyeimbangan', 'penyeimbangan_gardu', 'Penyeimbangan Gardu', 'Imb'],
  ['pengukuran', 'pengukuran_gardu', 'Pengukuran Gardu', 'Ukur'],
] as const satisfies [string, ModulKerja, string, string][];

export const MODUL_PEMELIHARAAN = MODUL.map(([modul, laporan, label, pendek]) => ({
  modul,
  /** The name of the right to view the module. */
  akses: ruteModul(laporan),
  label,
  /** The title of a narrow column. */
  pendek,
  /** The server's path of these reports. */
  jalur: pathOfKind(laporan),
  /** The address of their list. */
  rute: `/${ruteModul(laporan)}` as const,
}));
export type ModulPemeliharaan = (typeof MODUL_PEMELIHARAAN)[number];

/** A module with its figures, or null when they couldn't be had. */
export type ModulBerdata = ModulPemeliharaan & { data: RingkasanModul | null };

export const modulUntuk = (role: string | null | undefined): ModulPemeliharaan[] =>
  MODUL_PEMELIHARAAN.filter(({ akses }) => canAccessModule(role, akses));

export function statusLaporan({ total, byStatus }: RingkasanModul) {
  const { DRAFT = 0, PENDING = 0, REVISION = 0, CLOSED = 0, REJECT = 0 } = byStatus;
  return { total, draft: DRAFT, menunggu: PENDING + REVISION, selesai: CLOSED, ditolak: REJECT };
}

/** The reports of all modules together. Null when there are modules, but the figures of none. */
export function jumlahPemeliharaan(modul: readonly ModulBerdata[]) {
  const jumlah = { total: 0, selesai: 0, menunggu: 0, ditolak: 0 };
  const berdata = modul.flatMap(({ data }) => (data ? statusLaporan(data) : []));
  if (modul.length > 0 && berdata.length === 0) return null;
  for (const { total, selesai, menunggu, ditolak } of berdata) {
    jumlah.total += total;
    jumlah.selesai += selesai;
    jumlah.menunggu += menunggu;
    jumlah.ditolak += ditolak;
  }
  return jumlah;
}

/** How many reports a unit has made in a module. */
export const laporanUlp = ({ byUlp }: RingkasanModul, ulp: string): number =>
  byUlp.find(({ key }) => key.toUpperCase() === ulp.toUpperCase())?.count ?? 0;

import type { PengukuranGardu } from '@/shared/schemas/pengukuran-gardu';
import { fmtTetap } from '@/shared/util/angka';

import type { BacaanPengukuran } from '../data/pengukuran';
import {
  hitungBebanBaris,
  jumlahFasa,
  kunciKodeGardu,
  pencariGardu,
  teganganDipakai,
  terbaruDulu,
  type BebanBaris,
  type GarduUkur,
  type TeganganDipakai,
  type WaktuUkur,
} from './beban';

/** Which measurements the trend and the history show. */
export type Seri = 'both' | WaktuUkur;

/** The figures of one report, with its readings and what is needed to open it. */
export interface BebanPengukuran extends BebanBaris {
  laporanId: string;
  idLaporan: string;
  status: string;
  r: number | null;
  s: number | null;
  t: number | null;
  n: number | null;
  vFF: number | null;
  /** The phase count that was reckoned with. */
  fasa: number;
  tegangan: TeganganDipakai | null;
  /** The power is the report's own total, and not worked out from `tegangan`. */
  perJurusan: boolean;
}

export function computeBebanFromRow(row: PengukuranGardu, gardu: GarduUkur): BebanPengukuran | null {
  const beban = hitungBebanBaris(row, gardu);
  if (!beban) return null;
  const { id: laporanId, idLaporan, status, r = null, s = null, t = null, n = null, ff: vFF = null } = row;
  const fasa = jumlahFasa(gardu.fasa);
  const tegangan = teganganDipakai(vFF, beban.vFN, fasa);
  const perJurusan = Number.isFinite(row.kvaTotal);
  return { ...beban, laporanId, idLaporan, status, r, s, t, n, vFF, fasa, tegangan, perJurusan };
}

/** The other substations that reports with this one's code name. Its code may have been theirs. */
export function garduLainSekode({ id, kodeGardu }: GarduUkur, laporan: readonly PengukuranGardu[]): string[] {
  const sekode = laporan.filter((row) => kunciKodeGardu(row.kodeGardu) === kunciKodeGardu(kodeGardu));
  return [...new Set(sekode.flatMap(({ asetGarduId }) => (asetGarduId && asetGarduId !== id ? asetGarduId : [])))];
}

/** The reports of one substation that have a current, newest first. `lainnya` are others that the register has. */
export function pengukuranMilik(
  gardu: GarduUkur,
  laporan: readonly PengukuranGardu[],
  lainnya: readonly GarduUkur[] = [],
): BebanPengukuran[] {
  const cariGardu = pencariGardu([...lainnya, gardu]);
  return laporan
    .filter((row) => cariGardu(row) === gardu)
    .flatMap((row) => computeBebanFromRow(row, gardu) ?? [])
    .sort(terbaruDulu);
}

/** By how much the higher of the two peak currents exceeds the lower. Equal ones read as the night's. */
export function selisihSiangMalam(siang: number, malam: number): { waktu: WaktuUkur; teks: string } {
  const waktu = malam >= siang ? 'Malam' : 'Siang';
  const selisih = Math.abs(malam - siang);
  const dasar = Math.min(siang, malam);
  const bagian = dasar > 0 ? ` (${fmtTetap((selisih / dasar) * 100, 0)}%)` : '';
  return { waktu, teks: `${waktu} +${fmtTetap(selisih)} A${bagian}` };
}

/** How the report's power came about, in short. */
export function rumusDaya({ perJurusan, tegangan, fasa }: BebanPengukuran): string | undefined {
  if (perJurusan) return 'total dari laporan';
  if (!tegangan) return undefined;
  const faktor = tegangan.jenis === 'FF' ? '√3 × ' : '3 × ';
  return `${fasa >= 3 ? faktor : ''}${tegangan.volt} V ${tegangan.jenis} × I beban`;
}

/** What stands in place of a load that the phone doesn't have. */
export const TEKS_TANPA_PENGUKURAN: Record<BacaanPengukuran, string> = {
  memuat: 'Memuat pengukuran…',
  terbaca: 'Belum ada pengukuran',
  terbaru: 'Tidak ada pengukuran terbaru',
  gagal: 'Pengukuran belum terbaca',
};

export const teksSeriKosong = (waktu: WaktuUkur) => `Belum ada pengukuran ${waktu.toLowerCase()} untuk gardu ini.`;

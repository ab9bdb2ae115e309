import { awalMinggu, fmtYmd, keTanggal, selisihHari, tambahHari } from '@/shared/util/hari';

import type { PeriodRange } from './periode';
import { BARIS_TOTAL, kunciWaktu, labelBaris, type SatuanWaktu } from './waktu';

export interface TitikWaktu {
  tanggal: string;
  nilai: number;
  /** The point's unit; null for a record without one. Left out altogether in a chart without rows. */
  baris?: string | null;
}

export interface BatangWaktu {
  kunci: string;
  nilai: number;
}

export interface SelMatriks extends BatangWaktu {
  /** From 0, for nothing, to 4. */
  tingkat: number;
  /** The column begins after today. */
  nanti: boolean;
}

export interface BarisMatriks {
  label: string;
  total: number;
  sel: SelMatriks[];
}

export interface MatriksWaktu {
  satuan: SatuanWaktu;
  kolom: string[];
  baris: BarisMatriks[];
  /** The number of columns in which something happened. */
  aktif: number;
}

const MAKS_HARI_HARIAN = 31;
const MAKS_HARI_MINGGUAN = 183;

interface Batas {
  awal: Date;
  akhir: Date;
  jumlahHari: number;
}

/** The days that a chart spans: the range, and where that has no end, the earliest or latest point. */
function batas(titik: readonly TitikWaktu[], { from, to }: PeriodRange): Batas | null {
  const hari = from && to ? [] : [...new Set(titik.map(({ tanggal }) => tanggal.slice(0, 10)))].filter(Boolean).sort();
  const awal = keTanggal(from || (hari[0] ?? ''));
  const akhir = keTanggal(to || (hari.at(-1) ?? ''));
  return awal && akhir && awal <= akhir ? { awal, akhir, jumlahHari: selisihHari(awal, akhir) + 1 } : null;
}

/** The keys of all days, weeks or months that the span touches. */
function kunciSepanjang({ awal, akhir }: Batas, satuan: SatuanWaktu): string[] {
  const ke = (n: number): Date => {
    if (satuan === 'bulan') return new Date(awal.getFullYear(), awal.getMonth() + n, 1);
    return satuan === 'minggu' ? tambahHari(awalMinggu(awal), 7 * n) : tambahHari(awal, n);
  };
  const kunci: string[] = [];
  for (let tanggal = ke(0); tanggal <= akhir; tanggal = ke(kunci.length)) {
    kunci.push(fmtYmd(tanggal).slice(0, satuan === 'bulan' ? 7 : 10));
  }
  return kunci;
}

export type SatuanBatang = Exclude<SatuanWaktu, 'minggu'>;

export function granularitas(titik: readonly TitikWaktu[], range: PeriodRange): SatuanBatang {
  return (batas(titik, range)?.jumlahHari ?? Infinity) <= MAKS_HARI_HARIAN ? 'hari' : 'bulan';
}

/** A bar for each day or month of the span. A month takes all its points, also those outside the range's days. */
export function susunBatang(titik: readonly TitikWaktu[], range: PeriodRange, satuan: SatuanBatang): BatangWaktu[] {
  const rentang = batas(titik, range);
  if (!rentang) return [];
  const batang = new Map(kunciSepanjang(rentang, satuan).map((kunci) => [kunci, { kunci, nilai: 0 }]));
  for (const { tanggal, nilai } of titik) {
    const satu = batang.get(tanggal.slice(0, satuan === 'hari' ? 10 : 7));
    if (satu) satu.nilai += nilai;
  }
  return [...batang.values()];
}

export function sampaiHariIni(batang: readonly BatangWaktu[], hariIni: string): BatangWaktu[] {
  return batang.filter(({ kunci }) => kunci <= hariIni.slice(0, kunci.length));
}

export function jumlahkan(batang: readonly { nilai: number }[]): number {
  return batang.reduce((jumlah, { nilai }) => jumlah + nilai, 0);
}

/** The first of the highest bars. */
export function puncak<Batang extends { nilai: number }>(batang: readonly Batang[]): Batang | undefined {
  return batang.reduce((tertinggi, satu) => (tertinggi && tertinggi.nilai >= satu.nilai ? tertinggi : satu), batang[0]);
}

/** The top of an axis: the next 1, 2 or 5 times a power of ten. */
export function skalaAtas(terbesar: number): number {
  if (terbesar <= 0) return 1;
  const pangkat = 10 ** Math.floor(Math.log10(terbesar));
  return pangkat * ([1, 2, 5].find((kali) => terbesar / pangkat <= kali) ?? 10);
}

/** The digits of a number without the zeros at both ends: "25" for "2,50" and "2.500". */
const angkaPenting = (teks: string) => teks.replace(/\D/g, '').replace(/^0+|0+$/g, '');

/** What stands at half of an axis. Nothing where it would be rounded: beside a bar of 3, the half of 5 must not read 3. */
export function teksTengah(atas: number, format: (nilai: number) => string): string {
  const teks = format(atas / 2);
  return angkaPenting(teks) === angkaPenting(String(atas / 2)) ? teks : '';
}

/** Which quarter of the largest value a value lies in; 0 for nothing. */
export function tingkatSel(nilai: number, terbesar: number): number {
  return nilai <= 0 || terbesar <= 0 ? 0 : Math.min(4, Math.ceil((nilai / terbesar) * 4));
}

function satuanMatriks({ jumlahHari }: Batas): SatuanWaktu {
  if (jumlahHari <= MAKS_HARI_HARIAN) return 'hari';
  return jumlahHari <= MAKS_HARI_MINGGUAN ? 'minggu' : 'bulan';
}

/** The sums of the points inside the span, by row and then by column. */
function jumlahPerSel(titik: readonly TitikWaktu[], rentang: Batas, satuan: SatuanWaktu) {
  const [dari, sampai] = [fmtYmd(rentang.awal), fmtYmd(rentang.akhir)];
  const jumlah = new Map<string, Map<string, number>>();
  for (const { tanggal, nilai, baris } of titik) {
    const hari = kunciWaktu(tanggal, 'hari');
    if (!hari || hari < dari || hari > sampai) continue;
    const label = baris === undefined ? BARIS_TOTAL : labelBaris(baris);
    const kolom = kunciWaktu(hari, satuan)!;
    const sebaris = jumlah.get(label) ?? new Map<string, number>();
    jumlah.set(label, sebaris.set(kolom, (sebaris.get(kolom) ?? 0) + nilai));
  }
  return jumlah;
}

/** A heat map with a row for each unit, the busiest first. Points before the span stay out, also of its first week. */
export function susunMatriks(titik: readonly TitikWaktu[], range: PeriodRange, hariIni: string): MatriksWaktu {
  const rentang = batas(titik, range);
  if (!rentang) return { satuan: 'bulan', kolom: [], baris: [], aktif: 0 };
  const satuan = satuanMatriks(rentang);
  const kolom = kunciSepanjang(rentang, satuan);
  const jumlah = [...jumlahPerSel(titik, rentang, satuan)];
  const terbesar = Math.max(0, ...jumlah.map(([, sebaris]) => Math.max(...sebaris.values())));

  const baris = jumlah.map(([label, sebaris]): BarisMatriks => {
    const sel = kolom.map((kunci) => {
      const nilai = sebaris.get(kunci) ?? 0;
      return { kunci, nilai, tingkat: tingkatSel(nilai, terbesar), nanti: kunci > hariIni.slice(0, kunci.length) };
    });
    return { label, total: jumlahkan(sel), sel };
  });
  const aktif = kolom.filter((kunci) => jumlah.some(([, sebaris]) => (sebaris.get(kunci) ?? 0) > 0)).length;
  return { satuan, kolom, baris: baris.sort((a, b) => b.total - a.total), aktif };
}

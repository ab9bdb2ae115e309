import { fmtAngka } from '@/shared/util/angka';

import type { CakupanSaluran, SaluranRingkas, TemuanRingkas } from '../rekaman';
import { hitungPer, pct, titel, type Kelompok } from './angka';
import { cakupanPerPenyulang, km, susunSegmen, tercakup, type CakupanPenyulang, type PasanganCakupan } from './cakupan';
import { nasibTemuan, tanggalTemuan, temuanMilik, temuanTerbuka, umurHari } from './temuan';

/** How far the patrols of a period cover the segments of a ULP. */
export interface IsiCakupan {
  segmen: PasanganCakupan[];
  tercakup: number;
  /** Covered segments on which something was found. */
  bertemuan: number;
  meter: number;
  meterTercakup: number;
  perPenyulang: CakupanPenyulang[];
}

export function susunCakupan(
  saluran: readonly SaluranRingkas[],
  cakupan: readonly CakupanSaluran[],
  ulp: string | null,
): IsiCakupan {
  const segmen = susunSegmen(saluran, cakupan, ulp);
  const sudah = segmen.filter(tercakup);
  const panjang = (daftar: readonly PasanganCakupan[]) => daftar.reduce((meter, { l }) => meter + l.panjangMeter, 0);
  return {
    segmen,
    tercakup: sudah.length,
    bertemuan: sudah.filter(({ c }) => !!c && c.adaTemuanPeriode > 0).length,
    meter: panjang(segmen),
    meterTercakup: panjang(sudah),
    perPenyulang: cakupanPerPenyulang(segmen),
  };
}

export function kalimatCakupan(isi: IsiCakupan, tahun: string): (string | false)[] {
  const jumlah = isi.segmen.length;
  if (jumlah === 0) return [];
  const [terendah] = isi.perPenyulang;
  return [
    `Tahun ${tahun} Anda dan tim sudah menginspeksi ${fmtAngka(isi.tercakup)} dari ${fmtAngka(jumlah)} segmen JTM (${pct(isi.tercakup, jumlah)}).`,
    isi.meter > 0 && `Panjang terinspeksi ${km(isi.meterTercakup)} dari ${km(isi.meter)} jaringan.`,
    `${fmtAngka(jumlah - isi.tercakup)} segmen belum diinspeksi sama sekali tahun ini.`,
    isi.tercakup > 0 &&
      `${fmtAngka(isi.bertemuan)} segmen yang diinspeksi menghasilkan temuan (${pct(isi.bertemuan, isi.tercakup)}).`,
    !!terendah &&
      `Cakupan terendah di penyulang ${titel(terendah.penyulang)} (${pct(terendah.tercakup, terendah.segmen)}).`,
  ];
}

/** What became of the findings that a user has reported. */
export interface IsiTemuan {
  nasib: ReturnType<typeof nasibTemuan>;
  /** The oldest first. */
  terbuka: TemuanRingkas[];
  belum: TemuanRingkas[];
  perKlasifikasi: Kelompok[];
  perPenyulang: Kelompok[];
}

export const labelKlasifikasi = ({ klasifikasi }: TemuanRingkas): string =>
  titel(klasifikasi?.replaceAll('_', ' ')).trim();

export function susunTemuan(rows: readonly TemuanRingkas[], userId: string): IsiTemuan {
  const milik = temuanMilik(rows, userId);
  return {
    nasib: nasibTemuan(milik),
    terbuka: temuanTerbuka(milik),
    belum: temuanTerbuka(milik, true),
    perKlasifikasi: hitungPer(milik, labelKlasifikasi),
    perPenyulang: hitungPer(milik, ({ penyulang }) => titel(penyulang)),
  };
}

export const umurTemuan = (temuan: TemuanRingkas, sekarang: number): number | null =>
  umurHari(sekarang, tanggalTemuan(temuan));

export function kalimatTemuan(isi: IsiTemuan, { tahun, sekarang }: { tahun: string; sekarang: number }) {
  const { total, selesai, belum } = isi.nasib;
  if (total === 0) return ['Belum ada temuan yang Anda laporkan tahun ini.'];
  const [tertua] = isi.belum;
  const umur = tertua ? umurTemuan(tertua, sekarang) : null;
  const [klasifikasi] = isi.perKlasifikasi;
  const [penyulang] = isi.perPenyulang;
  return [
    `Tahun ${tahun} Anda melaporkan ${fmtAngka(total)} temuan; ${fmtAngka(selesai)} sudah selesai ditindaklanjuti (${pct(selesai, total)}).`,
    `${fmtAngka(belum)} temuan belum ditugaskan TL${umur === null ? '' : ` — yang tertua sudah ${fmtAngka(umur)} hari`}.`,
    !!klasifikasi &&
      `Klasifikasi terbanyak ${klasifikasi.label} (${fmtAngka(klasifikasi.n)}, ${pct(klasifikasi.n, total)}).`,
    !!penyulang && `Penyulang dengan temuan terbanyak ${penyulang.label} (${fmtAngka(penyulang.n)}).`,
  ];
}

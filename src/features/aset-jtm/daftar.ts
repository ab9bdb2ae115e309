import { bagiPerLabel } from '@/shared/dashboard/kelompok';
import type { Seksi } from '@/shared/dashboard/seksi';

import { kelompokKonduktor, normalizeUlp, PENYULANG_KOSONG, ZONA_KOSONG } from './format';
import type { JtmLine } from './rekaman';
import { bandingAlami } from './urutan';

/** A line with the labels by which the list groups and filters it. */
export interface BarisSegmenJtm extends JtmLine {
  penyulangLabel: string;
  zonaLabel: string;
  ulpLabel: string;
  status: string;
  konduktorLabel: string;
}

export function keSegmen(line: JtmLine): BarisSegmenJtm {
  return {
    penyulangLabel: line.penyulang?.trim() || PENYULANG_KOSONG,
    zonaLabel: line.zona?.trim() || ZONA_KOSONG,
    ulpLabel: normalizeUlp(line.ulp),
    status: line.statusOperasi?.trim().toUpperCase() || '—',
    konduktorLabel: kelompokKonduktor(line),
    ...line,
  };
}

export const perluPerhatian = ({ tanpaKoordinat }: JtmLine): boolean => tanpaKoordinat > 0;

const jumlahkan = (rows: readonly JtmLine[], bidang: 'panjangMeter' | 'jumlahTiang' | 'tanpaKoordinat') =>
  rows.reduce((jumlah, row) => jumlah + row[bidang], 0);

export const totalPanjang = (rows: readonly JtmLine[]): number => jumlahkan(rows, 'panjangMeter');

const perPenyulang = (rows: readonly BarisSegmenJtm[]) =>
  bagiPerLabel(rows, ({ penyulangLabel }) => penyulangLabel.toUpperCase());

/** Lengths are in metres. The statuses come longest first. */
export function hitungStats(rows: readonly BarisSegmenJtm[]) {
  const kurang = rows.filter(perluPerhatian);
  return {
    segmen: rows.length,
    panjang: totalPanjang(rows),
    tiang: jumlahkan(rows, 'jumlahTiang'),
    penyulang: perPenyulang(rows).size,
    tiangTanpaKoordinat: jumlahkan(kurang, 'tanpaKoordinat'),
    segmenTanpaKoordinat: kurang.length,
    status: [...bagiPerLabel(rows, ({ status }) => status)]
      .map(([key, isi]) => ({ key, segmen: isi.length, panjang: totalPanjang(isi) }))
      .sort((a, b) => b.panjang - a.panjang),
  };
}

export const bandingSegmen = (a: JtmLine, b: JtmLine): number =>
  bandingAlami(a.zona ?? '', b.zona ?? '') || bandingAlami(a.segmen ?? '', b.segmen ?? '');

export interface SeksiPenyulang extends Seksi<BarisSegmenJtm> {
  panjang: number;
}

/** A section for each feeder, however its name is written. Feeders and their segments are in natural order. */
export function seksiPerPenyulang(rows: readonly BarisSegmenJtm[]): SeksiPenyulang[] {
  return [...perPenyulang(rows)]
    .map(([title, data]) => ({ title, data: data.sort(bandingSegmen), panjang: totalPanjang(data) }))
    .sort((a, b) => bandingAlami(a.title, b.title));
}

import type { JtmLine } from '@/features/aset-jtm/rekaman';
import { teksJarak } from '@/shared/geo/jarak';
import type { Koordinat } from '@/shared/geo/koordinat';
import { ingatPerDaftar } from '@/shared/master/per-daftar';
import { ingatPerObjek } from '@/shared/util/ingat';
import { gabungTeks } from '@/shared/util/teks';
import type { SegmenWilayah } from '@/shared/wilayah/segmen';

import { besar, jalurUntukSegmen, kunciBandingSegmen, segmenBelumDigambar, type TempatSegmen } from '../aturan/segmen';
import {
  AMBANG_DI_LOKASI_METER,
  pilihSegmenOtomatis,
  RADIUS_OTOMATIS_METER,
  tiangTerdekat,
  urutkanSegmenTerdekat,
  type CalonSegmen,
} from '../aturan/terdekat';
import type { HasilInspeksi } from '../rekaman';
import type { TiangRingkas } from '../rekaman-tiang';

/** A line of the network, or a segment that only the master data knows. */
export type SegmenHasil = { jenis: 'jalur'; jalur: JtmLine } | { jenis: 'master'; segmen: SegmenWilayah };

export interface TempatIsian {
  segmen: SegmenHasil | null;
  /** Chosen by the inspector, so that it no longer follows the point. */
  segmenDipilih: boolean;
  tiang: TiangRingkas | null;
  tiangDipilih: boolean;
  /** The line whose poles are known, if it has any. One of them must then be chosen. */
  jalurBertiang: string | null;
}

export const TANPA_TEMPAT: TempatIsian = {
  segmen: null,
  segmenDipilih: false,
  tiang: null,
  tiangDipilih: false,
  jalurBertiang: null,
};

const idSegmen = (segmen: SegmenHasil | null) =>
  segmen && (segmen.jenis === 'jalur' ? segmen.jalur.id : kunciMaster(segmen.segmen));

const kunciMaster = ({ penyulang, zona, segmen }: SegmenWilayah): string =>
  ['master', penyulang, zona, segmen].join('|');

export const jalurDari = (segmen: SegmenHasil | null): JtmLine | null =>
  segmen?.jenis === 'jalur' ? segmen.jalur : null;

/** A line is stored under its feeder's key, which begins its id too. */
const kunciPenyulang = ({ penyulangKey, id }: JtmLine) => penyulangKey ?? id.slice(0, Math.max(0, id.indexOf('|')));

/** The segment as a result names it. */
export function segmenDisimpan(segmen: SegmenHasil) {
  if (segmen.jenis === 'master') return { ...segmen.segmen, terdaftar: false };
  const { zona, segmen: nama, up3, ulp } = segmen.jalur;
  return { penyulang: kunciPenyulang(segmen.jalur), zona: zona ?? '', segmen: nama ?? '', up3, ulp, terdaftar: true };
}

export const tiangTersedia = ({ segmen, jalurBertiang }: TempatIsian): boolean =>
  jalurBertiang !== null && jalurBertiang === idSegmen(segmen);

/** Chooses a segment. Another one has other poles, so the pole is chosen anew. */
export function gantiSegmen(lama: TempatIsian, segmen: SegmenHasil | null): Partial<TempatIsian> {
  if (idSegmen(segmen) === idSegmen(lama.segmen)) return { segmen };
  return { segmen, tiang: null, tiangDipilih: false };
}

/** The feeder's own lines. Empty when it isn't drawn. */
const jalurPenyulang = ingatPerDaftar((lines: readonly JtmLine[], penyulang: string): readonly JtmLine[] =>
  lines.filter((line) => besar(line.penyulang) === penyulang || besar(line.penyulangKey) === penyulang),
);

export interface Penawaran {
  lines: readonly JtmLine[];
  /** The planned feeder; null without one. */
  tujuan: string | null;
  tujuanTergambar: boolean;
  /** Only lines of the planned feeder are offered. */
  terbatas: boolean;
}

export function tawarkanJalur(semua: readonly JtmLine[], penyulang: string | null, semuaPenyulang: boolean): Penawaran {
  const tujuan = penyulang?.trim() || null;
  const milikTujuan = tujuan ? jalurPenyulang(semua, besar(tujuan)) : [];
  const tujuanTergambar = milikTujuan.length > 0;
  const terbatas = tujuanTergambar && !semuaPenyulang;
  return { lines: terbatas ? milikTujuan : semua, tujuan, tujuanTergambar, terbatas };
}

export interface CalonTempat {
  calon: readonly CalonSegmen<JtmLine>[];
  /** So many lie near enough to be the one. */
  dekat: number;
  /** A line of another feeder that is nearer than any that is offered. */
  lain: CalonSegmen<JtmLine> | null;
  /** The only one that can be meant. */
  otomatis: JtmLine | null;
}

/** What the point says about the segment. */
export function calonTempat(
  titik: Koordinat | null,
  semua: readonly JtmLine[],
  { lines, terbatas }: Penawaran,
): CalonTempat {
  const calon = urutkanSegmenTerdekat(titik, lines);
  const dekat = calon.filter(({ jarakMeter }) => jarakMeter <= RADIUS_OTOMATIS_METER);
  const terdekat = terbatas ? pilihSegmenOtomatis(titik, semua) : null;
  const lain = terdekat && terdekat.jarakMeter < (calon[0]?.jarakMeter ?? Infinity) ? terdekat : null;
  return { calon, dekat: dekat.length, lain, otomatis: !lain && dekat.length === 1 ? dekat[0]!.line : null };
}

/** Lets the segment follow the point until the inspector has chosen one. Null when nothing changes. */
export function ikutiSegmen(isian: TempatIsian, otomatis: JtmLine | null): Partial<TempatIsian> | null {
  if (isian.segmenDipilih || jalurDari(isian.segmen)?.id === otomatis?.id) return null;
  return gantiSegmen(isian, otomatis && { jenis: 'jalur', jalur: otomatis });
}

type Asal = Pick<HasilInspeksi, 'penyulang' | 'zona' | 'segmen' | 'tiangId'>;

/** Whether a segment is the one that a stored result names. */
export const segmenMilik = (asal: TempatSegmen, segmen: SegmenHasil): boolean =>
  segmen.jenis === 'jalur'
    ? jalurUntukSegmen([segmen.jalur], asal) !== null
    : kunciBandingSegmen(segmen.segmen) === kunciBandingSegmen(asal);

/** The segment of a stored result. */
export function segmenAsal(
  asal: TempatSegmen,
  lines: readonly JtmLine[],
  master: readonly SegmenWilayah[],
): SegmenHasil | null {
  const jalur = jalurUntukSegmen(lines, asal);
  if (jalur) return { jenis: 'jalur', jalur };
  const kunci = kunciBandingSegmen(asal);
  const segmen = master.find((satu) => kunciBandingSegmen(satu) === kunci);
  return segmen ? { jenis: 'master', segmen } : null;
}

/**
 * Gives a stored result its segment back. The lines may come later than the master data: the segment then becomes a line, unless
 * the inspector has chosen another one. Null when nothing changes.
 */
export function ikutiAsal(
  { segmen }: Pick<TempatIsian, 'segmen'>,
  asal: TempatSegmen,
  { lines, master }: { lines: readonly JtmLine[]; master: readonly SegmenWilayah[] },
): Partial<TempatIsian> | null {
  if (segmen && (segmen.jenis === 'jalur' || !segmenMilik(asal, segmen))) return null;
  const kini = segmenAsal(asal, lines, master);
  return idSegmen(kini) === idSegmen(segmen) ? null : { segmen: kini };
}

interface TiangJalur {
  lineId: string;
  tiang: readonly TiangRingkas[];
  titik: Koordinat | null;
  /** The stored result. It keeps its pole, wherever the point is. */
  asal: Asal | null;
}

/** Lets the pole follow the point until the inspector has chosen one. Null when nothing changes. */
export function ikutiTiang(
  isian: TempatIsian,
  { lineId, tiang, titik, asal }: TiangJalur,
): Partial<TempatIsian> | null {
  if (idSegmen(isian.segmen) !== lineId) return null;
  const jalurBertiang = tiang.length > 0 ? lineId : null;
  const pilihan = isian.tiangDipilih ? isian.tiang : asal ? tiangAsal(isian, asal, tiang) : tiangDekat(titik, tiang);
  const sama = pilihan?.tiangId === isian.tiang?.tiangId && jalurBertiang === isian.jalurBertiang;
  return sama ? null : { tiang: pilihan, jalurBertiang };
}

function tiangAsal({ segmen }: TempatIsian, asal: Asal, tiang: readonly TiangRingkas[]): TiangRingkas | null {
  const milik = segmen && segmenMilik(asal, segmen);
  return (milik && tiang.find(({ tiangId }) => tiangId === asal.tiangId)) || null;
}

function tiangDekat(titik: Koordinat | null, tiang: readonly TiangRingkas[]): TiangRingkas | null {
  const terdekat = tiangTerdekat(titik, tiang);
  return terdekat && terdekat.jarakMeter <= AMBANG_DI_LOKASI_METER ? terdekat.tiang : null;
}

/** Whoever names a pole has also said on which segment it stands. */
export const pilihTiang = (tiang: TiangRingkas): Partial<TempatIsian> => ({
  tiang,
  tiangDipilih: true,
  segmenDipilih: true,
});

/** One line of the search for a segment. */
export interface EntriSegmen {
  key: string;
  judul: string;
  keterangan: string;
  segmen: SegmenHasil;
}

const panah = (penyulang: string | null, zona: string | null) => gabungTeks(' → ', [penyulang, zona]);

export const tempatJalur = ({ penyulang, zona }: JtmLine): string => panah(penyulang, zona);
export const namaJalur = ({ segmen, id }: JtmLine): string => segmen || id;

const entriJalur = ingatPerObjek((lines: readonly JtmLine[]) =>
  lines.map((jalur): EntriSegmen => ({
    key: jalur.id,
    judul: namaJalur(jalur),
    keterangan: tempatJalur(jalur),
    segmen: { jenis: 'jalur', jalur },
  })),
);

/** What can be searched: the offered lines, then the segments that aren't drawn. */
export function entriSegmen(
  semua: readonly JtmLine[],
  { lines }: Pick<Penawaran, 'lines'>,
  master: readonly SegmenWilayah[],
): EntriSegmen[] {
  return [
    ...entriJalur(lines),
    ...segmenBelumDigambar(master, semua).map((segmen) => ({
      key: kunciMaster(segmen),
      judul: segmen.segmen,
      keterangan: `${panah(segmen.penyulang, segmen.zona)} · belum digambar`,
      segmen: { jenis: 'master', segmen } as const,
    })),
  ];
}

/** Where an entry belongs, and how far it is when that was measured. */
export function keteranganEntri({ key, keterangan }: EntriSegmen, calon: CalonTempat['calon']): string {
  const dekat = calon.find(({ line }) => line.id === key);
  return gabungTeks(' · ', [keterangan, dekat && teksJarak(dekat.jarakMeter)]);
}

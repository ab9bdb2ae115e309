import { objectAnswer, UNKNOWN_ANSWER } from '@/shared/api/http';
import { isPlainObject, type PlainObject } from '@/shared/util/json';
import {
  angkaAtauNull,
  angkaLonggar,
  cacah,
  daftarDari,
  daftarTeks,
  objekAtauKosong,
  sebagaiTeks,
  teksAtauNull,
  teksLonggar,
} from '@/shared/util/nilai';

import { rapikanLine, type JtmLine } from './rekaman';

type Teks = string | null;

/** One pole of a segment. Span and conductor are those of the wire that arrives at it. */
export interface JtmTiang {
  /** The id of this entry. The pole's own id is `tiangId`. */
  id: string;
  tiangId: string;
  /** 0 is the parent's pole at which a branch starts. */
  urutan: number;
  nomorTiang: string;
  /** The code that is painted on it. */
  kodeTiang?: Teks;
  latitude: number | null;
  longitude: number | null;
  jenis?: Teks;
  ukuranTiang?: Teks;
  jumlahSirkuit?: number | null;
  kategoriKonstruksi?: Teks;
  konstruksi?: Teks;
  jenisKonduktor?: Teks;
  /** In mm². */
  luasPenampang?: number | null;
  bentangMeter?: number | null;
  /** How many poles without a position the span passes over. */
  melompati?: number;
  /** The other lines that use the pole, and its highest order number in them. */
  saluranLain?: readonly string[];
  urutanLainMaks?: number | null;
  keterangan?: Teks;
}

export interface SegmenTetangga {
  id: string;
  zona: Teks;
  segmen: string;
}

/** The full record of a segment, which only the server has. */
export interface JtmSegmenDetail extends Omit<
  JtmLine,
  'zona' | 'segmen' | 'konduktor' | 'coords' | 'indukId' | 'dariPangkalMeter' | 'sampaiPangkalMeter'
> {
  zona: string;
  segmen: string;
  dariPangkalMeter?: number | null;
  sampaiPangkalMeter?: number | null;
  /** The ancestors, from the feeder's start down to the parent. */
  rantai?: readonly (SegmenTetangga & { dariPangkalMeter: number; sampaiPangkalMeter: number })[];
  /** `nomorTiang` names the pole at which the two lines meet. */
  induk?: (SegmenTetangga & { nomorTiang: Teks }) | null;
  cabang: readonly (SegmenTetangga & { nomorTiang: Teks })[];
  tiang: readonly JtmTiang[];
  konduktor: readonly BagianKonduktor[];
  dibuat?: Teks;
  diperbarui?: Teks;
}

type NilaiRiwayat = string | number | boolean | null;

/** The edges of a map, in degrees. */
export interface BingkaiJtm {
  selatan: number;
  barat: number;
  utara: number;
  timur: number;
}

/** A pole of the register, whether or not a line uses it. */
export interface TiangBingkai extends Pick<
  JtmTiang,
  'nomorTiang' | 'latitude' | 'longitude' | 'jenis' | 'ukuranTiang'
> {
  id: string;
  /** The lines that use it, and its highest order number in them. */
  saluran: readonly string[];
  urutanMaks?: number | null;
}

/** A pole's id. Without one the read fails: a pole that was left out here would be taken off the line by the next save. */
function idTiang(nilai: unknown): string {
  const id = sebagaiTeks(nilai);
  if (id === '') throw new Error(UNKNOWN_ANSWER);
  return id;
}

const bacaLetak = (isi: PlainObject) => ({
  nomorTiang: sebagaiTeks(isi.nomorTiang),
  kodeTiang: teksLonggar(isi.kodeTiang),
  latitude: angkaLonggar(isi.latitude),
  longitude: angkaLonggar(isi.longitude),
  jenis: teksLonggar(isi.jenis),
  ukuranTiang: teksLonggar(isi.ukuranTiang),
});

function bacaTiang(entri: unknown): JtmTiang {
  const isi = objectAnswer(entri);
  return {
    ...bacaLetak(isi),
    id: sebagaiTeks(isi.id),
    tiangId: idTiang(isi.tiangId),
    urutan: angkaLonggar(isi.urutan) ?? 1,
    jumlahSirkuit: angkaLonggar(isi.jumlahSirkuit),
    kategoriKonstruksi: teksLonggar(isi.kategoriKonstruksi),
    konstruksi: teksLonggar(isi.konstruksi),
    jenisKonduktor: teksLonggar(isi.jenisKonduktor),
    luasPenampang: angkaLonggar(isi.luasPenampang),
    bentangMeter: angkaLonggar(isi.bentangMeter),
    melompati: cacah(isi.melompati),
    saluranLain: daftarTeks(isi.saluranLain),
    urutanLainMaks: angkaLonggar(isi.urutanLainMaks),
    keterangan: teksLonggar(isi.keterangan),
  };
}

function bacaSemuaTiang(nilai: unknown): JtmTiang[] {
  if (!Array.isArray(nilai)) throw new Error(UNKNOWN_ANSWER);
  return nilai.map(bacaTiang);
}

const bacaTetangga = (isi: PlainObject) => ({
  id: sebagaiTeks(isi.id),
  zona: teksLonggar(isi.zona),
  segmen: sebagaiTeks(isi.segmen),
  nomorTiang: teksLonggar(isi.nomorTiang),
});

const bacaLeluhur = (isi: PlainObject) => ({
  ...bacaTetangga(isi),
  dariPangkalMeter: cacah(isi.dariPangkalMeter),
  sampaiPangkalMeter: cacah(isi.sampaiPangkalMeter),
});

/** The spans of a segment that have one kind of conductor. */
export type BagianKonduktor = ReturnType<typeof bacaKonduktor>;
const bacaKonduktor = (isi: PlainObject) => ({
  jenisKonduktor: teksLonggar(isi.jenisKonduktor),
  luasPenampang: angkaLonggar(isi.luasPenampang),
  /** The number of spans. */
  bentang: cacah(isi.bentang),
  panjangMeter: cacah(isi.panjangMeter),
});

/** Null for an empty answer, which means that the user's area has no such segment. */
export function bacaSegmen(jawaban: unknown): JtmSegmenDetail | null {
  const isi = objekAtauKosong(jawaban);
  if (Object.keys(isi).length === 0) return null;
  return {
    ...rapikanLine(isi),
    zona: sebagaiTeks(isi.zona),
    segmen: sebagaiTeks(isi.segmen),
    rantai: daftarDari(isi.rantai, bacaLeluhur),
    induk: isPlainObject(isi.induk) ? bacaTetangga(isi.induk) : null,
    cabang: daftarDari(isi.cabang, bacaTetangga),
    tiang: bacaSemuaTiang(isi.tiang),
    konduktor: daftarDari(isi.konduktor, bacaKonduktor),
    dibuat: teksAtauNull(isi.dibuat),
    diperbarui: teksAtauNull(isi.diperbarui),
  };
}

const nilaiRiwayat = (nilai: unknown): NilaiRiwayat =>
  typeof nilai === 'boolean' ? nilai : (angkaAtauNull(nilai) ?? teksAtauNull(nilai));

function bacaPerubahan(nilai: unknown) {
  const { before, after } = objekAtauKosong(nilai);
  return { before: nilaiRiwayat(before), after: nilaiRiwayat(after) };
}

function bacaMeta(isi: PlainObject) {
  const changes = Object.entries(objekAtauKosong(isi.changes));
  return {
    kind: sebagaiTeks(isi.kind),
    kode: teksLonggar(isi.kode),
    reason: teksAtauNull(isi.reason),
    fields: daftarTeks(isi.fields),
    changes: Object.fromEntries(changes.map(([bidang, nilai]) => [bidang, bacaPerubahan(nilai)])),
  };
}

export type JtmRiwayat = ReturnType<typeof bacaRiwayat>[number];
export const bacaRiwayat = (jawaban: unknown) =>
  daftarDari(objekAtauKosong(jawaban).riwayat, (isi) => ({
    id: sebagaiTeks(isi.id),
    timestamp: sebagaiTeks(isi.timestamp),
    userName: teksAtauNull(isi.userName),
    byRole: teksAtauNull(isi.byRole),
    action: teksAtauNull(isi.action),
    meta: bacaMeta(objekAtauKosong(isi.meta)),
  }));

/** The pole that the server has just created, or one of a map's frame. */
export function bacaTiangBingkai(jawaban: unknown): TiangBingkai {
  const isi = objectAnswer(jawaban);
  return {
    ...bacaLetak(isi),
    id: idTiang(isi.id),
    saluran: daftarTeks(isi.saluran),
    urutanMaks: angkaLonggar(isi.urutanMaks),
  };
}

/** With `count` below `total`, the server has sent only some of the frame's poles. */
export type JawabanBingkai = ReturnType<typeof bacaBingkai>;
export function bacaBingkai(jawaban: unknown) {
  const isi = objectAnswer(jawaban);
  const tiang = daftarDari(isi.tiang, (entri) => (sebagaiTeks(entri.id) === '' ? null : bacaTiangBingkai(entri)));
  return { total: angkaLonggar(isi.total) ?? tiang.length, count: angkaLonggar(isi.count) ?? tiang.length, tiang };
}

/** A unit in which the user may change the network. */
export type WilayahTulis = ReturnType<typeof bacaWilayahTulis>[number];
export const bacaWilayahTulis = (jawaban: unknown) =>
  daftarDari(objekAtauKosong(jawaban).wilayah, (isi) => ({
    up3Key: sebagaiTeks(isi.up3Key),
    ulpKey: sebagaiTeks(isi.ulpKey),
    ulp: teksLonggar(isi.ulp),
  }));

import type { LatLng } from '@/shared/geo/koordinat';
import { isPlainObject, type PlainObject } from '@/shared/util/json';

export const JENIS_JALUR_JTM = ['MAINLINE', 'PERCABANGAN'] as const;
export type JenisJalur = (typeof JENIS_JALUR_JTM)[number];

type Teks = string | null;

/** The server's key of one segment. Joined by "|" it is a line's id, and only the segment's name may contain a "|". */
export interface KunciSegmen {
  penyulangKey: string;
  zona: string;
  segmen: string;
}

/** The names of a line, for screens that draw nothing. */
export interface JtmKatalog {
  id: string;
  penyulang: Teks;
  penyulangKey?: string;
  zona: Teks;
  segmen: Teks;
  up3: Teks;
  ulp: Teks;
}

/** One segment of a feeder, as the user's list holds it. */
export interface JtmLine extends JtmKatalog {
  konduktor: readonly string[];
  statusOperasi: Teks;
  jenisJalur: JenisJalur;
  /** From the feeder's start to the line's start and end. */
  dariPangkalMeter?: number;
  sampaiPangkalMeter?: number;
  /** 0 for the line with which the feeder starts. */
  kedalaman?: number;
  /** False when the parents can't be followed to the feeder's start. The distances are then lower bounds. */
  rantaiUtuh?: boolean;
  /** Null without a parent, and absent when the server sends no tree at all. */
  indukId?: Teks;
  /** 0 when the line starts at a pole of its parent. */
  urutanAwal: number;
  jumlahTiang: number;
  /** How many of its poles have no position. */
  tanpaKoordinat: number;
  panjangMeter: number;
  coords: readonly LatLng[];
}

/** One pole of a segment. Span and conductor are those of the wire that arrives at it. */
export interface JtmTiang {
  /** The id of this entry. The pole's own id is `tiangId`. */
  id: string;
  tiangId: string;
  /** 0 is the parent's pole at which a branch starts. */
  urutan: number;
  nomorTiang: string;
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

export interface BagianKonduktor extends Pick<JtmTiang, 'jenisKonduktor' | 'luasPenampang'> {
  /** The number of spans. */
  bentang: number;
  panjangMeter: number;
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

export interface JtmRiwayat {
  id: string;
  timestamp: string;
  userName?: Teks;
  byRole?: Teks;
  action?: Teks;
  meta?: {
    kind?: string;
    kode?: Teks;
    reason?: Teks;
    fields?: readonly string[];
    changes?: Readonly<Partial<Record<string, { before?: NilaiRiwayat; after?: NilaiRiwayat }>>>;
  } | null;
}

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

/** A unit in which the user may change the network. */
export interface WilayahTulis {
  up3Key: string;
  ulpKey: string;
  ulp?: Teks;
}

const teks = (nilai: unknown): Teks => (typeof nilai === 'string' || typeof nilai === 'number' ? String(nilai) : null);
const bilaAngka = (nilai: unknown) => (typeof nilai === 'number' ? nilai : undefined);

function rapikanNama(entri: PlainObject): JtmKatalog {
  return {
    id: teks(entri.id) ?? '',
    penyulang: teks(entri.penyulang),
    penyulangKey: typeof entri.penyulangKey === 'string' ? entri.penyulangKey : undefined,
    zona: teks(entri.zona),
    segmen: teks(entri.segmen),
    up3: teks(entri.up3),
    ulp: teks(entri.ulp),
  };
}

function rapikanLine(entri: PlainObject): JtmLine {
  const { konduktor, indukId, coords } = entri;
  return Object.assign(rapikanNama(entri), {
    konduktor: Array.isArray(konduktor)
      ? konduktor.filter((satu): satu is string => typeof satu === 'string' && !!satu)
      : [],
    statusOperasi: teks(entri.statusOperasi),
    jenisJalur: entri.jenisJalur === 'PERCABANGAN' ? ('PERCABANGAN' as const) : ('MAINLINE' as const),
    dariPangkalMeter: bilaAngka(entri.dariPangkalMeter),
    sampaiPangkalMeter: bilaAngka(entri.sampaiPangkalMeter),
    kedalaman: bilaAngka(entri.kedalaman),
    rantaiUtuh: typeof entri.rantaiUtuh === 'boolean' ? entri.rantaiUtuh : undefined,
    indukId: typeof indukId === 'string' || indukId === null ? indukId : undefined,
    urutanAwal: Number(entri.urutanAwal ?? 1),
    jumlahTiang: Number(entri.jumlahTiang ?? 0),
    tanpaKoordinat: Number(entri.tanpaKoordinat ?? 0),
    panjangMeter: Number(entri.panjangMeter ?? 0),
    coords: Array.isArray(coords) ? (coords as LatLng[]) : [],
  });
}

function rapikanDaftar<Hasil extends { id: string }>(daftar: unknown, rapikan: (entri: PlainObject) => Hasil): Hasil[] {
  if (!Array.isArray(daftar)) return [];
  return daftar
    .filter(isPlainObject)
    .map(rapikan)
    .filter(({ id }) => id !== '');
}

/** The server's list, or one read back from the file, as lines. Entries without an id are dropped. */
export const rapikanLines = (daftar: unknown): JtmLine[] => rapikanDaftar(daftar, rapikanLine);

export const rapikanKatalog = (daftar: unknown): JtmKatalog[] => rapikanDaftar(daftar, rapikanNama);

import { koordinatTerpakai, type LatLng } from '@/shared/geo/koordinat';
import { langkahDemiLangkah, petakanBertahap } from '@/shared/util/bertahap';
import type { PlainObject } from '@/shared/util/json';
import {
  angkaAtauNull,
  angkaLonggar,
  cacah,
  daftarDari,
  daftarTeks,
  sebagaiTeks,
  teksLonggar,
} from '@/shared/util/nilai';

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

const bilaAngka = (nilai: unknown) => angkaAtauNull(nilai) ?? undefined;

const adalahTitik = (titik: unknown): titik is LatLng => Array.isArray(titik) && koordinatTerpakai(titik[0], titik[1]);

/** Long lines have thousands of points, and copies of them only when one is broken. */
function titikDari(nilai: unknown): readonly LatLng[] {
  if (!Array.isArray(nilai)) return [];
  return nilai.every(adalahTitik) ? nilai : nilai.filter(adalahTitik);
}

function rapikanNama(entri: PlainObject): JtmKatalog {
  return {
    id: sebagaiTeks(entri.id),
    penyulang: teksLonggar(entri.penyulang),
    penyulangKey: typeof entri.penyulangKey === 'string' ? entri.penyulangKey : undefined,
    zona: teksLonggar(entri.zona),
    segmen: teksLonggar(entri.segmen),
    up3: teksLonggar(entri.up3),
    ulp: teksLonggar(entri.ulp),
  };
}

/** One line of the list. A segment's full record has the same members. */
export function rapikanLine(entri: PlainObject): JtmLine {
  const { konduktor, indukId, coords } = entri;
  return Object.assign(rapikanNama(entri), {
    konduktor: daftarTeks(konduktor).filter(Boolean),
    statusOperasi: teksLonggar(entri.statusOperasi),
    jenisJalur: entri.jenisJalur === 'PERCABANGAN' ? ('PERCABANGAN' as const) : ('MAINLINE' as const),
    dariPangkalMeter: bilaAngka(entri.dariPangkalMeter),
    sampaiPangkalMeter: bilaAngka(entri.sampaiPangkalMeter),
    kedalaman: bilaAngka(entri.kedalaman),
    rantaiUtuh: typeof entri.rantaiUtuh === 'boolean' ? entri.rantaiUtuh : undefined,
    indukId: typeof indukId === 'string' || indukId === null ? indukId : undefined,
    urutanAwal: angkaLonggar(entri.urutanAwal) ?? 1,
    jumlahTiang: cacah(entri.jumlahTiang),
    tanpaKoordinat: cacah(entri.tanpaKoordinat),
    panjangMeter: cacah(entri.panjangMeter),
    coords: titikDari(coords),
  });
}

const denganId = <Isi extends { id: string }>(isi: Isi): Isi | null => (isi.id === '' ? null : isi);

/** The server's list, or one read back from the file, as lines. Entries without an id are dropped. */
export const rapikanLines = (daftar: unknown): JtmLine[] => daftarDari(daftar, (entri) => denganId(rapikanLine(entri)));

/** Reads the list like `rapikanLines`, but in many small tasks: a company has thousands of lines. */
export async function bacaLines(daftar: unknown): Promise<JtmLine[]> {
  const semua: readonly unknown[] = Array.isArray(daftar) ? daftar : [];
  return (await langkahDemiLangkah(petakanBertahap(semua, (satu) => rapikanLines([satu])))).flat();
}

export const rapikanKatalog = (daftar: unknown): JtmKatalog[] =>
  daftarDari(daftar, (entri) => denganId(rapikanNama(entri)));

import { petakanBertahap, type Bertahap } from '@/shared/util/bertahap';

/** Pixels between lines that lie side by side. */
export const JARAK_OFFSET_GARIS = 4;

interface Geseran {
  /** To the right of the piece's own direction, in units of `JARAK_OFFSET_GARIS`. */
  geser: number;
  /** How many lines share the piece. */
  berimpit: number;
}

/** A stretch of a line, which ends where the next one begins. */
export interface RuasGaris extends Geseran {
  /** The places of its first and last point. */
  awal: number;
  akhir: number;
}

/** Each point as its two coordinates, in either order. */
type Garis = readonly (readonly [number, number])[];

/** A line's first passage over a segment. */
interface Lintasan {
  indeks: number;
  maju: boolean;
}

const SENDIRI: Geseran = { geser: 0, berimpit: 1 };

/**
 * Cuts lines where they begin or cease to share segments, so that the map can draw them side by side there. Gives the
 * stretches of each line, of which one with fewer than two points has none.
 */
export function* cariRuas(lines: readonly Garis[]): Bertahap<RuasGaris[][]> {
  const nomor = yield* nomoriTitikBersama(lines);
  const pelintas = yield* catatPelintas(nomor);

  return yield* petakanBertahap(nomor, (titik, indeks) => {
    const ruas: RuasGaris[] = [];
    let terakhir: RuasGaris | undefined;
    for (let ke = 1; ke < titik.length; ke += 1) {
      const letak = letakDi(pelintas, titik[ke - 1]!, titik[ke]!, indeks);
      if (terakhir && letak.geser === terakhir.geser && letak.berimpit === terakhir.berimpit) terakhir.akhir = ke;
      else ruas.push((terakhir = { awal: ke - 1, akhir: ke, ...letak }));
    }
    return ruas;
  });
}

/** For each point, 0 when nothing else comes there, otherwise a number of its own. */
function* nomoriTitikBersama(lines: readonly Garis[]): Bertahap<number[][]> {
  const kunci = yield* petakanBertahap(lines, (line) => line.map(kunciTitik));
  // Sorting numbers takes a fraction of the time that a `Map` of all points would.
  const urut = new Float64Array(kunci.reduce((banyak, titik) => banyak + titik.length, 0));
  let terisi = 0;
  for (const titik of kunci) {
    urut.set(titik, terisi);
    terisi += titik.length;
  }
  yield;
  urut.sort();
  yield;

  const nomor = new Map<number, number>();
  for (let ke = 1; ke < urut.length; ke += 1) {
    if (urut[ke] === urut[ke - 1]) nomor.set(urut[ke]!, ke);
  }
  return yield* petakanBertahap(kunci, (titik) => titik.map((satu) => nomor.get(satu) ?? 0));
}

/** A number that is equal for points which are the same to 5 decimals of a degree, about a metre. */
const kunciTitik = (titik: Garis[number]) => limaDesimal(titik[1]) * 2e8 + limaDesimal(titik[0]);

/** In hundred-thousandths of a degree. */
function limaDesimal(derajat: number): number {
  const skala = derajat * 1e5;
  const bulat = Math.round(skala);
  // Near a half, the multiplication may have rounded to the wrong side.
  const diTengah = Math.abs(skala - bulat) > 0.499999;
  return diTengah ? Math.round(Number(derajat.toFixed(5)) * 1e5) : bulat;
}

/** A segment's number, equal in both directions; 0 when no two lines can share it. Holds for 67 million points. */
const kunciSegmen = (a: number, b: number) => (a && b ? Math.min(a, b) * 2 ** 26 + Math.max(a, b) : 0);

/** Who passes each segment that several lines may share, in the order of the lines. */
function* catatPelintas(jalur: readonly (readonly number[])[]): Bertahap<Map<number, Lintasan[]>> {
  const pelintas = new Map<number, Lintasan[]>();
  yield* petakanBertahap(jalur, (titik, indeks) => {
    for (let ke = 1; ke < titik.length; ke += 1) {
      const dari = titik[ke - 1]!;
      const sampai = titik[ke]!;
      const kunci = kunciSegmen(dari, sampai);
      if (kunci === 0) continue;
      const lintasan = { indeks, maju: dari < sampai };
      const ada = pelintas.get(kunci);
      if (!ada) pelintas.set(kunci, [lintasan]);
      else if (ada.at(-1)!.indeks !== indeks) ada.push(lintasan);
    }
  });
  return pelintas;
}

/** Lines spread evenly around the segment. Whoever runs against the first of them has its right on the other side. */
function letakDi(pelintas: Map<number, Lintasan[]>, dari: number, sampai: number, indeks: number): Geseran {
  const kunci = kunciSegmen(dari, sampai);
  const bersama = kunci && pelintas.get(kunci);
  if (!bersama || bersama.length === 1) return SENDIRI;
  const urutan = bersama.findIndex((lintasan) => lintasan.indeks === indeks);
  const geser = urutan - (bersama.length - 1) / 2;
  const searah = dari < sampai === bersama[0]!.maju;
  return { geser: searah ? geser : -geser, berimpit: bersama.length };
}

import type { LngLat } from '@/platform/map/types';

/** Pixels between lines that lie side by side. */
export const JARAK_OFFSET_GARIS = 4;

interface Geseran {
  /** To the right of the piece's own direction, in units of `JARAK_OFFSET_GARIS`. */
  geser: number;
  /** How many lines share the piece. */
  berimpit: number;
}

export interface PotonganGaris extends Geseran {
  /** Which of the given lines it belongs to. */
  indeks: number;
  coords: LngLat[];
}

type Garis = readonly LngLat[];

/** A line's first passage over a segment. */
interface Lintasan {
  indeks: number;
  maju: boolean;
}

const SENDIRI: Geseran = { geser: 0, berimpit: 1 };

/**
 * Cuts lines where they begin or cease to share segments, so that the map can draw them side by side there. The pieces
 * of a line join up to the whole line.
 */
export function pecahGarisBerimpit(lines: readonly Garis[]): PotonganGaris[] {
  const nomor = nomoriTitikBersama(lines);
  const pelintas = catatPelintas(nomor);

  return lines.flatMap((line, indeks) => {
    const titik = nomor[indeks]!;
    const potongan: PotonganGaris[] = [];
    let awal = 0;
    let letak: Geseran | undefined;
    for (let ke = 1; ke < line.length; ke += 1) {
      const berikut = letakDi(pelintas, titik[ke - 1]!, titik[ke]!, indeks);
      if (letak && (berikut.geser !== letak.geser || berikut.berimpit !== letak.berimpit)) {
        potongan.push({ indeks, coords: line.slice(awal, ke), ...letak });
        awal = ke - 1;
      }
      letak = berikut;
    }
    if (letak) potongan.push({ indeks, coords: line.slice(awal), ...letak });
    return potongan;
  });
}

/** For each point, 0 when nothing else comes there, otherwise a number of its own. */
function nomoriTitikBersama(lines: readonly Garis[]): number[][] {
  const kunci = lines.map((line) => line.map(kunciTitik));
  // Sorting numbers takes a fraction of the time that a `Map` of all points would.
  const urut = new Float64Array(kunci.reduce((banyak, titik) => banyak + titik.length, 0));
  let terisi = 0;
  for (const titik of kunci) {
    urut.set(titik, terisi);
    terisi += titik.length;
  }
  urut.sort();

  const nomor = new Map<number, number>();
  for (let ke = 1; ke < urut.length; ke += 1) {
    if (urut[ke] === urut[ke - 1]) nomor.set(urut[ke]!, ke);
  }
  return kunci.map((titik) => titik.map((satu) => nomor.get(satu) ?? 0));
}

/** The same for points that are the same to 5 decimals of a degree, about a metre. */
const kunciTitik = (titik: LngLat) => limaDesimal(titik[1]) * 2e8 + limaDesimal(titik[0]);

/** In hundred-thousandths of a degree. */
function limaDesimal(derajat: number): number {
  const skala = derajat * 1e5;
  const bulat = Math.round(skala);
  // Near a half, the multiplication may have rounded to the wrong side.
  const diTengah = Math.abs(skala - bulat) > 0.499999;
  return diTengah ? Math.round(Number(derajat.toFixed(5)) * 1e5) : bulat;
}

/** The same in both directions; 0 when no two lines can share it. Holds for 67 million points. */
const kunciSegmen = (a: number, b: number) => (a && b ? Math.min(a, b) * 2 ** 26 + Math.max(a, b) : 0);

/** Who passes each segment that several lines may share, in the order of the lines. */
function catatPelintas(jalur: readonly (readonly number[])[]): Map<number, Lintasan[]> {
  const pelintas = new Map<number, Lintasan[]>();
  jalur.forEach((titik, indeks) => {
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

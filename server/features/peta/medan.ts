import { createHash } from 'node:crypto';

import { DAFTAR_ULP } from '../../demo/wilayah';

/** A place on the square world map, from 0 to 1 eastwards and southwards. */
export type Tempat = readonly [timur: number, selatan: number];

export function tempatDari([latitude, longitude]: readonly [number, number]): Tempat {
  const phi = (latitude * Math.PI) / 180;
  return [(longitude + 180) / 360, (1 - Math.log(Math.tan(phi) + 1 / Math.cos(phi)) / Math.PI) / 2];
}

/** One metre on that map, near the equator. */
export const METER = 1 / 40_075_000;

// Inside a test, each look-up of a global takes longer than what is done with it.
const { exp, floor, hypot, max, min } = Math;

/** The middles of the ULPs from west to east, as the highway passes them. */
export const KOTA = DAFTAR_ULP.map(({ pusat }) => tempatDari(pusat)).sort((a, b) => a[0] - b[0]);

const ACAK = createHash('sha512').update('medan').digest();
/** How far land reaches at least to both sides of the highway: a bit further than the feeders. */
const JANGKAUAN = 20_000 * METER;
/** The coarsest shapes are an eighth of the world wide. */
const TERBESAR = 3;

const acak = (x: number, y: number) => ACAK[(ACAK[(x + y * 7) & 63]! + x * 3 + y) & 63]! / 255;
const halus = (t: number) => t * t * (3 - 2 * t);

/** Smooth hills and valleys between 0 and 1, each one unit wide. */
export function bukit(x: number, y: number): number {
  const [kiri, atas] = [floor(x), floor(y)];
  const [kanan, bawah] = [halus(x - kiri), halus(y - atas)];
  const baris = (ke: number) => acak(kiri, ke) * (1 - kanan) + acak(kiri + 1, ke) * kanan;
  return baris(atas) * (1 - bawah) + baris(atas + 1) * bawah;
}

/** A sum of layers of hills around 0. Each layer is half as wide as the one before, and lower by a factor. */
function perbukitan(
  [timur, selatan]: Tempat,
  { dari, sampai, susut }: { dari: number; sampai: number; susut: number },
) {
  let tinggi = 0;
  let bobot = 1;
  for (let tingkat = dari; tingkat <= sampai; tingkat++) {
    tinggi += (bukit(timur * 2 ** tingkat + tingkat * 0.37, selatan * 2 ** tingkat + tingkat * 0.61) - 0.5) * bobot;
    bobot *= susut;
  }
  return tinggi;
}

function jarakKePoros([x, y]: Tempat): number {
  let terdekat = Infinity;
  for (let ke = 1; ke < KOTA.length; ke++) {
    const [[x1, y1], [x2, y2]] = [KOTA[ke - 1]!, KOTA[ke]!];
    const [dx, dy] = [x2 - x1, y2 - y1];
    const bagian = max(0, min(1, ((x - x1) * dx + (y - y1) * dy) / (dx * dx + dy * dy)));
    terdekat = min(terdekat, hypot(x - x1 - dx * bagian, y - y1 - dy * bagian));
  }
  return terdekat;
}

/** The height above the sea, with the details that show at a zoom. Water is where it is below 0. */
export function tinggiTanah(tempat: Tempat, zoom: number): number {
  const alami = perbukitan(tempat, { dari: TERBESAR, sampai: zoom + 4, susut: 0.78 });
  const tanjung = max(0, 0.45 + perbukitan(tempat, { dari: 9, sampai: max(9, min(15, zoom + 4)), susut: 0.55 }));
  return alami + exp(-((jarakKePoros(tempat) / (JANGKAUAN * (1 + tanjung * 2.2))) ** 2)) * 2;
}

/** Forest is where this is above 0. It gives way near the towns. */
export function lebatHutan(tempat: Tempat, zoom: number): number {
  const keKota = min(...KOTA.map(([x, y]) => hypot(x - tempat[0], y - tempat[1])));
  const alami = perbukitan(tempat, { dari: min(13, zoom + 3), sampai: min(19, zoom + 5), susut: 0.55 });
  return alami - 0.04 - exp(-((keKota / (2200 * METER)) ** 2));
}

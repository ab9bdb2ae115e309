import { createHash } from 'node:crypto';

import { DAFTAR_ULP } from '../../demo/wilayah';

/** A place on the square world map, from 0 to 1 eastwards and southwards. */
export type Tempat = [timur: number, selatan: number];

export function tempatDari([latitude, longitude]: readonly [number, number]): Tempat {
  const phi = (latitude * Math.PI) / 180;
  return [(longitude + 180) / 360, (1 - Math.log(Math.tan(phi) + 1 / Math.cos(phi)) / Math.PI) / 2];
}

// Inside a test, each look-up of a global takes longer than what is done with it.
const { exp, floor, hypot, min, PI, sin } = Math;

const ACAK = createHash('sha512').update('medan').digest();
const PUSAT = DAFTAR_ULP.map(({ pusat }) => tempatDari(pusat));
/** How far land reaches around the middle of each ULP: a bit further than its lines. */
const JANGKAUAN = 0.11 / 360;
/** The coarsest shapes are an eighth of the world wide. */
const TERBESAR = 3;

const acak = (x: number, y: number) => ACAK[(ACAK[(x + y * 7) & 63]! + x * 3 + y) & 63]! / 255;
const halus = (t: number) => t * t * (3 - 2 * t);

/** Smooth hills and valleys between 0 and 1, one unit wide. */
function bukit(x: number, y: number): number {
  const [kiri, atas] = [floor(x), floor(y)];
  const [kanan, bawah] = [halus(x - kiri), halus(y - atas)];
  const baris = (ke: number) => acak(kiri, ke) * (1 - kanan) + acak(kiri + 1, ke) * kanan;
  return baris(atas) * (1 - bawah) + baris(atas + 1) * bawah;
}

/** Layers of hills, each half as wide as the one before and a little lower; around 0. */
function perbukitan([timur, selatan]: Tempat, dari: number, sampai: number): number {
  let tinggi = 0;
  for (let tingkat = dari; tingkat <= sampai; tingkat++) {
    tinggi += (bukit(timur * 2 ** tingkat, selatan * 2 ** tingkat) - 0.5) * 0.8 ** (tingkat - dari);
  }
  return tinggi;
}

/** Height above the sea, which is where it's below 0, with the details that show at a zoom. */
export function tinggiTanah(tempat: Tempat, zoom: number): number {
  const jarak = min(...PUSAT.map(([x, y]) => hypot(x - tempat[0], y - tempat[1])));
  return perbukitan(tempat, TERBESAR, zoom + 4) + exp(-((jarak / JANGKAUAN) ** 2)) * 2;
}

/** Forest is where it's above 0. */
export const lebatHutan = (tempat: Tempat, zoom: number) => perbukitan(tempat, 10, Math.max(12, zoom + 2)) - 0.4;

/** How far a road that would be straight bends to the side where it passes a place, in parts of the world. */
export function lengkungJalan(sepanjang: number, zoom: number): number {
  let lengkung = 0;
  for (let tingkat = 6; tingkat <= zoom + 1; tingkat++) {
    lengkung += (0.03 * sin(2 * PI * (sepanjang * 2 ** tingkat) + tingkat * 2)) / 2 ** tingkat;
  }
  return lengkung;
}

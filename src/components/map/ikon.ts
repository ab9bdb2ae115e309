import { ingat } from '@/shared/util/ingat';

import { rasterIkon, warnai, type Gambar, type Warna } from './ikon-raster';

type Titik = readonly [x: number, y: number];

const WARNA_BAWAAN: Warna = [0, 102, 204, 1];
const PUTIH: Warna = [255, 255, 255, 1];
const GELAP: Warna = [17, 24, 39, 1];
const TEPI_WO: Warna = [17, 24, 39, 0.55];

function uraiHeksadesimal(warna: string): Warna | null {
  let digit = /^#([0-9a-f]{3,8})$/i.exec(warna)?.[1] ?? '';
  if (digit.length <= 4) digit = digit.replace(/./g, '$&$&');
  if (digit.length !== 6 && digit.length !== 8) return null;
  const kanal = (mulai: number) => parseInt(digit.slice(mulai, mulai + 2), 16);
  return [kanal(0), kanal(2), kanal(4), digit.length === 8 ? kanal(6) / 255 : 1];
}

function uraiRgb(warna: string): Warna | null {
  const angka = /^rgba?\(([^)]*)\)/.exec(warna)?.[1]?.split(',').map(parseFloat) ?? [];
  const [merah = NaN, hijau = NaN, biru = NaN, alfa = NaN] = angka;
  if (![merah, hijau, biru].every(Number.isFinite)) return null;
  return [merah, hijau, biru, Number.isFinite(alfa) ? alfa : 1];
}

/** Parses a colour. One that can't be parsed becomes the default blue. */
export const uraiWarna = (warna: string): Warna => uraiHeksadesimal(warna) ?? uraiRgb(warna) ?? WARNA_BAWAAN;

/** How far a point is from a line through these points. */
export function jarakTepi(titik: readonly Titik[], x: number, y: number, tertutup: boolean): number {
  let terdekat = Infinity;
  let dari = titik[tertutup ? titik.length - 1 : 0]!;
  for (const sampai of titik) {
    const dx = sampai[0] - dari[0];
    const dy = sampai[1] - dari[1];
    const panjang = dx * dx + dy * dy;
    const letak = panjang === 0 ? 0 : ((x - dari[0]) * dx + (y - dari[1]) * dy) / panjang;
    const t = letak < 0 ? 0 : letak > 1 ? 1 : letak;
    const sisaX = x - dari[0] - t * dx;
    const sisaY = y - dari[1] - t * dy;
    const jarak = sisaX * sisaX + sisaY * sisaY;
    if (jarak < terdekat) terdekat = jarak;
    dari = sampai;
  }
  return Math.sqrt(terdekat);
}

export function dalamPoligon(titik: readonly Titik[], x: number, y: number): boolean {
  let dalam = false;
  let dari = titik[titik.length - 1]!;
  for (const sampai of titik) {
    const melintas = sampai[1] > y !== dari[1] > y;
    if (melintas && x < ((dari[0] - sampai[0]) * (y - sampai[1])) / (dari[1] - sampai[1]) + sampai[0]) dalam = !dalam;
    dari = sampai;
  }
  return dalam;
}

const UKURAN_GARDU = 17;
const UKURAN_WO = 20;

/** Both symbols are drawn on a grid of 24 units. */
const KISI_GARDU = 24 / UKURAN_GARDU;
const KISI_WO = 24 / 11;

const SEGITIGA: readonly Titik[] = [
  [12, 2.5],
  [22, 20.5],
  [2, 20.5],
];
const KILAT: readonly Titik[] = [
  [12.38, 11.2],
  [8.58, 15.76],
  [12, 15.76],
  [11.62, 18.8],
  [15.42, 14.24],
  [12, 14.24],
];
const TEPI_KILAT = 0.38;
const TEPI_SEGITIGA = 0.65;

/** Below 0 inside. Beyond the limit only the distance to the box around it, which is quicker to tell. */
function jarakKeKilat(u: number, v: number, batas: number): number {
  const kotak = Math.hypot(Math.max(8.58 - u, 0, u - 15.42), Math.max(11.2 - v, 0, v - 18.8));
  if (kotak > batas) return kotak;
  const tepi = jarakTepi(KILAT, u, v, true);
  return dalamPoligon(KILAT, u, v) ? -tepi : tepi;
}

/** A bolt in a triangle, the sign for high voltage. */
const gambarGardu: Gambar = (x, y, radius) => {
  const u = x * KISI_GARDU;
  const v = y * KISI_GARDU;
  const pita = radius * KISI_GARDU;
  const kilat = jarakKeKilat(u, v, TEPI_KILAT + pita);
  if (kilat <= TEPI_KILAT - pita) return PUTIH;
  if (kilat <= TEPI_KILAT + pita) return 'campur';
  const tepi = jarakTepi(SEGITIGA, u, v, true);
  if (tepi <= TEPI_SEGITIGA - pita) return GELAP;
  if (tepi <= TEPI_SEGITIGA + pita) return 'campur';
  return dalamPoligon(SEGITIGA, u, v) ? 'isi' : null;
};

const CENTANG: readonly Titik[] = [
  [8.5, 13],
  [11, 15.5],
  [15.5, 10.5],
];
const TEBAL_GARIS = 1.3;

/**
 * The distance to the outline of a rectangle with rounded corners. `dx` and `dy` say how far the point lies beyond the ends
 * of the straight edges, and are negative beside them.
 */
function jarakKeKotak(dx: number, dy: number, sudut: number): number {
  return Math.abs(Math.hypot(Math.max(dx, 0), Math.max(dy, 0)) + Math.min(Math.max(dx, dy), 0) - sudut);
}

/** The distance to the nearest stroke of a clipboard with a tick. */
function jarakKePapan(u: number, v: number): number {
  const papan = jarakKeKotak(Math.abs(u - 12) - 5, Math.abs(v - 12.5) - 6.5, 2);
  const penjepit = jarakKeKotak(Math.abs(u - 12) - 3, Math.abs(v - 4.5) - 1.5, 0);
  return Math.min(papan, penjepit, jarakTepi(CENTANG, u, v, false));
}

/** A clipboard on a disc with a white and a dark rim. */
const gambarWo: Gambar = (x, y, radius) => {
  const d = Math.hypot(x - 10, y - 10);
  if (d > 10 + radius) return null;
  if (d > 10 - radius) return 'campur';
  if (d > 9 + radius) return TEPI_WO;
  if (d > 9 - radius) return 'campur';
  if (d > 7.5 + radius) return PUTIH;
  if (d > 7.5 - radius) return 'campur';
  const pita = radius * KISI_WO;
  const goresan = jarakKePapan((x - 4.5) * KISI_WO, (y - 4.5) * KISI_WO);
  if (goresan <= TEBAL_GARIS - pita) return PUTIH;
  return goresan > TEBAL_GARIS + pita ? 'isi' : 'campur';
};

const raster = ingat((jenis: 'gardu' | 'wo') =>
  jenis === 'gardu' ? rasterIkon(UKURAN_GARDU, gambarGardu) : rasterIkon(UKURAN_WO, gambarWo),
);

/** The picture for "ikon-g-" (a substation) or "ikon-w-" (a work order) with a colour behind it. */
export const ikonDataUrl = ingat((id: string) =>
  warnai(raster(id.startsWith('ikon-g-') ? 'gardu' : 'wo'), uraiWarna(id.slice(7))),
);

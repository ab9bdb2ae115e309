import { kodePng } from './png';

/** Channels from 0 to 255, alpha from 0 to 1. */
export type Warna = readonly [merah: number, hijau: number, biru: number, alfa: number];

/** Null outside the symbol, "isi" where the marker's own colour goes, "campur" where a radius reaches several. */
type Bahan = Warna | null | 'isi' | 'campur';

/** Gives a symbol's colour at a point, for a circle of this radius around it. */
export type Gambar = (x: number, y: number, radius: number) => Bahan;

/** Pixels per unit on the screen, so that symbols are sharp on any phone. */
const SKALA = 3;
/** Samples per pixel in each direction. */
const SAMPEL = 4;
/** From a pixel's centre to its farthest sample, with something to spare. */
const RADIUS_PIKSEL = 0.125 * Math.SQRT2 * 1.02;

export interface Raster {
  sisi: number;
  /** For each pixel the sum of its fixed colours, each channel times alpha, and of their alphas. */
  tetap: Float64Array;
  /** How many of each pixel's samples take the marker's colour. */
  isi: Uint8Array;
}

/**
 * Looks at each pixel in 16 places, which makes edges smooth, or only once where all of it has one colour. Still, this is
 * the slow part, so it's done once for all colours of a symbol.
 */
export function rasterIkon(ukuran: number, gambar: Gambar): Raster {
  const sisi = ukuran * SKALA;
  const tetap = new Float64Array(sisi * sisi * 4);
  const isi = new Uint8Array(sisi * sisi);

  const catat = (piksel: number, bahan: Bahan, sampel: number) => {
    if (bahan === 'isi') isi[piksel]! += sampel;
    else if (bahan && bahan !== 'campur') {
      const alfa = bahan[3] * sampel;
      for (let kanal = 0; kanal < 3; kanal += 1) tetap[piksel * 4 + kanal]! += bahan[kanal]! * alfa;
      tetap[piksel * 4 + 3]! += alfa;
    }
  };

  for (let piksel = 0; piksel < isi.length; piksel += 1) {
    const x = (piksel % sisi) / SKALA;
    const y = Math.floor(piksel / sisi) / SKALA;
    const bahan = gambar(x + 0.5 / SKALA, y + 0.5 / SKALA, RADIUS_PIKSEL);
    if (bahan !== 'campur') catat(piksel, bahan, SAMPEL ** 2);
    else {
      for (let ke = 0; ke < SAMPEL ** 2; ke += 1) {
        const geserX = ((ke % SAMPEL) + 0.5) / SAMPEL / SKALA;
        const geserY = (Math.floor(ke / SAMPEL) + 0.5) / SAMPEL / SKALA;
        catat(piksel, gambar(x + geserX, y + geserY, 0), 1);
      }
    }
  }
  return { sisi, tetap, isi };
}

/** Returns the picture as a "data:" address. */
export function warnai({ sisi, tetap, isi }: Raster, [merah, hijau, biru, alfa]: Warna): string {
  // Clamped, since a colour may have been written with channels beyond 255.
  const piksel = new Uint8ClampedArray(tetap.length);
  for (let ke = 0; ke < isi.length; ke += 1) {
    const bagian = isi[ke]! * alfa;
    const letak = ke * 4;
    const jumlah = tetap[letak + 3]! + bagian;
    if (jumlah === 0) continue;
    piksel[letak] = Math.round((tetap[letak]! + merah * bagian) / jumlah);
    piksel[letak + 1] = Math.round((tetap[letak + 1]! + hijau * bagian) / jumlah);
    piksel[letak + 2] = Math.round((tetap[letak + 2]! + biru * bagian) / jumlah);
    piksel[letak + 3] = Math.round((jumlah / SAMPEL ** 2) * 255);
  }
  return `data:image/png;base64,${keBase64(kodePng(sisi, sisi, piksel))}`;
}

function keBase64(bytes: Uint8Array): string {
  let teks = '';
  for (let mulai = 0; mulai < bytes.length; mulai += 4096) {
    teks += String.fromCharCode(...bytes.subarray(mulai, mulai + 4096));
  }
  return btoa(teks);
}

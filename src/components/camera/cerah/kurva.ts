/** How many pixels have each luma, from 0 to 255. */
export type Histogram = Uint32Array;

/** Each from 0 to 1. */
export interface TandaCerah {
  /** Most of the photo is dark. */
  gelap: number;
  /** Nothing in it is bright. */
  redup: number;
  /** Much shadow in front of a bright sky. */
  backlight: number;
  /** The strongest of the three. */
  kekuatan: number;
}

export interface KurvaCerah {
  gain: number;
  gamma: number;
}

const SASARAN_TERANG = 0.96;
const SASARAN_TENGAH = 0.4;
const GAIN_MAKS = 1.35;
const GAMMA_MIN = 0.78;

/** Counts the pixels by their luma. Each pixel has four bytes: red, green, blue and alpha. */
export function histogramLuma(bytes: Uint8Array): Histogram {
  const histogram = new Uint32Array(256);
  for (let i = 0; i + 3 < bytes.length; i += 4) {
    histogram[Math.min(255, Math.round(0.299 * bytes[i]! + 0.587 * bytes[i + 1]! + 0.114 * bytes[i + 2]!))]!++;
  }
  return histogram;
}

/** Goes smoothly from 0 at `dari` to 1 at `ke`, which may be the smaller of the two. */
function tangga(dari: number, ke: number, x: number): number {
  const t = Math.min(1, Math.max(0, (x - dari) / (ke - dari)));
  return t * t * (3 - 2 * t);
}

/** Sums the pixels, each with the weight that `bobot` gives for its luma from 0 to 1. */
function jumlah(histogram: Histogram, bobot: (luma: number) => number = () => 1): number {
  return histogram.reduce((total, banyak, luma) => total + banyak * bobot(luma / 255), 0);
}

function persentil(histogram: Histogram, bagian: number): number {
  const sasaran = jumlah(histogram) * bagian;
  let berjalan = 0;
  const luma = histogram.findIndex((banyak) => (berjalan += banyak) >= sasaran);
  return luma < 0 ? 1 : luma / 255;
}

/** Null for a photo without pixels. */
export function hitungTandaCerah(histogram: Histogram): TandaCerah | null {
  const total = jumlah(histogram);
  if (total === 0) return null;
  const gelap = tangga(0.24, 0.12, persentil(histogram, 0.5));
  const redup = tangga(0.72, 0.5, persentil(histogram, 0.99));
  const bayangan = jumlah(histogram, (luma) => tangga(0.28, 0.12, luma)) / total;
  const sorotan = jumlah(histogram, (luma) => tangga(0.72, 0.88, luma)) / total;
  const backlight = tangga(0.35, 0.7, bayangan) * tangga(0.04, 0.1, sorotan);
  return { gelap, redup, backlight, kekuatan: Math.max(gelap, redup, backlight) };
}

/** The gain raises the highlights, then the gamma lifts the middle tones. Null when nobody would see a difference. */
export function hitungKurvaCerah(histogram: Histogram): KurvaCerah | null {
  const kekuatan = hitungTandaCerah(histogram)?.kekuatan;
  if (!kekuatan) return null;
  const p99 = persentil(histogram, 0.99);
  const gainPenuh = p99 > 0 ? Math.min(GAIN_MAKS, Math.max(1, SASARAN_TERANG / p99)) : 1;
  const tengah = persentil(histogram, 0.5) * gainPenuh;
  const perluDiangkat = tengah > 0 && tengah < SASARAN_TENGAH;
  const gammaPenuh = perluDiangkat ? Math.max(GAMMA_MIN, Math.log(SASARAN_TENGAH) / Math.log(tengah)) : 1;
  const gain = 1 + kekuatan * (gainPenuh - 1);
  const gamma = 1 - kekuatan * (1 - gammaPenuh);
  return gain < 1.03 && gamma > 0.97 ? null : { gain, gamma };
}

import { type Corak } from './corak';
import { bukit, lebatHutan, tinggiTanah } from './medan';

export type AlamatTile = [z: number, x: number, y: number];

export const SISI = 256;
/** The land is measured every so many pixels, and interpolated between. */
const LANGKAH = 8;
const LEBAR_KISI = SISI / LANGKAH + 1;

// Inside a test, each look-up of a global takes longer than what is done with it.
const { abs, floor, max, min } = Math;

/** The ground of a tile, with four bytes for each pixel: water, open land and forest with smooth edges. */
export function pikselTanah(alamat: AlamatTile, corak: Corak): Uint8Array {
  const [darat, hutan] = [ukur(alamat, tinggiTanah), ukur(alamat, lebatHutan)];
  const [air, tanah, daun] = [corak.air, corak.tanah, corak.hutan].map((hex) => Buffer.from(hex.slice(1), 'hex')) as [
    Buffer,
    Buffer,
    Buffer,
  ];
  const rgba = new Uint8ClampedArray(SISI * SISI * 4).fill(255);
  for (let baris = 0; baris < SISI; baris++) {
    for (let kolom = 0; kolom < SISI; kolom++) {
      const bagianDarat = bagianPositif(darat, kolom, baris);
      const bagianHutan = bagianPositif(hutan, kolom, baris);
      const terang = corak.belang ? 1 + corak.belang * belang(alamat[1] * SISI + kolom, alamat[2] * SISI + baris) : 1;
      for (let kanal = 0; kanal < 3; kanal++) {
        const daratan = (tanah[kanal]! + (daun[kanal]! - tanah[kanal]!) * bagianHutan) * terang;
        rgba[(baris * SISI + kolom) * 4 + kanal] = air[kanal]! + (daratan - air[kanal]!) * bagianDarat;
      }
    }
  }
  return new Uint8Array(rgba.buffer);
}

/** Around 0: fields, bushes and crowns of trees. */
const belang = (x: number, y: number) =>
  (bukit(x / 47, y / 47) + bukit((x + y) / 19, (y - x) / 19)) * 0.3 + bukit(x / 3.1, y / 3.1) * 0.4 - 0.5;

function ukur([z, x, y]: AlamatTile, sifat: typeof tinggiTanah): Float64Array {
  return Float64Array.from({ length: LEBAR_KISI ** 2 }, (_, ke) => {
    const [kolom, baris] = [ke % LEBAR_KISI, floor(ke / LEBAR_KISI)];
    return sifat([(x + kolom / (LEBAR_KISI - 1)) / 2 ** z, (y + baris / (LEBAR_KISI - 1)) / 2 ** z], z);
  });
}

/** How much of a pixel lies where the measured value is above 0, judged by the value and its slope. */
function bagianPositif(kisi: Float64Array, kolom: number, baris: number): number {
  const awal = floor(baris / LANGKAH) * LEBAR_KISI + floor(kolom / LANGKAH);
  const kanan = (kolom % LANGKAH) / LANGKAH;
  const bawah = (baris % LANGKAH) / LANGKAH;
  const keKanan = kisi[awal + 1]! - kisi[awal]!;
  const atas = kisi[awal]! + keKanan * kanan;
  const dasar = kisi[awal + LEBAR_KISI]! * (1 - kanan) + kisi[awal + LEBAR_KISI + 1]! * kanan;
  const lereng = (abs(keKanan) + abs(dasar - atas)) / LANGKAH + 1e-12;
  return max(0, min(1, 0.5 + (atas + (dasar - atas) * bawah) / lereng));
}

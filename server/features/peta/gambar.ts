import { png } from '../../core/png';
import { DAFTAR_ULP, type Titik } from '../../demo/wilayah';
import { titikTeks } from './huruf';
import { lebatHutan, lengkungJalan, type Tempat, tempatDari, tinggiTanah } from './medan';

export type AlamatTile = [z: number, x: number, y: number];

// Inside a test, each look-up of a global takes longer than what is done with it.
const { abs, floor, max, min, round } = Math;

const SISI = 256;
/** The land is measured every so many pixels, and is smooth between. */
const LANGKAH = 8;

/** What a tile is painted with, as numbers of the colours below. */
const CAT = { air: 0, pantai: 1, tanah: 2, hutan: 3, tepiJalan: 4, jalan: 5, jalanBesar: 6, kisi: 7, teks: 8 };
const WARNA = {
  jalan: ['aad3df', 'f5e9c6', 'f2efe9', 'c8dfb0', 'cfc8bd', 'ffffff', 'fcd6a4', 'b9b3a9', '5b5750'],
  satelit: ['16384a', 'a79b78', '5d6b45', '34502f', '4d5440', '8f8b7c', 'b5ad98', '7d8a72', 'dfe5d6'],
  terang: ['cdd3d6', 'e2e2df', 'ebebe9', 'e1e5df', 'dadad8', 'fafafa', 'ffffff', 'c9c9c7', '8a8a88'],
  gelap: ['22252a', '3a3b3e', '424347', '3b403d', '37383b', '55565b', '66676c', '5a5b60', '9b9ca1'],
};

/** Land, sea, forests and a net of roads that gets finer with each zoom. */
export function gambarTile(alamat: AlamatTile, corak: keyof typeof WARNA): Buffer {
  const [z, x, y] = alamat;
  const piksel = new Uint8Array(SISI * SISI);
  const tinggi = ukur(alamat, tinggiTanah);
  const hutan = ukur(alamat, lebatHutan);
  // Roads are straight on a map that bends them; here it's bent back, column by column and row by row.
  const bengkok = (awal: number) =>
    Float64Array.from({ length: SISI }, (_, n) => lengkungJalan((awal + n / SISI) / 2 ** z, z) * 2 ** z);
  const [tiapKolom, tiapBaris] = [bengkok(x), bengkok(y)];
  for (let baris = 0; baris < SISI; baris++) {
    for (let kolom = 0; kolom < SISI; kolom++) {
      const nomor = baris * SISI + kolom;
      piksel[nomor] = alas(tinggi[nomor]!, hutan[nomor]!);
      if (piksel[nomor] <= CAT.pantai) continue;
      const jalan = jalanDi(kolom / SISI + tiapBaris[baris]!, baris / SISI + tiapKolom[kolom]!);
      if (jalan === CAT.jalanBesar || (jalan && piksel[nomor] === CAT.tanah)) piksel[nomor] = jalan;
    }
  }
  for (let n = 0; n < SISI; n += 2) piksel[n] = piksel[n * SISI] = CAT.kisi;
  tulis(piksel, alamat.join('/'), [5, 5], { teks: CAT.teks });
  if (corak === 'jalan') tulisNama(piksel, alamat, { teks: CAT.teks, tepi: CAT.jalan });
  return png(SISI, piksel, WARNA[corak]);
}

/** Only names of places, to be laid over a tile without them. */
export function gambarNama(alamat: AlamatTile, warna: { teks: string; tepi: string }): Buffer {
  const piksel = new Uint8Array(SISI * SISI);
  tulisNama(piksel, alamat, { teks: 1, tepi: 2 });
  return png(SISI, piksel, ['000000', warna.teks, warna.tepi], { firstIsClear: true });
}

function alas(tinggi: number, hutan: number): number {
  if (tinggi < 0) return CAT.air;
  if (tinggi < 0.02) return CAT.pantai;
  return hutan > 0 ? CAT.hutan : CAT.tanah;
}

/** For each pixel. Measured at few of them, and in between by the distance to those. */
function ukur([z, x, y]: AlamatTile, sifat: typeof tinggiTanah): Float64Array {
  const lebar = SISI / LANGKAH + 1;
  const diukur = Float64Array.from({ length: lebar * lebar }, (_, ke) => {
    const [kolom, baris] = [ke % lebar, floor(ke / lebar)];
    return sifat([(x + kolom / (lebar - 1)) / 2 ** z, (y + baris / (lebar - 1)) / 2 ** z], z);
  });
  const hasil = new Float64Array(SISI * SISI);
  for (let nomor = 0; nomor < hasil.length; nomor++) {
    const kolom = (nomor % SISI) / LANGKAH;
    const baris = floor(nomor / SISI) / LANGKAH;
    const awal = floor(baris) * lebar + floor(kolom);
    const [kanan, bawah] = [kolom % 1, baris % 1];
    const atas = diukur[awal]! * (1 - kanan) + diukur[awal + 1]! * kanan;
    const dasar = diukur[awal + lebar]! * (1 - kanan) + diukur[awal + lebar + 1]! * kanan;
    hasil[nomor] = atas * (1 - bawah) + dasar * bawah;
  }
  return hasil;
}

/** A large road at each whole number, three small ones between; 0 where there is none. */
function jalanDi(timur: number, selatan: number): number {
  const besar = min(jarak(timur, 1), jarak(selatan, 1));
  if (besar < 2.5) return CAT.jalanBesar;
  const kecil = min(jarak(timur, 4), jarak(selatan, 4));
  if (kecil < 1.5) return CAT.jalan;
  return besar < 3.5 || kecil < 2.5 ? CAT.tepiJalan : 0;
}

/** In pixels, to the nearest of so many lines in a tile. */
const jarak = (n: number, rapat: number) => abs(n * rapat - round(n * rapat)) * (SISI / rapat);

interface Tinta {
  teks: number;
  tepi?: number;
}

function tulisNama(piksel: Uint8Array, [z, x, y]: AlamatTile, tinta: Tinta) {
  const tulisDi = (nama: string, pusat: Titik) => {
    const [timur, selatan] = tempatDari(pusat).map((n) => n * 2 ** z) as Tempat;
    const ujung: Tempat = [round((timur - x) * SISI) - nama.length * 3, round((selatan - y) * SISI) - 12];
    tulis(piksel, nama, ujung, tinta);
  };
  if (z >= 10) DAFTAR_ULP.forEach(({ ulp, pusat }) => tulisDi(ulp, pusat));
  else if (z >= 7) new Map(DAFTAR_ULP.map((ulp) => [ulp.up3, ulp.pusat])).forEach((pusat, up3) => tulisDi(up3, pusat));
}

/** Letters beyond the tile's edge are left out: they stand on its neighbour. */
function tulis(piksel: Uint8Array, teks: string, [kiri, atas]: Tempat, { teks: warna, tepi }: Tinta) {
  const titik = titikTeks(teks).map(([x, y]): Tempat => [kiri + x, atas + y]);
  const isi = ([x, y]: Tempat, tebal: number, nomor: number) => {
    for (let baris = max(0, y - tebal); baris <= min(SISI - 1, y + tebal); baris++) {
      for (let kolom = max(0, x - tebal); kolom <= min(SISI - 1, x + tebal); kolom++) {
        piksel[baris * SISI + kolom] = nomor;
      }
    }
  };
  if (tepi !== undefined) titik.forEach((satu) => isi(satu, 1, tepi));
  titik.forEach((satu) => isi(satu, 0, warna));
}

/*
 * Paints rectangles into a buffer with one palette index per pixel, then packs it as a PNG. Shapes
 * are measured in hundredths of the width, so the same numbers serve any width, and the picture is
 * 75 units high. Later shapes cover earlier ones, so the order runs from back to front.
 */
import { png } from '../../core/png';
import { titikTeks } from '../peta/huruf';

const WARNA = {
  langit: 'b9d6ea',
  tanah: '86a56c',
  kayu: '6b5f55',
  daun: '3f7040',
  logam: '9aa3ab',
  gelap: '2b3036',
  putih: 'f4f6f8',
};
/**
 * A pixel holds a position in this list, so the palette given to `png` must keep the same order.
 */
const NAMA_WARNA = Object.keys(WARNA);

type Isi = (x: number, y: number, lebar: number, tinggi: number, warna: keyof typeof WARNA) => void;

/**
 * Stands for a photo from the field: a pole with its transformer, a tree that reaches into the line until it has been
 * pruned, and two lines of text.
 */
export function gambarFoto(teks: readonly string[], lebar: number): Buffer {
  const tinggi = Math.round(lebar * 0.75);
  const piksel = new Uint8Array(lebar * tinggi);
  // Everything is measured in hundredths of the width.
  const isi: Isi = (x, y, panjang, ke, warna) => {
    // At a width of 200, 34 becomes pixel 68. The limits keep an overhanging shape from running
    // into the next row.
    const tepi = (n: number, batas: number) => Math.min(batas, Math.max(0, Math.round((n * lebar) / 100)));
    for (let baris = tepi(y, tinggi); baris < tepi(y + ke, tinggi); baris++) {
      const awal = baris * lebar;
      piksel.fill(NAMA_WARNA.indexOf(warna), awal + tepi(x, lebar), awal + tepi(x + panjang, lebar));
    }
  };

  isi(0, 0, 100, 75, 'langit');
  isi(0, 48, 100, 27, 'tanah');
  gambarTiang(isi);
  gambarPohon(isi, teks.some((baris) => baris.includes('sebelum')) ? 11 : 5);
  isi(0, 57, 100, 18, 'gelap');
  teks.forEach((baris, ke) => {
    for (const [x, y] of titikTeks(baris)) isi(3 + x * 0.72, 59.5 + ke * 8 + y * 0.72, 0.72, 0.72, 'putih');
  });
  return png(lebar, piksel, Object.values(WARNA));
}

function gambarTiang(isi: Isi) {
  for (const y of [10, 12, 14]) isi(0, y, 100, 0.5, 'gelap');
  isi(34, 7, 3, 48, 'kayu');
  isi(26, 15, 19, 1.5, 'kayu');
  isi(30, 24, 11, 12, 'logam');
}

function gambarPohon(isi: Isi, jariJari: number) {
  const [tengah, tanah] = [74, 52];
  // Radius 11 puts the top at 8, above the wires at 10 to 14; radius 5 puts it at 32, well below
  // them.
  const puncak = tanah - jariJari * 4;
  isi(tengah - 1.5, puncak + jariJari, 3, tanah - puncak - jariJari, 'kayu');
  // Strips of 0.3 at steps of 0.25 overlap, which leaves no gaps in the crown.
  for (let y = -jariJari; y < jariJari; y += 0.25) {
    const setengah = Math.sqrt(jariJari ** 2 - y ** 2) * 1.3;
    isi(tengah - setengah, puncak + jariJari + y, setengah * 2, 0.3, 'daun');
  }
}

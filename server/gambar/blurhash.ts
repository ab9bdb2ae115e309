import { type Ukuran } from './lukis';

const ANGKA_83 = '0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz#$%*+,-.:;=?@[]^_{|}~';
/** How many waves describe the picture in each direction. */
const KOMPONEN = 4;

type Rgb = [number, number, number];

/** The placeholder text of a small picture, given as four bytes for each pixel. */
export function blurhash(rgba: Uint8Array, ukuran: Ukuran): string {
  const [rata, ...gelombang] = Array.from({ length: KOMPONEN ** 2 }, (_, ke) =>
    faktor(rgba, ukuran, [ke % KOMPONEN, Math.floor(ke / KOMPONEN)]),
  );
  const terbesar = batasi(Math.max(...gelombang.flat().map(Math.abs)) * 166 - 0.5, 82);
  const tingkat = (nilai: number) =>
    batasi(Math.sign(nilai) * Math.sqrt((Math.abs(nilai) * 166) / (terbesar + 1)) * 9 + 9.5, 18);
  return [
    basis83((KOMPONEN - 1) * 10, 1),
    basis83(terbesar, 1),
    basis83(
      rata!.reduce((jumlah, nilai) => jumlah * 256 + keSrgb(nilai), 0),
      4,
    ),
    ...gelombang.map((rgb) =>
      basis83(
        rgb.reduce((jumlah, nilai) => jumlah * 19 + tingkat(nilai), 0),
        2,
      ),
    ),
  ].join('');
}

function faktor(rgba: Uint8Array, { lebar, tinggi }: Ukuran, [i, j]: [number, number]): Rgb {
  const jumlah: Rgb = [0, 0, 0];
  const skala = (i + j === 0 ? 1 : 2) / (lebar * tinggi);
  for (let y = 0; y < tinggi; y++) {
    for (let x = 0; x < lebar; x++) {
      const bobot = skala * Math.cos((Math.PI * i * x) / lebar) * Math.cos((Math.PI * j * y) / tinggi);
      for (const kanal of [0, 1, 2] as const) jumlah[kanal] += bobot * LINEAR[rgba[(y * lebar + x) * 4 + kanal]!]!;
    }
  }
  return jumlah;
}

const LINEAR = Array.from({ length: 256 }, (_, byte) =>
  byte <= 10 ? byte / 255 / 12.92 : ((byte / 255 + 0.055) / 1.055) ** 2.4,
);

const keSrgb = (nilai: number) =>
  batasi((nilai <= 0.0031308 ? nilai * 12.92 : 1.055 * nilai ** (1 / 2.4) - 0.055) * 255 + 0.5, 255);

const batasi = (nilai: number, max: number) => Math.max(0, Math.min(max, Math.floor(nilai)));

const basis83 = (nilai: number, panjang: number) =>
  Array.from({ length: panjang }, (_, ke) => ANGKA_83[Math.floor(nilai / 83 ** (panjang - ke - 1)) % 83]).join('');

import { crc32 } from '@/shared/util/crc32';

const TANDA_PNG = [137, 80, 78, 71, 13, 10, 26, 10];
/** 8 bits a channel, red, green, blue and alpha, not interlaced. */
const FORMAT_RGBA = [8, 6, 0, 0, 0];

const BLOK_TERBESAR = 65_535;
const MODULUS_ADLER = 65_521;
/** So many bytes can be added up before the second sum outgrows 31 bits. */
const ADLER_SEKALIGUS = 3800;

function adler32(data: Uint8Array): number {
  let a = 1;
  let b = 0;
  for (let ke = 0; ke < data.length;) {
    const berhenti = Math.min(ke + ADLER_SEKALIGUS, data.length);
    for (; ke < berhenti; ke += 1) {
      a += data[ke]!;
      b += a;
    }
    a %= MODULUS_ADLER;
    b %= MODULUS_ADLER;
  }
  return (b << 16) | a;
}

const bigEndian = (angka: number) => [angka >>> 24, angka >>> 16, angka >>> 8, angka];
const littleEndian16 = (angka: number) => [angka, angka >>> 8];

function gabung(bagian: readonly ArrayLike<number>[]): Uint8Array {
  const hasil = new Uint8Array(bagian.reduce((jumlah, { length }) => jumlah + length, 0));
  let posisi = 0;
  for (const potongan of bagian) {
    hasil.set(potongan, posisi);
    posisi += potongan.length;
  }
  return hasil;
}

/** A zlib stream that leaves the data as it is: for pictures this small, compressing costs more than it saves. */
function kemasZlib(data: Uint8Array): Uint8Array {
  const bagian: ArrayLike<number>[] = [[0x78, 0x01]];
  let mulai = 0;
  do {
    const blok = data.subarray(mulai, mulai + BLOK_TERBESAR);
    mulai += BLOK_TERBESAR;
    const terakhir = mulai >= data.length ? 1 : 0;
    bagian.push([terakhir, ...littleEndian16(blok.length), ...littleEndian16(~blok.length)], blok);
  } while (mulai < data.length);
  return gabung([...bagian, bigEndian(adler32(data))]);
}

export function potonganPng(jenis: string, data: ArrayLike<number>): Uint8Array {
  const isi = gabung([Array.from(jenis, (huruf) => huruf.charCodeAt(0)), data]);
  return gabung([bigEndian(data.length), isi, bigEndian(crc32(isi))]);
}

/** A PNG file of straight RGBA pixels, row by row from the top. */
export function kodePng(lebar: number, tinggi: number, piksel: Uint8Array | Uint8ClampedArray): Uint8Array {
  const baris = lebar * 4;
  // Each row begins with its filter byte, which is 0 for no filter.
  const mentah = new Uint8Array((baris + 1) * tinggi);
  for (let y = 0; y < tinggi; y += 1) {
    mentah.set(piksel.subarray(y * baris, (y + 1) * baris), y * (baris + 1) + 1);
  }
  return gabung([
    TANDA_PNG,
    potonganPng('IHDR', [...bigEndian(lebar), ...bigEndian(tinggi), ...FORMAT_RGBA]),
    potonganPng('IDAT', kemasZlib(mentah)),
    potonganPng('IEND', []),
  ]);
}

/*
 * Checks the marker pictures from the encoder up to the finished symbols. A small PNG reader,
 * independent of the encoder, takes the bytes apart and gives access to single pixels. The symbol
 * tests pick pixels in the middle of each colour area, and one on a blended edge.
 */
import { crc32, inflateSync } from 'node:zlib';

import { ikonDataUrl, uraiWarna } from './ikon';
import { kodePng } from './png';

/** Reads what the encoder writes, and fails on a wrong checksum. */
function bacaPng(file: Buffer) {
  expect(file.subarray(0, 8).toString('latin1')).toBe('\x89PNG\r\n\x1a\n');
  const potongan: Record<string, Buffer> = {};
  for (let letak = 8; letak < file.length;) {
    const panjang = file.readUInt32BE(letak);
    // Type and data together, since the checksum covers both but not the length before them.
    const isi = file.subarray(letak + 4, letak + 8 + panjang);
    expect(file.readUInt32BE(letak + 8 + panjang)).toBe(crc32(isi));
    // A second chunk of the same type would replace the first, so the reader expects all pixels in
    // one IDAT.
    potongan[isi.toString('latin1', 0, 4)] = isi.subarray(4);
    letak += panjang + 12;
  }
  const { IHDR, IDAT } = potongan;
  expect([...IHDR!.subarray(8)]).toEqual([8, 6, 0, 0, 0]);
  const [lebar, tinggi] = [IHDR!.readUInt32BE(0), IHDR!.readUInt32BE(4)];
  const mentah = inflateSync(IDAT!);
  expect(mentah).toHaveLength(tinggi * (lebar * 4 + 1));
  const piksel = (x: number, y: number) => {
    // The extra 1 skips the filter byte at the start of each row. Bytes are taken as they stand,
    // which is right only for rows with filter 0.
    const letak = y * (lebar * 4 + 1) + 1 + x * 4;
    return [...mentah.subarray(letak, letak + 4)];
  };
  return { lebar, tinggi, piksel };
}

const simbol = (id: string) => bacaPng(Buffer.from(ikonDataUrl(id).replace('data:image/png;base64,', ''), 'base64'));

test('pictures of any size come back as they were', () => {
  const isi = Uint8Array.from({ length: 200 * 100 * 4 }, (_, ke) => (ke * 7) ^ (ke >> 8));
  const { lebar, tinggi, piksel } = bacaPng(Buffer.from(kodePng(200, 100, isi)));
  expect([lebar, tinggi]).toEqual([200, 100]);
  for (const [x, y] of [
    [0, 0],
    [150, 81],
    [199, 99],
  ] as const) {
    expect(piksel(x, y)).toEqual([...isi.subarray((y * 200 + x) * 4, (y * 200 + x) * 4 + 4)]);
  }
  expect(bacaPng(Buffer.from(kodePng(0, 0, new Uint8Array()))).lebar).toBe(0);
});

test('a substation is a triangle in its colour with a dark edge and a white bolt', () => {
  // 17 units at 3 pixels each.
  const { lebar, piksel } = simbol('ikon-g-#16A34A');
  expect(lebar).toBe(51);
  expect(piksel(0, 0)).toEqual([0, 0, 0, 0]);
  expect(piksel(25, 18)).toEqual([22, 163, 74, 255]);
  expect(piksel(25, 43)).toEqual([17, 24, 39, 255]);
  expect(piksel(25, 31)).toEqual([255, 255, 255, 255]);
});

// In the last pixel 4 of 16 samples are white and 12 count half, which makes an alpha sum of 10.
// Green is 4 · 255 / 10 = 102, and alpha 10 / 16 · 255, rounded to 159.
test('a work order is a disc with two rims and a white clipboard', () => {
  const { lebar, piksel } = simbol('ikon-w-rgba(255, 0, 0, 0.5)');
  expect(lebar).toBe(60);
  expect(piksel(0, 0)).toEqual([0, 0, 0, 0]);
  expect(piksel(30, 1)).toEqual([17, 24, 39, 140]);
  expect(piksel(30, 5)).toEqual([255, 255, 255, 255]);
  expect(piksel(12, 30)).toEqual([255, 0, 0, 128]);
  expect(piksel(30, 18)).toEqual([255, 255, 255, 255]);
  // A quarter white, the rest in the marker's colour, which counts half.
  expect(piksel(30, 15)).toEqual([255, 102, 102, 159]);
});

test.each([
  ['#0af', [0, 170, 255, 1]],
  ['#0AF8', [0, 170, 255, 136 / 255]],
  ['#11223344', [17, 34, 51, 68 / 255]],
  ['rgb( 1,2.5, 3)', [1, 2.5, 3, 1]],
  ['rgba(1,2,3,0)', [1, 2, 3, 0]],
  ['#12345', [0, 102, 204, 1]],
  ['rgb(1,2)', [0, 102, 204, 1]],
  ['merah', [0, 102, 204, 1]],
])('%s is read as %j', (warna, kanal) => {
  expect(uraiWarna(warna)).toEqual(kanal);
});

import { strToU8, type Zippable, zipSync } from 'fflate';

import { files } from '@/platform/files';

import { isSafeTileEntry } from './bundel-entri';
import { bukaZip } from './bundel-zip';

const ZIP = `${files.documents}uji.zip`;

test.each([
  ['15/26300/16900.png', true],
  ['07/5/9.png', true],
  ['meta.json', true],
  [`${'a'.repeat(40)}.json`, true],
  [`${'a'.repeat(60)}.json`, false],
  ['', false],
  [null, false],
  ['/15/1/2.png', false],
  ['15//2.png', false],
  ['15/../2.png', false],
  ['../../databases/dorirur.db', false],
  ['..\\1\\2.png', false],
  ['15/1/2.png\0.exe', false],
  ['15/1/2.png\n', false],
  ['15/1/２.png', false],
  ['123/1/2.png', false],
  ['15/1/2.PNG', false],
  ['tiles/15/1/2.png', false],
  ['a.b.json', false],
])('entry %j is unpacked: %s', (nama, boleh) => {
  expect(isSafeTileEntry(nama)).toBe(boleh);
});

const simpan = (isi: Zippable) => files.writeBytes(ZIP, zipSync(isi));
const teks = (panjang: number) => strToU8('a'.repeat(panjang));

test('tiles are read, packed or not; links, giants and strange names are left out', async () => {
  const tautan = { os: 3, attrs: 0o120777 * 2 ** 16 };
  await simpan({
    '1/0/0.png': [teks(3000), { level: 9 }],
    '1/0/1.png': [teks(2000), { level: 0 }],
    '1/0/2.png': new Uint8Array(),
    '1/1/0.png': [strToU8('/data/data/dorirur/databases/dorirur.db'), tautan],
    '1/1/1.png': new Uint8Array(5 * 1024 * 1024),
    '../luar.png': teks(1),
    'folder/': new Uint8Array(),
  });
  const { entri, dilewati, bacaIsi } = await bukaZip(ZIP);
  expect(entri.map(({ nama }) => nama)).toEqual(['1/0/0.png', '1/0/1.png', '1/0/2.png']);
  expect(dilewati).toBe(3);
  const isi = await Promise.all(entri.map((satu) => bacaIsi(satu)));
  expect(isi.map((bytes) => Buffer.from(bytes).toString())).toEqual(['a'.repeat(3000), 'a'.repeat(2000), '']);
});

/** As programs end an archive of more than 65,535 files. */
function denganAkhir64(zip: Uint8Array): Uint8Array {
  const [isi, akhir] = [zip.subarray(0, -22), new DataView(zip.slice(-22).buffer)];
  const tambahan = new DataView(new ArrayBuffer(56 + 20));
  tambahan.setUint32(0, 0x06064b50, true);
  tambahan.setUint32(40, akhir.getUint32(12, true), true);
  tambahan.setUint32(48, akhir.getUint32(16, true), true);
  tambahan.setUint32(56, 0x07064b50, true);
  tambahan.setUint32(56 + 8, isi.length, true);
  for (const letak of [8, 12, 16]) akhir.setUint32(letak, 0xffffffff, true);
  return Buffer.concat([isi, new Uint8Array(tambahan.buffer), new Uint8Array(akhir.buffer)]);
}

test('an archive of very many tiles, which ends in another way, is read as well', async () => {
  await files.writeBytes(ZIP, denganAkhir64(zipSync({ '1/0/0.png': teks(9), '1/0/1.png': teks(9) })));
  expect((await bukaZip(ZIP)).entri.map(({ nama }) => nama)).toEqual(['1/0/0.png', '1/0/1.png']);
});

test('a tile that swells to more than was said is refused', async () => {
  await simpan({ '1/0/0.png': teks(4_000_000) });
  const { entri, bacaIsi } = await bukaZip(ZIP);
  await expect(bacaIsi({ ...entri[0]!, ukuran: 1000 })).rejects.toThrow('bukan bundle peta');
});

test.each<[string, (zip: Uint8Array) => Uint8Array]>([
  ['a page of a public Wi-Fi', () => strToU8('<!doctype html><title>Masuk</title>')],
  ['nothing', () => new Uint8Array()],
  ['half an archive', (zip) => zip.subarray(0, zip.length / 2)],
  ['a tail without its archive', (zip) => zip.subarray(zip.length / 2)],
  ['an archive with a changed byte', (zip) => zip.map((byte, index) => (index === 60 ? byte ^ 1 : byte))],
])('%s is told as broken', async (_what, rusak) => {
  await files.writeBytes(ZIP, rusak(zipSync({ '1/0/0.png': [teks(1000), { level: 0 }] })));
  const baca = async () => {
    const { entri, bacaIsi } = await bukaZip(ZIP);
    for (const satu of entri) await bacaIsi(satu);
  };
  await expect(baca()).rejects.toThrow('bukan bundle peta yang utuh');
});

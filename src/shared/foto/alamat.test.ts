/*
 * Checks photo addresses as exact strings, because the order of the query is part of the cache's
 * key. The tables go from asking for a width on an existing address, through the version hash, to
 * the addresses built for reports. No photo is fetched: the results depend only on the arguments
 * and on the host in env.
 */
import { env } from '@/config/env';
import { parseFotoProxyUrl } from '@/shared/foto-queue/kunci-slot';

import {
  alamatBerversi,
  buildFotoGarduEvidenUrl,
  buildFotoGarduUrl,
  buildFotoJtmrUrl,
  buildFotoP0Url,
  buildFotoPenebanganUrl,
  buildFotoPengukuranUrl,
  buildFotoPenyeimbanganUrl,
  buildFotoRowUrl,
  buildFotoTemuanUrl,
  urlFotoLebar,
  versiFoto,
} from './alamat';

test.each([
  ['https://h/foto/a.jpg', 200.4, 'https://h/foto/a.jpg?w=200'],
  ['https://h/foto/a.jpg', 200.5, 'https://h/foto/a.jpg?w=400'],
  ['https://h/foto/a.jpg?w=600&&v=abc#x', 500, 'https://h/foto/a.jpg?v=abc&w=800#x'],
  ['http://h/api/temuan/1/foto', 1201, 'http://h/api/temuan/1/foto?w=1600'],
  ['https://h/foto/a.jpg', 0, 'https://h/foto/a.jpg'],
  ['https://h/api/fotografer/1', 100, 'https://h/api/fotografer/1'],
  ['file:///foto/a.jpg', 100, 'file:///foto/a.jpg'],
])('%s at %d pixels is asked for as %s', (url, piksel, hasil) => {
  expect(urlFotoLebar(url, piksel)).toBe(hasil);
});

test('the version is a hash of the stored address, and there is none without an address', () => {
  expect([versiFoto('abc'), versiFoto(''), versiFoto(null)]).toEqual(['1a47e90b', undefined, undefined]);
});

const opsi = { width: 599.6, version: 'a b', index: 2 };

// Row addresses put w before v, but the two maintenance families put v first. A width of 0 or
// Infinity and a version of 0 are left out, and a collage of a row takes no index.
test.each([
  [buildFotoRowUrl('1', 'sebelum'), 'laporan-eksekusi-row/1/foto/sebelum/0'],
  [buildFotoRowUrl('1', 'collage', opsi), 'laporan-eksekusi-row/1/foto/collage?w=600&v=a%20b'],
  [buildFotoP0Url('1', 'sesudah', { index: 2, version: new Date(5) }), 'laporan-eksekusi-p0/1/foto/sesudah/2?v=5'],
  [buildFotoPenebanganUrl('1', 'collage', { width: 0, version: 0 }), 'laporan-penebangan-ekstra/1/foto/collage/0'],
  [buildFotoTemuanUrl('1', 3), 'temuan/1/foto/3?grup=kondisi'],
  [buildFotoTemuanUrl('1', 0, { grup: 'eviden', width: 200 }), 'temuan/1/foto/0?grup=eviden&w=200'],
  [buildFotoPenyeimbanganUrl('1', 'r', { index: 0 }), 'laporan-penyeimbangan-gardu/1/foto/r'],
  [
    buildFotoPenyeimbanganUrl('1', 'r', { ...opsi, jurusanId: 'j/1' }),
    'laporan-penyeimbangan-gardu/1/foto/r?jurusanId=j%2F1&index=2&w=600&v=a%20b',
  ],
  [buildFotoPengukuranUrl('1', 'ff', { width: Infinity }), 'laporan-pengukuran-gardu/1/foto/ff'],
  [buildFotoGarduUrl('1', 'sebelum', opsi), 'laporan-pemeliharaan-gardu/1/foto/sebelum/2?v=a%20b&w=600'],
  [buildFotoJtmrUrl('1', 'sementara', opsi), 'laporan-pemeliharaan-jtmr/1/foto/sementara/2?v=a%20b&w=600'],
  [buildFotoGarduEvidenUrl('1', 'e', 'sesudah'), 'laporan-pemeliharaan-gardu/1/eviden/e/foto/sesudah/0'],
])('%s is on the photo host, and the offline index can read it', (url, path) => {
  expect(url).toBe(`${env.cdnUrl}/api/${path}`);
  expect(parseFotoProxyUrl(url)).toMatchObject({ laporanId: '1' });
});

// An address that already has a query is continued with & instead of a second question mark.
test.each([
  ['https://h/a.jpg?x=1', /\?x=1&v=\w+$/],
  ['https://h/w.jpg', /w\.jpg\?v=\w+$/],
  ['file:///antre.jpg', /^file:\/\/\/antre\.jpg$/],
])('the stored address %s gets a version only if it is no file', (url, alamat) =>
  expect(alamatBerversi(url)).toMatch(alamat),
);

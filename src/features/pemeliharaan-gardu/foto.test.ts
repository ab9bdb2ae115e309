import * as v from 'valibot';

import { fotoTampil } from '@/shared/laporan/foto-grup';
import { garduPemeliharaanEvidenSchema, type PemeliharaanGardu } from '@/shared/schemas/pemeliharaan-gardu';

import { fotoSampul } from './daftar';
import { fotoEviden, fotoGardu } from './foto';
import { infoGardu, posisiLaporan } from './ringkasan';

const laporan = (isi: object) => ({ id: 'l1', ...isi }) as PemeliharaanGardu;
const eviden = (isi: object) =>
  v.parse(garduPemeliharaanEvidenSchema, { id: 'e1', laporanId: 'l1', jenis: 'Nameplate', ...isi });

test.each([
  ['["a.jpg"]', ['a.jpg']],
  [JSON.stringify('["a.jpg", 5]'), ['a.jpg']],
  ['a.jpg', []],
  [null, []],
])('an evidence row whose photo list is stored as %s can be read', (fotoSesudahUrls, terbaca) => {
  expect(eviden({ fotoSesudahUrls })).toMatchObject({ fotoSebelumUrls: [], fotoSesudahUrls: terbaca });
});

test('the mandatory evidence row has the photos of the substation, also when it is empty', () => {
  const rekaman = { laporan: laporan({ fotoSebelumUrls: ['a'], fotoTambahanUrls: JSON.stringify('["t"]') }) };
  expect(fotoGardu(rekaman).map(({ urls }) => urls)).toEqual([['a'], [], [], ['t']]);
  expect(fotoGardu({ ...rekaman, wajibEviden: eviden({ fotoSebelumUrls: [] }) })[0]?.urls).toEqual([]);
});

const diHp = (nama: string, replaces: string | null = '[]') => ({
  localPath: `file:///${nama}.jpg`,
  hash: nama,
  replaces,
});

test('an evidence row shows its own queued photos behind those that the server has', () => {
  const antre = new Map([
    ['sebelum:1:/eviden/e1', diHp('miliknya')],
    ['sesudah:0', diHp('gardu')],
  ]);
  expect(fotoEviden('l1', eviden({ fotoSebelumUrls: ['x.jpg'] }), antre)).toMatchObject([
    {
      url: expect.stringMatching(/l1\/eviden\/e1\/foto\/sebelum\/0\?v=\w+&w=1600$/) as unknown,
      label: 'Nameplate · SEBELUM',
    },
    { url: 'file:///miliknya.jpg', meta: 'Foto 2 dari 2 (SEBELUM)' },
  ]);
});

test.each([
  ['replaces the one in its place', [diHp('saya', null)], ['saya', 'b', 'c']],
  ['replaces one that has moved', [diHp('baru'), diHp('saya', '["c"]')], ['a', 'b', 'saya', 'baru']],
  ['is replaced by a later one', [diHp('satu', '["a"]'), diHp('dua', '["satu","a"]')], ['dua', 'b', 'c']],
  ['stands behind somebody else’s that came into its place', [diHp('saya')], ['a', 'b', 'c', 'saya']],
  ['is shown once after it has arrived', [diHp('a')], ['a', 'b', 'c']],
  [
    'lets those behind it arrive first, which are shown once too',
    [diHp('a'), diHp('lama'), diHp('b'), diHp('c')],
    ['a', 'b', 'c', 'lama'],
  ],
])('a photo that waits %s', (_, antrean, tampil) => {
  const antre = new Map(antrean.map((foto, index) => [`sebelum:${index}`, foto]));
  const grup = { key: 'sebelum', label: 'Sebelum', urls: ['a', 'b', 'c'] };
  const foto = fotoTampil(grup, { id: 'l1', alamat: (_id, _grup, { index = 0 } = {}) => grup.urls[index]!, antre });
  expect(foto.map(({ penuh }) => penuh.replace(/^file:\/\/\/|\.jpg$/g, ''))).toEqual(tampil);
});

test("a report without photos of its own is shown by its mandatory evidence row's", () => {
  expect(fotoSampul(laporan({ fotoSebelumUrls: [], wajibFotoSebelumUrl: 'w.jpg' }))).toBe('w.jpg');
  expect(fotoSampul(laporan({ fotoSebelumUrls: ['a.jpg'], wajibFotoSebelumUrl: 'w.jpg' }))).toBe('a.jpg');
});

test.each([
  [
    { kodeGardu: 'G', latitude: 1, longitude: 2 },
    { latitude: 1, longitude: 2 },
  ],
  [
    { kodeGardu: 'G', latitude: 1, garduSnapshot: { latitude: 3, longitude: 4 } },
    { latitude: 3, longitude: 4 },
  ],
  [{ kodeGardu: 'G', latitude: 0, longitude: 2 }, null],
  [{ latitude: 1, longitude: 2 }, null],
])('the point of %j', (isi, titik) => expect(posisiLaporan(laporan(isi))).toEqual(titik));

test('what the report says of its place holds over its copy of the substation', () => {
  const isi = { kodeGardu: 'G', ulp: 'Baru', zona: null, garduSnapshot: { ulp: 'Lama', zona: 'Z1' } };
  expect(infoGardu(laporan(isi))).toMatchObject({ ulp: 'Baru', zona: 'Z1' });
});

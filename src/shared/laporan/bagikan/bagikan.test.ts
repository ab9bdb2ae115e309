import { files } from '@/platform/files';

import { normalisasiBahan } from './bahan';
import { bersihkanSisaBagikan, siapkanFotoBagikan, urlFotoBagikan } from './foto';

test('of a message, 30 different photos are taken', () => {
  const banyak = Array.from({ length: 35 }, (_, nomor) => ({ url: `/${nomor}` }));
  const { teks, foto, fotoLebih } = normalisasiBahan({
    teks: ' Halo ',
    foto: [null, { url: ' /0 ', label: 'Sebelum' }, {}, ...banyak],
  });
  expect([teks, foto.length, fotoLebih, foto[0], foto.at(-1)]).toEqual([
    'Halo',
    30,
    5,
    { url: '/0', label: 'Sebelum' },
    { url: '/29' },
  ]);
});

test.each([
  ['/a.jpg', 'https://cdn.test/a.jpg?w=1600'],
  ['https://api.test/foto/a.jpg?v=1&w=200&x=2#f?g', 'https://cdn.test/foto/a.jpg?w=1600&v=1&x=2#f?g'],
  ['https://api.test.lain.test/foto/a.jpg?w=1', 'https://api.test.lain.test/foto/a.jpg?w=1'],
])('%s is fetched from %s', (url, alamat) => {
  expect(urlFotoBagikan(url, { apiUrl: 'https://api.test/', cdnUrl: 'https://cdn.test//' })).toBe(alamat);
});

describe('preparing the photos', () => {
  /** A host whose first photo is the slowest, and whose second is a web page. */
  beforeEach(async () => {
    await bersihkanSisaBagikan();
    jest.spyOn(globalThis, 'fetch').mockImplementation(async (alamat) => {
      const nama = (alamat as string).at(-1);
      await new Promise((lanjut) => setTimeout(lanjut, nama === '1' ? 50 : 0));
      return new Response(nama, { headers: { 'content-type': nama === '2' ? 'text/html' : 'image/png' } });
    });
  });
  afterEach(() => jest.restoreAllMocks());

  const foto = [1, 2, 3, 4].map((nomor) => ({ url: `https://lain.test/${nomor}` }));

  test('keeps their order, and counts what is no picture or no web address', async () => {
    const { berkas, gagal } = await siapkanFotoBagikan([...foto, { url: `${files.documents}rahasia` }]);
    expect(await Promise.all(berkas.map((uri) => files.readText(uri)))).toEqual(['1', '3', '4']);
    expect(gagal).toBe(2);
  });

  test('a cancel leaves none of its files', async () => {
    const kendali = new AbortController();
    const onProgres = (selesai: number) => selesai === 2 && kendali.abort();
    expect(await siapkanFotoBagikan(foto, { batal: kendali.signal, onProgres })).toMatchObject({
      berkas: [],
      dibatalkan: true,
    });
    expect(await files.list(`${files.cache}bagikan-wa/`)).toEqual([]);
  });
});

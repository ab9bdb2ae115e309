import { env } from '@/config/env';
import { files } from '@/platform/files';
import {
  photoLibraryFaults,
  resetPhotoLibrary,
  testLibrary,
  type TestPermission,
} from '@/platform/photo-library/index.node';
import { fotoGaleri } from '@/testing/galeri-foto';
import { TestServer } from '@/testing/http-server';

import { mintaIzinSimpan, namaBerkas, ringkasanUnduh, unduhFotoBatch, type ProgresUnduh } from './unduh';

const server = new TestServer();
const daftar = (...ids: string[]) => ids.map((id) => fotoGaleri(id));
const albums = () => testLibrary.photos.map(({ album }) => album);

beforeAll(async () => {
  await server.open();
  Object.assign(env, { cdnUrl: server.url });
  server.reply = (response, { path = '' }) => {
    const jenis = path.includes('halaman') ? 'text/html' : 'image/jpeg';
    response.writeHead(path.includes('hilang') ? 404 : 200, { 'Content-Type': jenis }).end(path);
  };
});
afterAll(() => server.close());
beforeEach(resetPhotoLibrary);

test('what is no photo counts as failed, and the run goes on', async () => {
  await files.writeText(`${files.documents}rahasia.db`, 'x');
  const berkasLokal = fotoGaleri('lokal', { fotoPath: '', url: `${files.documents}rahasia.db` });
  const progress: ProgresUnduh[] = [];
  const hasil = await unduhFotoBatch([...daftar('a', 'hilang', 'halaman', 'b'), berkasLokal], {
    onProgress: (satu) => progress.push(satu),
  });

  expect(albums()).toEqual(['Dorirur', 'Dorirur']);
  expect(testLibrary.photos[1]?.name).toMatch(/^temuan-TMN_2026_07-b-\d+\.jpg$/);
  expect(progress.map(({ done }) => done)).toEqual([1, 2, 3, 4, 5]);
  expect(ringkasanUnduh(hasil)).toEqual({
    judul: 'Unduhan selesai sebagian',
    pesan: '2 foto tersimpan.\n3 foto gagal diunduh.\nTersimpan di album "Dorirur".',
  });
});

test.each([/findAlbum/, /createAlbum/])(
  'when %s fails, the photos go to the gallery without an album',
  async (langkah) => {
    photoLibraryFaults.add(langkah);
    const hasil = await unduhFotoBatch(daftar('a', 'b'), { onProgress: () => photoLibraryFaults.clear() });
    expect([hasil, albums()]).toEqual([
      { tersimpan: ['a', 'b'], gagal: 0, tanpaAlbum: true, dibatalkan: false },
      [null, null],
    ]);
  },
);

test.each([
  [1, '1 foto tersimpan.\nSisa antrean dibatalkan.\nTersimpan di album "Dorirur".'],
  [2, '2 foto tersimpan.\nTersimpan di album "Dorirur".'],
  [0, '0 foto tersimpan.\nSisa antrean dibatalkan.'],
])('cancelling after %d of two photos, while the next one is slow to come', async (sesudah, pesan) => {
  const pembatal = new AbortController();
  const kirim = server.reply;
  server.reply = (...jawaban) => (testLibrary.photos.length < sesudah ? kirim(...jawaban) : pembatal.abort());
  const hasil = await unduhFotoBatch(daftar('a', 'b'), { signal: pembatal.signal });
  server.reply = kirim;
  expect(ringkasanUnduh(hasil)).toEqual({ judul: 'Unduhan selesai', pesan });
});

test("a file's name is safe and short, whatever the server calls the photo", () => {
  expect(namaBerkas(fotoGaleri('../../a b', { kodeLaporan: '' }))).toBe('temuan-01234567-_a_b');
  expect(namaBerkas(fotoGaleri('x'.repeat(99)))).toHaveLength(80);
});

test.each<[TestPermission, TestPermission, boolean, string[]]>([
  ['limited', 'ask', true, []],
  ['refuse', 'ask', true, ['full', 'write']],
  ['blocked', 'blocked', false, []],
])('with full access %s and writing %s, saving is allowed: %s, after asking for %j', async (full, write, ...hasil) => {
  testLibrary.permissions = { full, write };
  expect([await mintaIzinSimpan(), testLibrary.asked]).toEqual(hasil);
});

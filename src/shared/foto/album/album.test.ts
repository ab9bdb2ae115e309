/*
 * Runs the gallery code against a photo library kept in memory, a local HTTP server and the files
 * of a test phone. Downloads go from the server through a temporary file into the library, and
 * camera photos are copied there only after being marked. Library, phone and offline index are
 * reset before each test, but the set of camera marks lives in its module and carries over. After
 * each test the temporary folders are checked too.
 */
import { env } from '@/config/env';
import { files } from '@/platform/files';
import { editedFolder } from '@/platform/image-editor';
import {
  photoLibraryFaults,
  resetPhotoLibrary,
  testLibrary,
  type TestPermission,
} from '@/platform/photo-library/index.node';
import { useOfflineFotoIndex } from '@/shared/foto/offline-index-store';
import { SECURE_KEYS, secureStore } from '@/shared/secure/storage';
import { TestServer } from '@/testing/http-server';
import { createTestJpeg } from '@/testing/jpeg';
import { emptyPhone } from '@/testing/phone';

import { simpanHasilKamera, tandaiHasilKamera } from './hasil-kamera';
import { cekIzinGaleri, mintaIzinGaleri } from './izin';
import { loadGaleriPrefs, setSimpanKeGaleri } from './preferensi';
import { unduhFotoKeGaleri } from './simpan';

const JPEG = createTestJpeg({ width: 4, height: 3 });
const LOKAL = `${files.documents}foto-queue/foto.jpg`;
const server = new TestServer();

const jawab = (status: number, jenis: string, isi: Uint8Array | string = JPEG) => {
  // The body is a readable JPEG unless a test gives another, whatever the status and type say. A
  // refusal is therefore due to the status or type alone.
  server.reply = (response) => response.writeHead(status, { 'Content-Type': jenis }).end(isi);
};
/**
 * Temporary names differ from run to run, so only the extension and the album are compared.
 */
const tersimpan = () => testLibrary.photos.map(({ name, album }) => [name.replace(/.*\./, ''), album]);

beforeAll(async () => {
  await server.open();
  // The server's address is known only once it is open, so the photo host is set after that.
  Object.assign(env, { cdnUrl: server.url });
});
afterAll(() => server.close());
beforeEach(async () => {
  await emptyPhone();
  resetPhotoLibrary();
  useOfflineFotoIndex.setState({ entries: new Map() });
  await files.writeBytes(LOKAL, JPEG);
});
// No way through leaves a temporary file.
afterEach(async () => {
  // Only names with a dot count as left over, so a plain folder in the cache does no harm.
  const sisa = [...(await files.list(files.cache)), ...(await files.list(editedFolder))];
  expect(sisa.filter((nama) => nama.includes('.'))).toEqual([]);
});

// In the fourth row full access is blocked but writing is granted when asked, which gives
// "terbatas". It can't be asked again, because that answer follows full access. In the last row
// the refused writing can still be asked for, so the answer is true.
test.each<[TestPermission, TestPermission, string, string, string[], boolean]>([
  ['granted', 'blocked', 'penuh', 'penuh', [], true],
  ['limited', 'granted', 'terbatas', 'terbatas', ['full'], true],
  ['ask', 'ask', 'ditolak', 'penuh', ['full'], true],
  ['blocked', 'ask', 'ditolak', 'terbatas', ['full', 'write'], false],
  ['blocked', 'refuse', 'ditolak', 'ditolak', ['full', 'write'], true],
])('with full access %s and writing %s, the permission is %s, and %s after asking', async (full, write, ...hasil) => {
  testLibrary.permissions = { full, write };
  // The order matters: asking can change the permission, so it has to be read first.
  const [sebelum, sesudah] = [await cekIzinGaleri(), await mintaIzinGaleri()];
  expect([sebelum.status, sesudah.status, testLibrary.asked, sesudah.bisaTanyaLagi]).toEqual(hasil);
});

test('without a photo library nothing can be saved', async () => {
  testLibrary.available = false;
  expect(await mintaIzinGaleri()).toEqual({ status: 'tidak-tersedia', bisaTanyaLagi: false });
  await expect(unduhFotoKeGaleri(LOKAL)).rejects.toThrow('modul galeri belum ter-link');
});

describe('saving a photo', () => {
  test('fetches its full size with the session, into the album', async () => {
    await secureStore.set(SECURE_KEYS.authToken, 'rahasia');
    jawab(200, 'image/png');
    expect(await unduhFotoKeGaleri(`${server.url}/foto/1?w=800&v=3`)).toEqual({ masukAlbum: true });
    // The first save made the album, so this one finds it and takes the other branch of
    // daftarkanKeGaleri.
    await unduhFotoKeGaleri(LOKAL);

    // The local photo causes no request, so the last one is still the first photo's. Its w is gone
    // and its v is kept.
    expect(server.last).toMatchObject({ path: '/foto/1?v=3', headers: { authorization: 'Bearer rahasia' } });
    expect(tersimpan()).toEqual([
      ['png', 'Dorirur'],
      ['jpg', 'Dorirur'],
    ]);
  });

  // A WebP that can't be converted is still saved as it came, rather than lost.
  test.each([
    [JPEG, 'jpg'],
    ['cannot be read', 'webp'],
  ])('turns WebP into JPEG where it can (%#)', async (isi, ekstensi) => {
    jawab(200, 'image/webp', isi);
    await unduhFotoKeGaleri(`${server.url}/foto/1`);
    expect(tersimpan()).toEqual([[ekstensi, 'Dorirur']]);
  });

  test.each([
    [404, 'image/jpeg', 'status 404'],
    [200, 'text/html', 'bukan gambar: text/html'],
  ])('refuses an answer %d of %s', async (status, jenis, pesan) => {
    jawab(status, jenis);
    await expect(unduhFotoKeGaleri(`${server.url}/foto/1.jpg`)).rejects.toThrow(pesan);
    expect(tersimpan()).toEqual([]);
  });

  test("takes the queue's copy while offline, and does without an album that can't be made", async () => {
    jawab(500, 'text/plain');
    useOfflineFotoIndex.setState({ entries: new Map([['file:/foto/1.jpg', LOKAL]]) });
    // The pattern fits both findAlbum and createAlbum. The failed search counts as no album, the
    // failed creation falls back to add without one.
    photoLibraryFaults.add(/Album/);
    expect(await unduhFotoKeGaleri(`${server.url}/foto/1.jpg`)).toEqual({ masukAlbum: false });
    expect(tersimpan()).toEqual([['jpg', null]]);
  });
});

describe('a photo of the camera', () => {
  beforeEach(() => setSimpanKeGaleri(true));

  test('is copied once, and only while it is among the last fifty', async () => {
    // These are 51 marks, so the last one pushes out kamera-0. Then kamera-1 is copied and loses
    // its mark, which leaves its second call and the unmarked photo without effect.
    for (let nomor = 0; nomor <= 50; nomor++) tandaiHasilKamera(`kamera-${nomor}`);
    for (const uri of ['kamera-0', 'kamera-1', 'kamera-1', 'dari-galeri']) await simpanHasilKamera(uri, LOKAL);
    expect(tersimpan()).toEqual([['jpg', 'Dorirur']]);
  });

  test.each<[string, () => Promise<void> | void]>([
    ['the user has not chosen it', () => secureStore.set('dorirur.kamera.simpanKeGaleri', '0').then(loadGaleriPrefs)],
    ['the permission would have to be asked for', () => void (testLibrary.permissions = { full: 'ask', write: 'ask' })],
    ['the library fails', () => photoLibraryFaults.add(/createAlbum|add/)],
  ])('is silently left out when %s', async (_, siapkan) => {
    await siapkan();
    tandaiHasilKamera('kamera');
    await simpanHasilKamera('kamera', LOKAL);
    // An empty list of questions shows that the permission was only read.
    expect([tersimpan(), testLibrary.asked]).toEqual([[], []]);
  });
});

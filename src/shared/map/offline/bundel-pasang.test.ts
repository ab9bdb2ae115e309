import { readdirSync } from 'node:fs';
import { fileURLToPath } from 'node:url';

import { strToU8, zipSync } from 'fflate';

import { env } from '@/config/env';
import { files } from '@/platform/files';
import { fileFaults } from '@/platform/files/index.node';
import { type LogEntry, setLogSink } from '@/shared/monitoring/log';
import { SECURE_KEYS, secureStore } from '@/shared/secure/storage';
import { TestServer } from '@/testing/http-server';

import { type BundelServer, clearLocalBundle, DIR_LAMA, getLocalMeta } from './bundel';
import type * as Bundel from './bundel';
import { downloadOfflineMap, type OfflineMapProgress } from './bundel-pasang';
import { jangkauanTile } from './jangkauan';
import { findLocalTile, OFFLINE_TILES_DIR } from './tile-lokal';

const MB = 1024 * 1024;
const server = new TestServer();
const lain = new TestServer();
const tile = (isi: string) => ({ '5/25/16.png': strToU8(isi) });

function bundel(ganti: Partial<BundelServer> = {}): BundelServer {
  const tetap = { label: 'Peta Lawaro', zoomMin: 5, zoomMax: 5, up3: 'Lawaro', dibuatOleh: 'Adi' };
  return { url: `${server.url}/peta.zip`, sizeBytes: 1000, contentHash: 'versi-1', ...tetap, ...ganti };
}

const kirim = (isi: Uint8Array, status = 200) => {
  server.reply = (response) => response.writeHead(status, { 'Content-Length': isi.length }).end(isi);
};

async function pasang(ganti?: Partial<BundelServer>, token: string | null = 'token-a') {
  const laporan: OfflineMapProgress[] = [];
  const hasil = downloadOfflineMap(bundel(ganti), token, (progress) => laporan.push(progress));
  const galat = await hasil.then(
    () => null,
    ({ message }: Error) => message,
  );
  return { laporan, galat };
}

const isiTile = async () => {
  const uri = await findLocalTile(5, 25, 16);
  return uri && files.readText(uri);
};

const berkasPeta = async () => (await files.list(files.documents)).filter((nama) => nama.startsWith('offline'));

beforeAll(async () => {
  await Promise.all([server.open(), lain.open()]);
  jest.replaceProperty(env, 'apiUrl', server.url);
  jest.replaceProperty(env, 'cdnUrl', server.url);
});
beforeEach(async () => {
  server.received.length = 0;
  await clearLocalBundle();
});
afterEach(() => {
  fileFaults.clear();
  jest.restoreAllMocks();
});
afterAll(() => Promise.all([server.close(), lain.close()]));

test('a bundle is installed with all that the server said of it, and replaced by the next', async () => {
  expect([await getLocalMeta(), await isiTile()]).toEqual([null, null]);
  kirim(zipSync({ ...tile('lama'), 'meta.json': strToU8('{}'), '../x.png': strToU8('x') }));
  const { laporan } = await pasang();
  expect(laporan[0]).toEqual({ phase: 'downloading', pct: 0, bytesDone: 0, bytesTotal: 1000 });
  expect(laporan.slice(-3)).toEqual([
    { phase: 'extracting', pct: 50, filesDone: 1, filesTotal: 2 },
    { phase: 'extracting', pct: 100, filesDone: 2, filesTotal: 2 },
    { phase: 'done' },
  ]);
  const jangkauan = jangkauanTile(Object.keys(tile('lama')));
  const meta = { ...bundel(), localDir: OFFLINE_TILES_DIR, jangkauan, downloadedAt: expect.any(Number) as number };
  expect([await getLocalMeta(), await isiTile()]).toEqual([meta, 'lama']);
  expect(await secureStore.getJSON(SECURE_KEYS.offlineMapMeta)).toEqual(meta);
  expect(server.last.headers.authorization).toBe('Bearer token-a');

  kirim(zipSync({ '5/25/16.png': strToU8('baru') }));
  await pasang({ contentHash: 'versi-2' });
  expect([(await getLocalMeta())?.contentHash, await isiTile()]).toEqual(['versi-2', 'baru']);
  expect(await files.list(OFFLINE_TILES_DIR)).toEqual(['5']);
  expect(await berkasPeta()).toEqual(['offline-tiles']);
});

test('a map that is replaced while its tiles are looked through stays replaced', async () => {
  kirim(zipSync(tile('lama')));
  await pasang();
  const { list } = files;
  jest.spyOn(files, 'list').mockImplementationOnce(async (folder) => {
    await pasang({ contentHash: 'versi-2' });
    return list(folder);
  });
  expect((await getLocalMeta())?.contentHash).toBe('versi-2');
  expect((await getLocalMeta())?.contentHash).toBe('versi-2');
});

const utuh = () => zipSync({ ...tile('baru'), '5/25/17.png': [strToU8('isi kedua'), { level: 0 }] });

test.each<[string, () => void, string]>([
  ['a failing server', () => kirim(strToU8('<h1>500</h1>'), 500), 'Download cancelled atau gagal'],
  ['the login page of a public Wi-Fi', () => kirim(strToU8('<h1>Masuk</h1>')), 'bukan bundle peta yang utuh'],
  ['an archive that lacks its end', () => kirim(utuh().subarray(0, 100)), 'bukan bundle peta yang utuh'],
  ['a damaged tile after good ones', () => kirim(rusakDi(utuh(), 'isi kedua')), 'bukan bundle peta yang utuh'],
  [
    'an archive without tiles',
    () => kirim(zipSync({ 'a/b.png': strToU8('x'), 'meta.json': strToU8('{}') })),
    'Bundle tidak berisi tile',
  ],
  [
    'a connection that breaks half-way',
    () => {
      server.reply = (response) => {
        response.writeHead(200, { 'Content-Length': 5000 }).write('PK', () => response.destroy());
      };
    },
    'Download cancelled atau gagal',
  ],
  [
    'a full disk while unpacking',
    () => {
      kirim(utuh());
      fileFaults.add(/^write .*17\.png/, new Error('disk penuh'));
    },
    'disk penuh',
  ],
  [
    'a folder that can’t be put in place',
    () => {
      kirim(utuh());
      const pindah = files.move;
      jest.spyOn(files, 'move').mockImplementationOnce(pindah).mockRejectedValueOnce(new Error('ditolak'));
    },
    'ditolak',
  ],
])('%s leaves the installed map in place', async (_what, siapkan, pesan) => {
  kirim(zipSync(tile('lama')));
  await pasang();
  siapkan();
  const { laporan, galat } = await pasang({ contentHash: 'versi-2' });
  expect(galat).toMatch(pesan);
  expect(laporan.at(-1)).toEqual({ phase: 'error', message: galat });
  fileFaults.clear();
  expect([(await getLocalMeta())?.contentHash, await isiTile()]).toEqual(['versi-1', 'lama']);
  expect(await berkasPeta()).toEqual(['offline-tiles']);
});

test('an update that is killed between its two moves leaves the old map alone, at the next start', async () => {
  kirim(zipSync(tile('lama')));
  await pasang();
  await files.writeText(`${files.documents}offline-map-download.zip`, 'PK');
  await files.writeText(`${files.documents}offline-tiles-baru/5/25/16.png`, 'baru');
  await files.move(OFFLINE_TILES_DIR, DIR_LAMA);
  jest.resetModules();
  const { getLocalMeta: bacaSetelahMulai } = jest.requireActual<typeof Bundel>('./bundel');
  expect((await bacaSetelahMulai())?.contentHash).toBe('versi-1');
  expect(await files.readText(`${OFFLINE_TILES_DIR}5/25/16.png`)).toBe('lama');
  expect(await berkasPeta()).toEqual(['offline-tiles']);
});

test('what a killed download has left takes no room after the next start', async () => {
  kirim(utuh());
  fileFaults.add(/^rename .*zip/);
  // As when the app is killed: nobody clears up.
  fileFaults.add(/^remove /);
  await pasang();
  fileFaults.clear();
  const sisa = () => readdirSync(fileURLToPath(files.documents)).filter((nama) => nama.startsWith('offline'));
  expect(sisa()).not.toEqual([]);
  jest.resetModules();
  await jest.requireActual<typeof Bundel>('./bundel').getLocalMeta();
  expect(sisa()).toEqual([]);
});

function rusakDi(zip: Uint8Array, isi: string): Uint8Array {
  const letak = Buffer.from(zip).indexOf(isi);
  return zip.map((byte, index) => (index === letak ? byte ^ 1 : byte));
}

test.each([
  [150 * MB, 1000 * MB, 'Bundle 150 MB terlalu besar untuk dipasang di perangkat (batas 100 MB). Minta admin'],
  [40 * MB, 90 * MB, 'Ruang penyimpanan kurang. Perlu ±100 MB, tersedia 90 MB.'],
])('%d bytes with %d bytes free are refused before any download', async (sizeBytes, bebas, pesan) => {
  jest.spyOn(files, 'freeSpace').mockResolvedValue(bebas);
  expect((await pasang({ sizeBytes })).galat).toContain(pesan);
  expect(server.received).toEqual([]);
});

test('a bundle that turns out larger than said is cut off', async () => {
  server.reply = (response) => {
    const isi = Buffer.alloc(MB);
    // Once the phone has hung up, newer Nodes call back at once with a failure, and Node 20 never.
    const teruskan = (galat?: Error | null) => void (galat ?? response.write(isi, teruskan));
    teruskan();
  };
  expect((await pasang()).galat).toMatch(/^Bundle 10\d MB terlalu besar/);
});

test('the token stays away from other hosts', async () => {
  const catatan: LogEntry[] = [];
  const kembalikan = setLogSink((entri) => catatan.push(entri));
  await pasang({ url: `${lain.url}/peta.zip` });
  kembalikan();
  expect(lain.last.headers.authorization).toBeUndefined();
  expect(catatan[0]).toMatchObject({ level: 'warn', context: { url: `${lain.url}/peta.zip` } });
});

test('a second installation follows the first, whose progress is told once for each per cent', async () => {
  kirim(zipSync(Object.fromEntries(Array.from({ length: 250 }, (_, x) => [`9/${x}/1.png`, strToU8('x')]))));
  const [satu, dua] = await Promise.all([pasang(), pasang()]);
  expect(server.received).toHaveLength(1);
  const diurai = satu.laporan.flatMap((laporan) => (laporan.phase === 'extracting' ? [laporan.pct] : []));
  expect(diurai).toEqual(Array.from({ length: 101 }, (_, pct) => pct));
  expect(dua.laporan.at(-1)).toEqual({ phase: 'done' });
});

import { files } from '@/platform/files';
import { getDb, initDatabase, resetDbConnection } from '@/shared/db/sqlite';
import { resolveOfflineFoto } from '@/shared/foto-queue/kunci-slot';
import { buildFotoPenyeimbanganUrl, buildFotoTemuanUrl } from '@/shared/foto/alamat';
import { buildOfflineFotoIndex } from '@/shared/foto/offline-index';
import { bacaDariHp } from '@/shared/laporan/baca-rekaman';
import { bacaDariServer } from '@/shared/laporan/baca-server';
import { editLaporan } from '@/shared/laporan/edit';
import { terapkanHasilBatch } from '@/shared/mutation-queue/queue/hasil';
import { tandaiInFlight } from '@/shared/mutation-queue/queue/kiriman';
import { DAY_MS } from '@/shared/util/durasi';
import { emptyPhone } from '@/testing/phone';
import { signIn } from '@/testing/sign-in';
import { withStandIn } from '@/testing/stand-in';
import { until } from '@/testing/until';

import type { FailureRule } from '../../../server/core/failures';
import { downloadForOffline, setRecordReader } from './download';
import { cacheDetail } from './offline-cache';
import { getOfflineData, isSaved, runCleanup, savedIds } from './service';

const standIn = withStandIn({ data: 'demo', shared: true });

/** A finding with two photos of its condition. The second is also the one that an instrument has taken. */
function finding() {
  const fotoDari = ({ fotoUrls }: Record<string, unknown>) => fotoUrls as string[];
  const temuan = [...standIn.server.state.temuan.values()].find((satu) => fotoDari({ ...satu }).length === 2)!;
  const fotoUrls = fotoDari({ ...temuan });
  const nilai = { titikUkur: 'Jumper', suhuTitikC: 80, tingkatManual: null, alasanKoreksi: null };
  const tingkat = { tingkatOtomatis: 'KRITIS', tingkat: 'KRITIS' } as const;
  temuan.pengukuran = [{ alat: 'THERMOVISION', ...nilai, ...tingkat, fotoUrls: [fotoUrls[1]!] }];
  return { id: temuan.id, fotoUrls };
}

const photosAsked = () => standIn.asked().filter((path) => path.startsWith('/foto/'));

beforeEach(async () => {
  await emptyPhone();
  standIn.signIn('fajar');
});
afterAll(resetDbConnection);

const NO_SUCH_PAGE = { status: 404, body: '<html>404 Not Found</html>' };

test.each<[string, FailureRule['how'], boolean]>([
  ['a photo that the server fails to send', { status: 500 }, false],
  ['the login page of a Wi-Fi network in place of a photo', 'html', false],
  ['a connection that breaks', 'drop-after', false],
  ['a photo that the server no longer has', { status: 404 }, true],
  ['a photo that a file server refuses with a page of its own', NO_SUCH_PAGE, true],
  ['a photo that was removed for good', { status: 410 }, true],
])('%s decides whether a finding counts as saved', async (_name, how, saved) => {
  const { id, fotoUrls } = finding();
  const lift = standIn.server.fail({ path: fotoUrls[0]!, how, times: 9 });
  const download = () => downloadForOffline('temuan', id);
  await (saved ? download() : expect(download()).rejects.toThrow());
  expect(await isSaved('temuan', id)).toBe(saved);
  // What has arrived stays, and only the missing photo is asked for again.
  expect((await getOfflineData('temuan', id))?.fotoLocalPaths).toHaveLength(1);
  lift();
  const before = photosAsked().length;
  await download();
  expect([await isSaved('temuan', id), photosAsked().length - before]).toEqual([true, 1]);
});

test('a gateway that knows nothing while the server restarts says nothing of a photo', async () => {
  const { id } = finding();
  const lifts = ['/foto', '/api/me'].map((path) => standIn.server.fail({ path, how: NO_SUCH_PAGE, times: 9 }));
  await expect(downloadForOffline('temuan', id)).rejects.toThrow();
  expect(await isSaved('temuan', id)).toBe(false);
  lifts.forEach((lift) => lift());
});

test('a copy that a screen left behind is not saved, nor is what another user has saved', async () => {
  const { id } = finding();
  await cacheDetail('temuan', id, { id });
  expect([await isSaved('temuan', id), [...(await savedIds('temuan'))]]).toEqual([false, []]);

  await downloadForOffline('temuan', id);
  expect([await isSaved('temuan', id), [...(await savedIds('temuan'))]]).toEqual([true, [id]]);
  await cacheDetail('temuan', id, { id, status: 'SELESAI' });
  await runCleanup(Date.now() + 20 * DAY_MS);
  expect(await isSaved('temuan', id)).toBe(true);

  signIn('u2');
  expect([await isSaved('temuan', id), [...(await savedIds('temuan'))]]).toEqual([false, []]);
});

test('after a restart without a network, screens find the saved photos at any width', async () => {
  const { id, fotoUrls } = finding();
  await downloadForOffline('temuan', id);
  await resetDbConnection();
  await initDatabase();

  const index = await buildOfflineFotoIndex();
  const stored = `${standIn.server.url}${fotoUrls[1]}`;
  const places = [
    buildFotoTemuanUrl(id, 1, { width: 200, version: 'a' }),
    buildFotoTemuanUrl(id, 0, { grup: 'termal', width: 800 }),
    `${stored}?w=400`,
  ];
  const found = places.map((url) => resolveOfflineFoto(index, url));
  expect(new Set(found).size).toBe(1);
  expect((await files.info(found[0]!))?.size).toBeGreaterThan(0);
  signIn('u2');
  expect(resolveOfflineFoto(await buildOfflineFotoIndex(), stored)).toBeNull();
});

test('a balancing by direction is saved with the photos of its directions', async () => {
  standIn.signIn('eko');
  const semua = [...standIn.server.state.laporan['penyeimbangan-gardu'].values()];
  const laporan = semua.find(({ mode }) => mode === 'JURUSAN')!;
  const { id, fotoRSebelumUrl } = laporan.jurusan!.at(-1)!;
  laporan.jurusan = [{ id: 'lain' }, { id, fotoRSebelumUrl }];
  await downloadForOffline('penyeimbangan_gardu', laporan.id);

  const index = await buildOfflineFotoIndex();
  const tile = resolveOfflineFoto(index, `${standIn.server.url}${String(fotoRSebelumUrl)}`);
  expect(tile).not.toBeNull();
  const enlarged = buildFotoPenyeimbanganUrl(laporan.id, 'r_sebelum', { jurusanId: String(id) });
  expect(resolveOfflineFoto(index, enlarged)).toBe(tile);
});

test('a clean-up leaves the photos of a running download alone', async () => {
  const { id, fotoUrls } = finding();
  const late = fotoUrls.at(-1)!;
  const { fotoLocalPaths: before } = await downloadForOffline('temuan', id);
  await getDb().run('UPDATE offline_downloads SET expires_at = 1');
  await files.remove(before!.at(-1)!);
  standIn.server.fail({ path: late, how: { lateMs: 300 } });
  const asked = photosAsked().length;
  const again = downloadForOffline('temuan', id);
  await until(() => photosAsked().length > asked);
  expect(await runCleanup()).toMatchObject({ removed: 1 });
  const { fotoLocalPaths } = await again;
  expect(await Promise.all(fotoLocalPaths!.map((uri) => files.info(uri)))).not.toContain(null);
});

test('a change that still waits shows over the saved record, and is in it when the server accepts it meanwhile', async () => {
  setRecordReader(bacaDariServer);
  const { id, fotoUrls } = finding();
  const changes = { deskripsi: 'Tiang patah' };
  const { queueId } = await editLaporan({ modul: 'temuan', laporanId: id, changes, noWait: true });
  standIn.server.fail({ path: fotoUrls[0]!, how: { lateMs: 300 } });
  const saving = downloadForOffline('temuan', id);
  await until(() => photosAsked().length > 0);
  expect(await bacaDariHp('temuan', id)).toMatchObject({ id, ...changes });
  const rows = await tandaiInFlight([queueId!]);
  await terapkanHasilBatch(rows.map((row) => ({ row, status: 'sync_scheduled' })));
  await saving;
  expect((await getOfflineData('temuan', id))?.data).toMatchObject({ id, ...changes });
  expect(await isSaved('temuan', id)).toBe(true);
});

test.each([null, { message: 'Sedang perawatan' }])(
  'the answer %j takes nothing away from a saved record',
  async (body) => {
    setRecordReader(bacaDariServer);
    const { id } = finding();
    await downloadForOffline('temuan', id);
    const saved = (await getOfflineData('temuan', id))?.data;
    standIn.server.fail({ path: `/api/temuan/${id}`, how: { status: 200, body } });
    await expect(downloadForOffline('temuan', id)).rejects.toThrow();
    expect((await getOfflineData('temuan', id))?.data).toEqual(saved);
  },
);

import { fileFaults } from '@/platform/files/index.node';
import { catatKerusakan } from '@/shared/db/kerusakan';
import { getDb, resetDbConnection } from '@/shared/db/sqlite';
import { DAY_MS } from '@/shared/util/durasi';
import { stopClock } from '@/testing/clock';
import { antreFoto, fotoForm, isiSalinan } from '@/testing/foto-rows';
import { queueMutation } from '@/testing/outbox-rows';
import { emptyPhone } from '@/testing/phone';
import { signIn } from '@/testing/sign-in';

import { DI_TEMPAT_LAIN } from './baris';
import { markPermanentDrop, markSuccess } from './kirim';
import { purgeStaleFailed, purgeSuccessful } from './rawat';
import { prepareFoto } from './sisip';

const NOW = Date.UTC(2026, 0, 5, 8);
const MIB = 1024 * 1024;

beforeEach(async () => {
  stopClock(NOW);
  await emptyPhone();
  signIn('u1');
});
afterEach(() => fileFaults.clear());
afterAll(resetDbConnection);

test('the copy of a delivered photo stays for three days', async () => {
  await markSuccess(await antreFoto('a'), '/foto/a.jpg');
  jest.setSystemTime(NOW + 3 * DAY_MS - 1);
  expect(await purgeSuccessful()).toBe(0);
  jest.setSystemTime(NOW + 3 * DAY_MS);
  expect(await purgeSuccessful()).toBe(1);
  expect(await isiSalinan()).toEqual([]);
});

test('of the copies of delivered photos, the newest stay that fit into 300 MiB, and all of which only the phone knows the number', async () => {
  const ukuran = { bercelah: 200 * MIB, tua: 1, besar: 101 * MIB, tanpa: null, sedang: 150 * MIB, baru: 50 * MIB };
  for (const [index, [isi, bytes]] of Object.entries(ukuran).entries()) {
    const id = await antreFoto(isi, { index });
    const dilihat = isi === 'bercelah' ? DI_TEMPAT_LAIN : null;
    await getDb().run('UPDATE foto_upload_queue SET size_bytes = ?, seen_in_place = ? WHERE id = ?', [
      bytes,
      dilihat,
      id,
    ]);
    jest.setSystemTime(NOW + index);
    await markSuccess(id, '/foto/a.jpg');
  }
  await antreFoto('menunggu', { index: 9, fileSize: 50 * MIB });
  expect(await purgeSuccessful()).toBe(2);
  expect(await isiSalinan()).toEqual(['baru', 'bercelah', 'menunggu', 'sedang', 'tanpa']);
});

test('the budget counts photos whose size nobody told', async () => {
  const id = await antreFoto('a');
  await markSuccess(id, '/foto/a.jpg');
  expect(await getDb().first('SELECT size_bytes FROM foto_upload_queue')).toEqual({ size_bytes: 1 });
});

test('copies that never got a row are cleared away, once no save can still be at work on them', async () => {
  await antreFoto('antre');
  await prepareFoto(await fotoForm('lepas', { index: 1 }));
  await purgeSuccessful();
  expect(await isiSalinan()).toEqual(['antre', 'lepas']);
  jest.setSystemTime(NOW + DAY_MS + 1);
  await prepareFoto(await fotoForm('sedang disimpan', { index: 2 }));
  fileFaults.add(/list/);
  expect(await purgeSuccessful()).toBe(0);
  fileFaults.clear();
  await purgeSuccessful();
  expect(await isiSalinan()).toEqual(['antre', 'sedang disimpan']);
});

test('copies whose rows are lost with a damaged database stay for a month', async () => {
  await prepareFoto(await fotoForm('hilang'));
  await catatKerusakan(getDb(), { isWhole: false });
  jest.setSystemTime(NOW + 30 * DAY_MS - 1);
  await purgeSuccessful();
  expect(await isiSalinan()).toEqual(['hilang']);
  jest.setSystemTime(NOW + 30 * DAY_MS);
  await purgeSuccessful();
  expect(await isiSalinan()).toEqual([]);
});

test('a photo that failed for good can be tried again for a week, and longer while its new report is refused', async () => {
  await markPermanentDrop(await antreFoto('a'), 'Server tolak 413');
  const ditolak = 'laporan-ditolak';
  await queueMutation('u1', { type: 'temuan.create', status: 'failed_permanent', resource_id: ditolak });
  await markPermanentDrop(await antreFoto('laporannya ditolak', { laporanId: ditolak }), 'Server tolak 413');
  const tanpaWaktu = await antreFoto('b', { index: 1 });
  await getDb().run("UPDATE foto_upload_queue SET status = 'failed' WHERE id = ?", [tanpaWaktu]);
  jest.setSystemTime(NOW + 7 * DAY_MS);
  expect(await purgeStaleFailed()).toBe(0);
  jest.setSystemTime(NOW + 7 * DAY_MS + 1);
  expect(await purgeStaleFailed()).toBe(1);
  expect(await isiSalinan()).toEqual(['b', 'laporannya ditolak']);
});

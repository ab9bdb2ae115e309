import { fileFaults } from '@/platform/files/index.node';
import { getDb, resetDbConnection } from '@/shared/db/sqlite';
import { fotoForm, isiSalinan, kosongkanAntrean, masukSebagai } from '@/testing/foto-rows';

import { markPermanentDrop, markSuccess } from './kirim';
import { purgeStaleFailed, purgeSuccessful } from './rawat';
import { enqueueFoto, siapkanFoto } from './sisip';

const NOW = Date.UTC(2026, 0, 5, 8);
const HARI_MS = 24 * 60 * 60 * 1000;
const MIB = 1024 * 1024;

beforeEach(async () => {
  jest.useFakeTimers({ now: NOW, doNotFake: ['setImmediate', 'nextTick', 'queueMicrotask'] });
  await kosongkanAntrean();
  masukSebagai('u1');
});
afterEach(() => fileFaults.clear());
afterAll(resetDbConnection);

const antre = async (isi: string, lain = {}) => enqueueFoto(await fotoForm(isi, lain));

test('the copy of a delivered photo stays for three days', async () => {
  await markSuccess(await antre('a'), '/foto/a.jpg');
  jest.setSystemTime(NOW + 3 * HARI_MS - 1);
  expect(await purgeSuccessful()).toBe(0);
  jest.setSystemTime(NOW + 3 * HARI_MS);
  expect(await purgeSuccessful()).toBe(1);
  expect(await isiSalinan()).toEqual([]);
});

test('of the copies of delivered photos, the newest stay that fit into 300 MiB', async () => {
  const ukuran = { tua: 1, besar: 101 * MIB, tanpa: null, sedang: 150 * MIB, baru: 50 * MIB };
  for (const [index, [isi, bytes]] of Object.entries(ukuran).entries()) {
    const id = await antre(isi, { index });
    await getDb().run('UPDATE foto_upload_queue SET size_bytes = ? WHERE id = ?', [bytes, id]);
    jest.setSystemTime(NOW + index);
    await markSuccess(id, '/foto/a.jpg');
  }
  await antre('menunggu', { index: 9, fileSize: 50 * MIB });
  expect(await purgeSuccessful()).toBe(2);
  expect(await isiSalinan()).toEqual(['baru', 'menunggu', 'sedang', 'tanpa']);
});

test('the budget counts photos whose size nobody told', async () => {
  const id = await antre('a');
  await markSuccess(id, '/foto/a.jpg');
  expect(await getDb().first('SELECT size_bytes FROM foto_upload_queue')).toEqual({ size_bytes: 1 });
});

test('copies that never got a row are cleared away, once no save can still be at work on them', async () => {
  await antre('antre');
  await siapkanFoto(await fotoForm('lepas', { index: 1 }));
  await purgeSuccessful();
  expect(await isiSalinan()).toEqual(['antre', 'lepas']);
  jest.setSystemTime(NOW + HARI_MS + 1);
  await siapkanFoto(await fotoForm('sedang disimpan', { index: 2 }));
  fileFaults.add(/list/);
  expect(await purgeSuccessful()).toBe(0);
  fileFaults.clear();
  await purgeSuccessful();
  expect(await isiSalinan()).toEqual(['antre', 'sedang disimpan']);
});

test('a photo that failed for good can be tried again for a week', async () => {
  await markPermanentDrop(await antre('a'), 'Server tolak 413');
  const tanpaWaktu = await antre('b', { index: 1 });
  await getDb().run("UPDATE foto_upload_queue SET status = 'failed' WHERE id = ?", [tanpaWaktu]);
  jest.setSystemTime(NOW + 7 * HARI_MS);
  expect(await purgeStaleFailed()).toBe(0);
  jest.setSystemTime(NOW + 7 * HARI_MS + 1);
  expect(await purgeStaleFailed()).toBe(1);
  expect(await isiSalinan()).toEqual(['b']);
});

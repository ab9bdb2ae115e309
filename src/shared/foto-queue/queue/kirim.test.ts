import { catatKerusakan } from '@/shared/db/kerusakan';
import { getDb, resetDbConnection } from '@/shared/db/sqlite';
import { getMutation } from '@/shared/mutation-queue/queue/baca';
import { stopClock } from '@/testing/clock';
import { antreFoto, bacaBaris, isiSalinan, semuaBaris } from '@/testing/foto-rows';
import { queueMutation } from '@/testing/outbox-rows';
import { emptyPhone } from '@/testing/phone';
import { signIn } from '@/testing/sign-in';

import { isTakenOut, REPORT_DELETED } from './baris';
import { giveUpFotosOfDeleted } from './buang';
import {
  fetchPendingBatch,
  jadwalkanTujuanBelumAda,
  markFailure,
  markInProgress,
  markPermanentDrop,
  markSuccess,
  scheduleSoftRetry,
  tahanDiBelakangPerubahan,
} from './kirim';
import { rescueStuckInProgress, resumeAllForNetworkRecovery, retryAllFailed, retryFailed } from './ulang';

const NOW = Date.UTC(2026, 0, 5, 8);

beforeEach(async () => {
  stopClock(NOW);
  await emptyPhone();
  signIn('u1');
});
afterAll(resetDbConnection);

const kirimanBerikut = async (limit?: number) => (await fetchPendingBatch(limit)).map((row) => row.foto_hash);

test('photos with the fewest failures go first, then the oldest, a few at a time', async () => {
  const gagal = await antreFoto('gagal');
  await markFailure(gagal, 'Network Error');
  jest.setSystemTime(NOW + 5000);
  for (const index of [1, 2, 3, 4, 5, 6]) await antreFoto(`${index}`, { index });
  expect(await kirimanBerikut()).toEqual(['1', '2', '3', '4', '5']);
  expect(await kirimanBerikut(9)).toEqual(['1', '2', '3', '4', '5', '6', 'gagal']);
});

test('everybody sends only their own photos, and those of nobody', async () => {
  await antreFoto('u1');
  signIn(null);
  await antreFoto('tanpa pemilik', { index: 1 });
  expect(await kirimanBerikut()).toEqual(['tanpa pemilik']);
  signIn('u2');
  expect(await kirimanBerikut()).toEqual(['tanpa pemilik']);
  signIn('u1');
  expect(await kirimanBerikut()).toEqual(['u1', 'tanpa pemilik']);
});

test('a photo whose edit is lost with a damaged database goes without it', async () => {
  await queueMutation('u1', { id: 'ada' });
  for (const [index, edit] of ['ada', 'hilang'].entries()) {
    const id = await antreFoto(edit, { index });
    await getDb().run('UPDATE foto_upload_queue SET added_by_mutation = ? WHERE id = ?', [edit, id]);
  }
  expect(await kirimanBerikut()).toEqual([]);
  await catatKerusakan(getDb(), { isWhole: false });
  expect(await kirimanBerikut()).toEqual(['hilang']);
});

test('all photos whose reports have changes on their way wait at once, and no others', async () => {
  const perubahan = {
    menunggu: {},
    dikirim: { status: 'in_flight' },
    nanti: { next_retry_at: NOW + 60_000 },
    konflik: { status: 'conflict' },
    sampai: { status: 'sync_scheduled' },
  };
  for (const [resource_id, beda] of Object.entries(perubahan)) await queueMutation('u1', { resource_id, ...beda });
  await queueMutation('u2', { resource_id: 'rekan' });
  for (const laporanId of [...Object.keys(perubahan), 'rekan']) {
    for (const index of [0, 1]) await antreFoto(`${laporanId} ${index}`, { laporanId, index });
  }
  await getDb().run('UPDATE foto_upload_queue SET next_retry_at = NULL');

  await tahanDiBelakangPerubahan();
  const jeda = (await semuaBaris()).map(({ next_retry_at }) => next_retry_at && next_retry_at - NOW);
  expect(jeda).toEqual([2000, 2000, 2000, 2000, 60_500, 60_500, null, null, null, null, null, null]);
});

describe('photos for one place', () => {
  const ukur = { laporanType: 'laporan_penyeimbangan_gardu', group: 'phasa' } as const;

  test.each([
    ['a new photo', {}, {}],
    ['a part that was known by its own id', { parentChildTempId: 'e1', parentChildId: 'j1' }, { parentChildId: 'j1' }],
    [
      'a measurement without a hash',
      { ...ukur, phasa: 'r', whenSlot: 'sesudah' },
      { ...ukur, group: 'r_sesudah', endpoint: null },
    ],
    ['one that others have moved to another place', { index: 1 }, { knownUrls: [], replaces: ['lama'] }],
  ])('go one after the other, the newest last: %s', async (_, pertama, kedua) => {
    const lama = await antreFoto('lama', pertama);
    jest.setSystemTime(NOW - 60_000);
    const baru = await antreFoto('baru', kedua);
    expect(await kirimanBerikut()).toEqual(['lama']);
    await markInProgress(lama);
    expect(await kirimanBerikut()).toEqual([]);
    await markFailure(lama, 'Network Error');
    expect(await kirimanBerikut()).toEqual([]);
    await markSuccess(lama, '/foto/a.jpg');
    expect((await fetchPendingBatch()).map(({ id }) => id)).toEqual([baru]);
  });

  test.each([
    ['one that failed for good', (id: string) => markPermanentDrop(id, 'Server tolak 413')],
    ['one that waits for somebody else to sign in', () => signIn('u2')],
  ])('do not wait for %s', async (_, langkah) => {
    await langkah(await antreFoto('lama'));
    await antreFoto('baru');
    expect(await kirimanBerikut()).toEqual(['baru']);
  });
});

test('a photo that fails for a while is tried again in growing steps, without end', async () => {
  const id = await antreFoto('a');
  const jeda: number[] = [];
  for (let kali = 0; kali < 7; kali += 1) {
    await markFailure(id, 'Network Error');
    jeda.push((await bacaBaris(id))!.next_retry_at! - NOW);
  }
  expect(jeda).toEqual([2000, 4000, 8000, 30_000, 60_000, 300_000, 300_000]);
  expect(await bacaBaris(id)).toMatchObject({ status: 'pending', attempts: 7, last_error: 'Network Error' });
  jest.setSystemTime(NOW + 299_999);
  expect(await kirimanBerikut()).toEqual([]);
  jest.setSystemTime(NOW + 300_000);
  expect(await kirimanBerikut()).toEqual(['a']);
});

test('a clock that is set back holds nothing', async () => {
  await scheduleSoftRetry(await antreFoto('a'));
  expect(await kirimanBerikut()).toEqual([]);
  jest.setSystemTime(NOW - 86_400_000);
  expect(await kirimanBerikut()).toEqual(['a']);
});

test('a photo that is put off did not fail', async () => {
  const id = await antreFoto('a');
  await markInProgress(id);
  await scheduleSoftRetry(id);
  expect(await bacaBaris(id)).toMatchObject({ status: 'pending', attempts: 0, next_retry_at: NOW + 5000 });
});

test.each([
  ['put off', scheduleSoftRetry],
  ['refused for now', (id: string) => jadwalkanTujuanBelumAda(id, 'Laporan belum ada', 5000)],
  ['cut off', (id: string) => markFailure(id, 'Network Error')],
])('a photo whose report was deleted while it was being sent does not go again after it is %s', async (_, gagal) => {
  const id = await antreFoto('a');
  await markInProgress(id);
  await giveUpFotosOfDeleted('t1');
  await gagal(id);
  expect(await bacaBaris(id)).toMatchObject({ status: 'failed', last_error: REPORT_DELETED });
});

test('a regained network lets waiting photos go at once, but keeps how often their target was missing', async () => {
  const [menunggu, dikirim, gagal] = [
    await antreFoto('a'),
    await antreFoto('b', { index: 1 }),
    await antreFoto('c', { index: 2 }),
  ];
  await markFailure(menunggu, 'x');
  await jadwalkanTujuanBelumAda(menunggu, 'Tujuan foto belum ada (percobaan 3/5)', 30_000);
  await markInProgress(dikirim);
  await markPermanentDrop(gagal, 'Server tolak 413');

  expect(await resumeAllForNetworkRecovery({ sertakanInProgress: false })).toBe(1);
  const lastError = 'Tujuan foto belum ada (percobaan 3/5)';
  expect(await bacaBaris(menunggu)).toMatchObject({ attempts: 0, next_retry_at: null, last_error: lastError });
  expect(await kirimanBerikut()).toEqual(['a']);
  expect(await resumeAllForNetworkRecovery()).toBe(1);
  expect(await kirimanBerikut()).toEqual(['a', 'b']);
  expect(await bacaBaris(gagal)).toMatchObject({ status: 'failed', failed_at: NOW, next_retry_at: 32503680000000 });
});

test('an upload that the app did not survive begins anew', async () => {
  await markInProgress(await antreFoto('a'));
  expect([await rescueStuckInProgress(), await rescueStuckInProgress()]).toEqual([1, 0]);
  expect(await kirimanBerikut()).toEqual(['a']);
});

test('photos that failed for good go when somebody tries again: one, those of a report, or all', async () => {
  const ids = [
    await antreFoto('a'),
    await antreFoto('b', { laporanId: 't2' }),
    await antreFoto('c', { laporanId: 't3' }),
  ];
  for (const id of ids) await markPermanentDrop(id, 'Server tolak 413');
  expect(await kirimanBerikut()).toEqual([]);
  await retryFailed(ids[0]!);
  expect(await bacaBaris(ids[0]!)).toMatchObject({ status: 'pending', attempts: 0, last_error: null });
  expect(await retryAllFailed('t2')).toBe(1);
  expect(await kirimanBerikut()).toEqual(['a', 'b']);
  expect(await retryAllFailed()).toBe(1);
});

test('a photo that arrived just before the tap on "try again" is not sent twice', async () => {
  const id = await antreFoto('a');
  await markSuccess(id, '/foto/a.jpg');
  await retryFailed(id);
  expect(await kirimanBerikut()).toEqual([]);
});

test('of another user’s photos, an accepted edit deletes none that it takes out and that only he has', async () => {
  for (const [index, isi] of ['dibuang', 'dibawa', 'sampai'].entries()) await antreFoto(isi, { index });
  await antreFoto('kolase', { group: 'collage' });
  await markSuccess((await semuaBaris())[2]!.id, '/foto/sampai.jpg');
  await getDb().run("UPDATE foto_upload_queue SET removed_by_mutation = 'edit'");
  signIn('u2');
  await queueMutation('u2', { id: 'edit', type: 'temuan.edit', resource_id: 't1' });
  const lagi = await antreFoto('dibawa', { index: 1 });
  await getDb().run("UPDATE foto_upload_queue SET added_by_mutation = 'edit' WHERE id = ?", [lagi]);

  await getDb().run("UPDATE mutation_queue SET status = 'sync_scheduled'");
  const rows = await semuaBaris();
  expect(rows.map((row) => [row.foto_hash, row.status, row.owner_user_id, isTakenOut(row)])).toEqual([
    ['dibuang', 'failed', 'u1', true],
    ['dibawa', 'pending', 'u2', false],
  ]);
});

test('a photo that arrives although an edit takes it out is deleted by that edit', async () => {
  const changes = { fotoEvidenGarduHapus: ['/foto/lain.jpg'] };
  await queueMutation('u1', { id: 'edit', type: 'temuan.edit', payload: JSON.stringify({ changes }) });
  const id = await antreFoto('a', { group: 'eviden_gardu' });
  await markInProgress(id);
  await getDb().run("UPDATE foto_upload_queue SET removed_by_mutation = 'edit'");
  await markSuccess(id, '/foto/a.jpg');
  expect(JSON.parse((await getMutation('edit'))!.payload)).toEqual({
    changes: { fotoEvidenGarduHapus: ['/foto/lain.jpg', '/foto/a.jpg'] },
  });
});

test.each<[string, object, object, string[]]>([
  ['the earlier one of its place', {}, {}, ['sampai', 'sesudahnya']],
  ['none of another place', {}, { index: 1 }, ['lama', 'sampai', 'sesudahnya']],
  ['no evidence of a substation', { group: 'eviden_gardu' }, {}, ['lama', 'sampai', 'sesudahnya']],
  ['no evidence of work', { group: 'eviden_pekerjaan' }, {}, ['lama', 'sampai', 'sesudahnya']],
  ...['inspeksi_rutin_hasil eviden', 'inspeksi_rutin_hasil pd', 'inspeksi_gardu termal:TRAFO'].map(
    (tempat): [string, object, object, string[]] => {
      const [laporanType, group] = tempat.split(' ');
      return [`no photo of ${tempat}`, { laporanType, group }, {}, ['lama', 'sampai', 'sesudahnya']];
    },
  ),
  [
    'the earlier one of a component',
    { laporanType: 'inspeksi_gardu', group: 'komponen:TRAFO' },
    {},
    ['sampai', 'sesudahnya'],
  ],
])('a delivered photo removes %s', async (_, tempat, yangLama, tersisa) => {
  await markPermanentDrop(await antreFoto('lama', { ...tempat, ...yangLama }), 'Server tolak 413');
  const id = await antreFoto('sampai', tempat);
  await antreFoto('sesudahnya', tempat);
  await markSuccess(id, '/foto/sampai.jpg');
  expect([(await semuaBaris()).map((row) => row.foto_hash), await isiSalinan()]).toEqual([tersisa, tersisa]);
});

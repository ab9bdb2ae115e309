import { resetDbConnection } from '@/shared/db/sqlite';
import { stopClock } from '@/testing/clock';
import { antreFoto, bacaBaris, isiSalinan } from '@/testing/foto-rows';
import { queueMutation } from '@/testing/outbox-rows';
import { emptyPhone } from '@/testing/phone';
import { signIn } from '@/testing/sign-in';

import { purgeQueueForLaporan, removeQueueRow } from './buang';
import { pilihFotoEviden } from './eviden';
import { getPendingFotoForLaporan, getQueueStats, hitungFotoMasihDikirim } from './hitung';
import { markInProgress, markPermanentDrop, markSuccess } from './kirim';

beforeEach(async () => {
  await emptyPhone();
  signIn('u1');
});
afterAll(resetDbConnection);

/** One photo in each status, in its own place. */
async function antreSemuaStatus(lain = {}): Promise<void> {
  await antreFoto('menunggu', { index: 0, ...lain });
  await markInProgress(await antreFoto('dikirim', { index: 1, ...lain }));
  await markPermanentDrop(await antreFoto('gagal', { index: 2, ...lain }), 'Server tolak 413');
  await markSuccess(await antreFoto('sampai', { index: 3, ...lain }), '/foto/sampai.jpg');
}

test('a cancelled report takes its photos with it', async () => {
  await antreFoto('a');
  await antreFoto('b', { index: 1 });
  await antreFoto('lain', { laporanId: 't2' });
  await antreFoto('jenis lain', { laporanType: 'inspeksi_gardu', group: 'eviden' });

  expect(await purgeQueueForLaporan('temuan', 't1')).toBe(2);
  expect(await isiSalinan()).toEqual(['jenis lain', 'lain']);
});

test('a single photo goes with its copy', async () => {
  await removeQueueRow(await antreFoto('a'));
  expect(await isiSalinan()).toEqual([]);
});

describe('evidence that was taken out of a report', () => {
  const foto = (hash: string) => ({ group: 'eviden' as const, hash });

  test('is found, and what the server has is named', async () => {
    const a = await antreFoto('a', { group: 'eviden' });
    const b = await antreFoto('b', { group: 'eviden', index: 1 });
    await markPermanentDrop(b, 'Server tolak 413');
    const c = await antreFoto('c', { group: 'eviden', index: 2 });
    await markSuccess(c, '/foto/c.jpg');
    await antreFoto('a', { group: 'kondisi' });
    expect(await pilihFotoEviden('temuan', 't1', [])).toEqual({ ids: [], sudahTerunggah: [] });
    const { ids, sudahTerunggah } = await pilihFotoEviden('temuan', 't1', [foto('a'), foto('b'), foto('c')]);
    expect(ids.sort()).toEqual([a, b, c].sort());
    expect(sudahTerunggah).toEqual([{ group: 'eviden', url: '/foto/c.jpg' }]);
  });

  test('leaves the same picture where it is still wanted, with the file that shows it', async () => {
    await markSuccess(await antreFoto('a', { group: 'eviden', index: 0 }), '/foto/a.jpg');
    const [dibuang, tetap] = [
      await antreFoto('a', { group: 'eviden', index: 1 }),
      await antreFoto('a', { group: 'eviden', index: 2 }),
    ];
    const { local_path: uri } = (await bacaBaris(tetap))!;
    const hasil = await pilihFotoEviden('temuan', 't1', [foto('a')], { kecuali: [foto('a'), { ...foto('a'), uri }] });
    expect(hasil).toEqual({ ids: [dibuang], sudahTerunggah: [] });
  });

  describe('while it is being sent', () => {
    beforeEach(() => stopClock());
    afterEach(() => jest.useRealTimers());

    test('is named as soon as the server has it', async () => {
      const id = await antreFoto('a', { group: 'eviden' });
      await markInProgress(id);
      const hasil = pilihFotoEviden('temuan', 't1', [foto('a')]);
      await markSuccess(id, '/foto/a.jpg');
      await jest.advanceTimersByTimeAsync(250);
      expect((await hasil).sudahTerunggah).toEqual([{ group: 'eviden', url: '/foto/a.jpg' }]);
    });

    test('is waited for some seconds only', async () => {
      const id = await antreFoto('a', { group: 'eviden' });
      await markInProgress(id);
      const hasil = pilihFotoEviden('temuan', 't1', [foto('a')]);
      await jest.advanceTimersByTimeAsync(5000);
      expect(await hasil).toEqual({ ids: [id], sudahTerunggah: [] });
    });
  });
});

test('a report knows how many of its photos are where, and shows them from the phone', async () => {
  await antreSemuaStatus();
  signIn('u2');
  await antreFoto('milik u2', { group: 'eviden', subPath: '/eviden/e1' });
  await antreFoto('laporan lain', { laporanId: 't2' });

  expect(await getQueueStats('t1')).toEqual({ pending: 2, inProgress: 1, failed: 1, success: 1 });
  expect(await getQueueStats('t2')).toEqual({ pending: 1, inProgress: 0, failed: 0, success: 0 });
  expect((await getQueueStats()).pending).toBe(3);
  const dikirim = ['u1', 'u2', null].map((userId) => hitungFotoMasihDikirim('temuan', 't1', userId));
  expect(await Promise.all(dikirim)).toEqual([2, 1, 0]);
  await queueMutation('u1', { type: 'temuan.create', status: 'failed_permanent' });
  // The photo that is being sent goes on. Those that wait for a refused report don't.
  expect(await hitungFotoMasihDikirim('temuan', 't1', 'u1')).toBe(1);

  const tampil = await getPendingFotoForLaporan('temuan', 't1');
  expect(tampil.map(({ group, index, subPath }) => [group, index, subPath])).toEqual([
    ['eviden', 0, '/eviden/e1'],
    ['kondisi', 0, ''],
    ['kondisi', 1, ''],
    ['kondisi', 2, ''],
  ]);
  expect(await getPendingFotoForLaporan('temuan', 't1', { includeRetained: true })).toHaveLength(5);
});

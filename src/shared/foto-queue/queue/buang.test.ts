import { resetDbConnection } from '@/shared/db/sqlite';
import { stopClock } from '@/testing/clock';
import { antreFoto, bacaBaris, isiSalinan } from '@/testing/foto-rows';
import { queueMutation } from '@/testing/outbox-rows';
import { emptyPhone } from '@/testing/phone';
import { signIn } from '@/testing/sign-in';

import { anakSudahDibuang, buangFotoAnak, purgeQueueForLaporan, removeQueueRow } from './buang';
import { buangFotoEviden } from './eviden';
import { getPendingFotoForLaporan, getQueueStats, hitungFotoMasihDikirim, idAntreanFotoLaporan } from './hitung';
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

test('a cancelled report takes its photos with it, or only those that are named', async () => {
  const [a, b, c] = [await antreFoto('a'), await antreFoto('b', { index: 1 }), await antreFoto('c', { index: 2 })];
  await antreFoto('lain', { laporanId: 't2' });
  await antreFoto('jenis lain', { laporanType: 'inspeksi_gardu', group: 'eviden' });

  expect(await purgeQueueForLaporan('temuan', 't1', { hanya: [] })).toBe(0);
  expect(await purgeQueueForLaporan('temuan', 't1', { hanya: [a, b], kecuali: [b] })).toBe(1);
  expect(await idAntreanFotoLaporan('temuan', 't1')).toEqual([b, c]);
  expect(await purgeQueueForLaporan('temuan', 't1', { kecuali: [c] })).toBe(1);
  expect(await purgeQueueForLaporan('temuan', 't1')).toBe(1);
  expect(await isiSalinan()).toEqual(['jenis lain', 'lain']);
});

test('a single photo goes with its copy', async () => {
  await removeQueueRow(await antreFoto('a'));
  expect(await isiSalinan()).toEqual([]);
});

test('photos of a deleted part go, unless they are under way or delivered', async () => {
  await antreSemuaStatus({ parentChildId: 'j1' });
  await antreFoto('jurusan lain', { parentChildId: 'j2' });
  await antreFoto('belum di server', { parentChildTempId: 'sementara' });
  expect(await buangFotoAnak([])).toBe(0);
  expect(await buangFotoAnak(['j1', 'sementara'])).toBe(3);
  expect(await isiSalinan()).toEqual(['dikirim', 'jurusan lain', 'sampai']);
  expect(['j1', 'j2', '', null].map(anakSudahDibuang)).toEqual([true, false, false, false]);
});

describe('evidence that was taken out of a report', () => {
  const foto = (hash: string) => ({ group: 'eviden' as const, hash });

  test('never goes, and what the server has is named', async () => {
    await antreFoto('a', { group: 'eviden' });
    await markPermanentDrop(await antreFoto('b', { group: 'eviden', index: 1 }), 'Server tolak 413');
    await markSuccess(await antreFoto('c', { group: 'eviden', index: 2 }), '/foto/c.jpg');
    await antreFoto('a', { group: 'kondisi' });
    expect(await buangFotoEviden('temuan', 't1', [])).toEqual({ dibuang: 0, sudahTerunggah: [] });
    expect(await buangFotoEviden('temuan', 't1', [foto('a'), foto('b'), foto('c')])).toEqual({
      dibuang: 2,
      sudahTerunggah: [{ group: 'eviden', url: '/foto/c.jpg' }],
    });
    expect(await isiSalinan()).toEqual(['a', 'c']);
  });

  test('leaves the same picture where it is still wanted, with the file that shows it', async () => {
    await markSuccess(await antreFoto('a', { group: 'eviden', index: 0 }), '/foto/a.jpg');
    const [dibuang, tetap] = [
      await antreFoto('a', { group: 'eviden', index: 1 }),
      await antreFoto('a', { group: 'eviden', index: 2 }),
    ];
    const { local_path: uri } = (await bacaBaris(tetap))!;
    const hasil = await buangFotoEviden('temuan', 't1', [foto('a')], { kecuali: [foto('a'), { ...foto('a'), uri }] });
    expect(hasil).toEqual({ dibuang: 1, sudahTerunggah: [] });
    expect(await idAntreanFotoLaporan('temuan', 't1')).not.toContain(dibuang);
    expect(await isiSalinan()).toEqual(['a', 'a']);
  });

  describe('while it is being sent', () => {
    beforeEach(() => stopClock());
    afterEach(() => jest.useRealTimers());

    test('is named as soon as the server has it', async () => {
      const id = await antreFoto('a', { group: 'eviden' });
      await markInProgress(id);
      const hasil = buangFotoEviden('temuan', 't1', [foto('a')]);
      await markSuccess(id, '/foto/a.jpg');
      await jest.advanceTimersByTimeAsync(250);
      expect((await hasil).sudahTerunggah).toEqual([{ group: 'eviden', url: '/foto/a.jpg' }]);
    });

    test('is not sent again when that takes too long', async () => {
      await markInProgress(await antreFoto('a', { group: 'eviden' }));
      const hasil = buangFotoEviden('temuan', 't1', [foto('a')]);
      await jest.advanceTimersByTimeAsync(5000);
      expect(await hasil).toEqual({ dibuang: 1, sudahTerunggah: [] });
      expect(await idAntreanFotoLaporan('temuan', 't1')).toEqual([]);
    });
  });
});

test('a report knows how many of its photos are where, and shows them from the phone', async () => {
  await antreSemuaStatus();
  signIn('u2');
  await antreFoto('milik u2', { group: 'eviden', subPath: '/eviden/e1' });
  await antreFoto('laporan lain', { laporanId: 't2' });

  expect(await getQueueStats('t1')).toEqual({ pending: 2, held: 0, inProgress: 1, failed: 1, success: 1 });
  expect(await getQueueStats('t2')).toEqual({ pending: 1, held: 0, inProgress: 0, failed: 0, success: 0 });
  expect((await getQueueStats()).pending).toBe(3);
  const dikirim = ['u1', 'u2', null].map((userId) => hitungFotoMasihDikirim('temuan', 't1', userId));
  expect(await Promise.all(dikirim)).toEqual([2, 1, 0]);
  await queueMutation('u1', { type: 'temuan.create', resource_id: 't2', status: 'failed_permanent' });
  expect(await hitungFotoMasihDikirim('temuan', 't1', 'u1')).toBe(2);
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

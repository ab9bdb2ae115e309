import { setAppState } from '@/platform/app-state/index.node';
import { databaseFaults } from '@/platform/database/index.node';
import { setNetworkState } from '@/platform/network/index.node';
import { useAuth } from '@/shared/auth/store';
import { getDb } from '@/shared/db/sqlite';
import { antreFoto, bacaBaris, isiSalinan, semuaBaris } from '@/testing/foto-rows';
import { withTemuanOnServer } from '@/testing/foto-server';
import { until } from '@/testing/until';

import { markInProgress, markPermanentDrop } from '../queue/kirim';
import { retryAllFailed } from '../queue/ulang';
import { isFotoWorkerTicking, kickWorker, startFotoUploadWorker, tickSekali } from './worker';

const UNGGAH = '/api/photos/upload';

const standIn = withTemuanOnServer();

const fetchAsli = globalThis.fetch;
const kirim = jest.spyOn(globalThis, 'fetch');
let stop = () => {};
afterEach(() => {
  stop();
  stop = () => {};
  setAppState('active');
  kirim.mockImplementation(fetchAsli);
});

const antreBanyak = async (jumlah: number) => {
  for (let index = 0; index < jumlah; index++) await antreFoto(`foto ${index}`, { index });
};
const status = async () => (await semuaBaris()).map((row) => row.status);

test('all photos go, five side by side', async () => {
  let bersamaan = 0;
  const banyak: number[] = [];
  kirim.mockImplementation((...permintaan) => {
    banyak.push(++bersamaan);
    return fetchAsli(...permintaan).finally(() => (bersamaan -= 1));
  });
  await antreBanyak(12);
  await tickSekali();
  expect([Math.max(...banyak), await status()]).toEqual([5, Array(12).fill('success')]);
});

test('photos for one place go one after the other, and the last one stays', async () => {
  for (const isi of ['lama', 'baru', 'terbaru']) await antreFoto(isi);
  await tickSekali();
  const [foto] = standIn.server.state.berfoto.temuan.get('t1')!.fotoUrls as string[];
  expect(standIn.server.ledger.photos).toHaveLength(3);
  expect(foto).toContain((await semuaBaris())[2]!.foto_hash);
});

test('a failed photo that is tried again never replaces a later one of its place', async () => {
  await markPermanentDrop(await antreFoto('lama'), 'Server tolak 413');
  await antreFoto('baru');
  await tickSekali();
  await retryAllFailed();
  await tickSekali();
  expect([standIn.server.ledger.photos.length, await isiSalinan()]).toEqual([1, ['baru']]);
});

test('a photo whose answer was lost is sent again, and stands in its place once', async () => {
  const id = await antreFoto('a');
  standIn.server.fail({ path: UNGGAH, how: 'drop-after' });
  await tickSekali();
  expect(await bacaBaris(id)).toMatchObject({ status: 'pending' });
  jest.advanceTimersByTime(2000);
  await tickSekali();
  expect(await bacaBaris(id)).toMatchObject({ status: 'success' });
  expect([standIn.asked(), standIn.server.ledger.photos]).toEqual([[UNGGAH, UNGGAH], [expect.anything()]]);
});

test('when the phone can’t store one result, the others are waited for, and that photo goes again', async () => {
  await antreBanyak(5);
  databaseFaults.add(/server_url = \?/);
  let selesai = 0;
  kirim.mockImplementation(async (...permintaan) => {
    // The others are still on their way when the first one fails.
    if (selesai > 0) for (let i = 0; i < 50; i++) await new Promise(setImmediate);
    const jawaban = await fetchAsli(...permintaan);
    selesai += 1;
    return jawaban;
  });
  await tickSekali();
  expect([selesai, isFotoWorkerTicking(), await status()]).toEqual([5, false, Array(5).fill('in_progress')]);

  databaseFaults.clear();
  await tickSekali();
  expect(await status()).toEqual(Array(5).fill('success'));
  expect(standIn.server.ledger.photos).toHaveLength(5);
});

test.each([
  ['somebody else signs in', () => standIn.signIn('eko').id],
  ['the session ends', () => useAuth.setState({ sesiServer: false })],
])('when %s during the preparations, a photo waits for its owner', async (_, terjadi) => {
  await antreBanyak(7);
  const berhenti = getDb().onChange(terjadi);
  await tickSekali();
  berhenti();
  expect([standIn.asked(), await status()]).toEqual([[], Array(7).fill('pending')]);

  standIn.signIn('fajar');
  jest.advanceTimersByTime(5000);
  await tickSekali();
  expect(standIn.server.ledger.photos.map(({ username }) => username)).toEqual(Array(7).fill('fajar'));
});

/** A line that needs so many seconds for one photo, and twice as many for each of two. */
function jalurSempit(detikPerFoto: number): void {
  let bersamaan = 0;
  kirim.mockImplementation(async (alamat, opsi) => {
    bersamaan += 1;
    try {
      for (let detik = 0; detik < detikPerFoto; detik += 1 / bersamaan) {
        await new Promise((lanjut) => setTimeout(lanjut, 1000));
        opsi?.signal?.throwIfAborted();
      }
      return await fetchAsli(alamat, opsi);
    } finally {
      bersamaan -= 1;
    }
  });
}

describe('while the worker runs', () => {
  const dikirim = (kali: number) => until(() => standIn.server.ledger.photos.length === kali && !isFotoWorkerTicking());
  /** Long enough for a request that shouldn't be. */
  const tenang = async () => {
    for (let i = 0; i < 20; i++) await new Promise(setImmediate);
  };

  test('it sends when asked to, now and then, and what an earlier run was sending', async () => {
    await markInProgress(await antreFoto('dari sebelumnya', { index: 9 }));
    setNetworkState({ isConnected: false });
    stop = startFotoUploadWorker();
    expect(startFotoUploadWorker()).toBe(stop);
    await tenang();
    expect([standIn.asked(), await status()]).toEqual([[], ['pending']]);

    setNetworkState({ isConnected: true });
    kickWorker();
    await dikirim(1);
    await antreFoto('a');
    jest.advanceTimersByTime(2000);
    await dikirim(2);

    setAppState('background');
    await antreFoto('b', { index: 1 });
    jest.advanceTimersByTime(29_000);
    await tenang();
    expect(standIn.server.ledger.photos).toHaveLength(2);
    setAppState('active');
    await dikirim(3);

    stop();
    await antreFoto('c', { index: 2 });
    kickWorker();
    jest.advanceTimersByTime(60_000);
    await tenang();
    expect(standIn.server.ledger.photos).toHaveLength(3);
  });

  test('a photo that is queued while another one fails goes without waiting for a timer', async () => {
    await antreFoto('a');
    kirim.mockImplementationOnce(async () => {
      await antreFoto('b', { index: 1 });
      kickWorker();
      throw new Error('putus');
    });
    stop = startFotoUploadWorker();
    await dikirim(1);
    expect(await status()).toEqual(['pending', 'success']);
  });

  test('an empty queue is looked at every half a minute', async () => {
    stop = startFotoUploadWorker();
    for (let i = 0; i < 2; i++) {
      await until(() => !isFotoWorkerTicking());
      jest.advanceTimersByTime(2000);
    }
    await until(() => !isFotoWorkerTicking());
    await antreFoto('a');
    for (let ms = 0; ms < 28_000; ms += 2000) {
      jest.advanceTimersByTime(2000);
      await tenang();
    }
    expect(standIn.asked()).toEqual([]);
    jest.advanceTimersByTime(2000);
    await dikirim(1);
  });

  test.each([
    [40, 6],
    [150, 2],
  ])('over a thin line, where one photo alone takes %i seconds, %i arrive', async (detikPerFoto, jumlah) => {
    jalurSempit(detikPerFoto);
    await antreBanyak(jumlah);
    stop = startFotoUploadWorker();
    const mulai = Date.now();
    await until(async () => {
      await jest.advanceTimersByTimeAsync(1000);
      return Date.now() - mulai > 10 * 60_000 || (await status()).every((satu) => satu === 'success');
    });
    expect(await status()).toEqual(Array(jumlah).fill('success'));
  });
});

import { setAppState } from '@/platform/app-state/index.node';
import { databaseFaults } from '@/platform/database/index.node';
import { files } from '@/platform/files';
import { setNetworkState } from '@/platform/network/index.node';
import { getDb } from '@/shared/db/sqlite';
import { resolveOfflineFoto } from '@/shared/foto-queue/kunci-slot';
import { advance, stopClock } from '@/testing/clock';
import { antreFoto } from '@/testing/foto-rows';
import { emptyPhone } from '@/testing/phone';
import { until } from '@/testing/until';

import { buildFotoTemuanUrl } from './alamat';
import { buildOfflineFotoIndex, startOfflineFotoIndex } from './offline-index';
import { useOfflineFotoIndex } from './offline-index-store';

const ALAMAT = buildFotoTemuanUrl('t1', 0);
const jumlah = () => useOfflineFotoIndex.getState().entries.size;
const jaringan = (isConnected: boolean) =>
  setNetworkState({ isConnected, isInternetReachable: isConnected, type: 'wifi' });
/** Statements run in order, so a build that was started before has read its rows after this. */
const bangunSelesai = () => buildOfflineFotoIndex();

let stop = () => {};
beforeEach(emptyPhone);
afterEach(() => {
  stop();
  jest.useRealTimers();
});

test('a replaced photo gives way to the new one, and stays under its own address until it expires', async () => {
  await antreFoto('lama');
  const selesai =
    "UPDATE foto_upload_queue SET status = 'success', server_url = 'https://s/foto/lama.jpg', retain_until = ?";
  await getDb().run(selesai, [Date.now() + 60_000]);
  await antreFoto('baru');

  const indeks = await buildOfflineFotoIndex();
  const isi = (url: string) => files.readText(resolveOfflineFoto(indeks, url)!);
  expect([await isi(ALAMAT), await isi('https://cdn/foto/lama.jpg?w=200')]).toEqual(['baru', 'lama']);

  stopClock(Date.now() + 61_000);
  expect(resolveOfflineFoto(await buildOfflineFotoIndex(), 'https://cdn/foto/lama.jpg')).toBeNull();
});

test('the index is filled soon after an offline start, keeps its entries when a build fails, and empties online', async () => {
  await antreFoto('a');
  jaringan(false);
  stopClock();
  stop = startOfflineFotoIndex();
  expect(startOfflineFotoIndex()).toBe(stop);
  await advance(3000);
  await until(() => jumlah() === 1);

  databaseFaults.add(/foto_upload_queue/);
  setAppState('active');
  await bangunSelesai().catch(() => {});
  expect(jumlah()).toBe(1);

  jaringan(true);
  expect(jumlah()).toBe(0);
});

test.each([
  ['the network returns', () => jaringan(true)],
  ['the service stops', () => stop()],
])('a build is thrown away when %s meanwhile', async (_, sela) => {
  await antreFoto('a');
  stop = startOfflineFotoIndex();
  jaringan(false);
  sela();
  await bangunSelesai();
  expect(jumlah()).toBe(0);
});

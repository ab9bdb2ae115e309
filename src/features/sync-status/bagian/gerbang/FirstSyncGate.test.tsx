import { act, fireEvent, screen } from '@testing-library/react-native';

import { awakeTags } from '@/platform/keep-awake/index.node';
import type { TestReplica } from '@/platform/replica/index.node';
import { NOT_OPEN } from '@/platform/replica/status';
import type { ReplicaStatus } from '@/platform/replica/types';
import { useAuth } from '@/shared/auth/store';
import { useNetStore } from '@/shared/network/net';
import { usePSAutoHeal } from '@/shared/replica/auto-heal';
import { getPowerSync } from '@/shared/replica/powersync';
import { DorirurConnector } from '@/shared/replica/powersync-konektor';
import { Text } from '@/shared/ui/Text';
import { tunggu } from '@/shared/util/tunggu';
import { advance, stopClock } from '@/testing/clock';
import { renderPiece } from '@/testing/render';

import { FirstSyncGate } from './FirstSyncGate';

const replica = getPowerSync() as TestReplica;
const lapor = (status: Partial<ReplicaStatus>) => act(() => replica.setStatus(status));
const tampil = (teks: string | RegExp) => screen.queryByText(teks) !== null;
const LEWATI = 'Lanjutkan tanpa data';

async function buka(status: Partial<ReplicaStatus> = {}, { online = true, isi = <Text>aplikasi</Text> } = {}) {
  stopClock();
  useNetStore.setState({ isConnected: online });
  replica.setStatus({ ...NOT_OPEN, ...status });
  renderPiece(<FirstSyncGate>{isi}</FirstSyncGate>);
  await advance();
}

afterEach(() => jest.restoreAllMocks());

test('a replica that has synced before lets the user in at once, and its thousands of rows aren’t counted', async () => {
  const baca = jest.spyOn(replica, 'all');
  await buka({ hasSynced: true }, { online: false });
  expect([tampil('aplikasi'), baca.mock.calls.length]).toEqual([true, 0]);
});

test('the first download is followed to its end, and "Data siap" is held only the first time', async () => {
  await buka({ connected: true });
  expect(tampil('Menunggu daftar unduhan…')).toBe(true);
  lapor({ downloading: true, progress: { fraction: 0.02, done: 1234, total: 56_789 } });
  expect([tampil('1.234 / 56.789 operasi'), awakeTags.size]).toEqual([true, 1]);

  lapor({ hasSynced: true, downloading: false, progress: null });
  expect(awakeTags.size).toBe(0);
  await advance(699);
  expect([tampil('Data siap'), tampil('100%'), tampil('aplikasi')]).toEqual([true, true, false]);
  await advance(1);
  expect(tampil('aplikasi')).toBe(true);

  lapor({ hasSynced: false });
  await advance();
  expect(tampil('Menyiapkan data awal')).toBe(true);
  lapor({ hasSynced: true });
  expect(tampil('aplikasi')).toBe(true);
});

test('a download that goes well can be left after 25 s, and goes on', async () => {
  await buka({ connected: true });
  await advance(24_999);
  expect(tampil(LEWATI)).toBe(false);
  await advance(1);
  fireEvent.press(screen.getByText(LEWATI));
  expect([tampil('aplikasi'), replica.status.connected]).toEqual([true, true]);
});

test('the app stays while a table that has stayed empty is downloaded anew', async () => {
  function Register() {
    usePSAutoHeal({ tableName: 'aset_gardu', isEmpty: true, isLoading: false, isOnline: true });
    return <Text>aplikasi</Text>;
  }
  const kosongkan = jest.spyOn(replica, 'disconnectAndClear').mockImplementation(async () => {
    replica.setStatus({ hasSynced: false });
    await tunggu(1000);
  });
  const tiket = { endpoint: '', token: '', expiresAt: new Date() };
  jest.spyOn(DorirurConnector.prototype, 'fetchCredentials').mockResolvedValue(tiket);
  useAuth.setState({ sesiServer: true });
  await buka({ hasSynced: true }, { isi: <Register /> });
  await advance(45_000);
  expect([kosongkan.mock.calls.length, tampil('aplikasi')]).toEqual([1, true]);
  await advance(1000);
  expect(tampil('aplikasi')).toBe(true);
});

test.each([
  ['Tidak ada koneksi', {}, false],
  ['Unduhan terganggu', { downloadError: new Error('HTTP 503') }, true],
])('"%s" offers another try and the way in at once, and the way in stays', async (judul, status, online) => {
  await buka(status, { online });
  expect([judul, 'Coba lagi', LEWATI].map(tampil)).toEqual([true, true, true]);
  act(() => useNetStore.setState({ isConnected: true }));
  lapor({ downloadError: null });
  expect(['Coba lagi', LEWATI].map(tampil)).toEqual([false, true]);
});

test('a replica that opens late counts as failed after 20 s, and is used once it opens', async () => {
  jest.spyOn(replica, 'ready').mockImplementation(() => tunggu(30_000));
  await buka({ hasSynced: true });
  // Nothing is known yet of the data, which is there after all but the first start.
  const belumDiketahui = ['0%', 'Data di perangkat', /^Jangan tutup/];
  expect(['Membuka basis data · Sebentar…', ...belumDiketahui, LEWATI].map(tampil)).toEqual([
    true,
    ...belumDiketahui.map(() => false),
    false,
  ]);
  await advance(20_000);
  expect([/tidak kunjung terbuka/, LEWATI, ...belumDiketahui].map(tampil)).toEqual([true, true, false, false, false]);
  await advance(10_000);
  expect(tampil('aplikasi')).toBe(true);
});

test('a replica that fails to open says why, and the user can go on', async () => {
  jest.spyOn(replica, 'ready').mockRejectedValue(new Error('disk penuh'));
  await buka();
  expect(tampil(/^disk penuh Biasanya/)).toBe(true);
  fireEvent.press(screen.getByText(LEWATI));
  expect(tampil('aplikasi')).toBe(true);
});

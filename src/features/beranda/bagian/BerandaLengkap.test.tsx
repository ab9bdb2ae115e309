import { act, fireEvent, screen } from '@testing-library/react-native';
import { router } from 'expo-router';

import { QK_TEMUAN } from '@/features/temuan/kunci';
import { setAppState } from '@/platform/app-state/index.node';
import { backPhone } from '@/platform/back-button/index.node';
import { receiver } from '@/platform/location/index.node';
import { testMap } from '@/platform/map/index.node';
import { setNetworkState } from '@/platform/network/index.node';
import { secrets } from '@/platform/secure-store/index.node';
import { apiClient } from '@/shared/api/client';
import { useAuth } from '@/shared/auth/store';
import { tundaPassword, useTundaPassword } from '@/shared/auth/tanya-password';
import { getDb } from '@/shared/db/sqlite';
import { emitRecordChanged } from '@/shared/mutation-queue/acara';
import { advance, advanceUntil } from '@/testing/clock';
import { queueMutation } from '@/testing/outbox-rows';
import { emptyPhone } from '@/testing/phone';
import { testQueryClient } from '@/testing/query-client';
import { renderScreen } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

// What loads on demand is loaded here: the router's test tools replace the animation library when they are first used.
import '../peta/IsiPeta';
import './LembarFilter';
import { PEKERJAAN_OPTIONS } from '../lapisan/pekerjaan/opsi';
import { BerandaLengkap } from './BerandaLengkap';

const minta = jest.spyOn(apiClient, 'get');
const TITIK = { latitude: -0.87, longitude: 122.75 };
const laporan = (isi: object[]) => ({ total: 0, count: 0, limit: 0, offset: 0, laporan: isi });
const ROW = { id: 'r1', idLaporan: 'ROW-1', status: 'CLOSED', jumlah: 3, ulp: 'Lawaro Kota', ...TITIK };
const TEMUAN = { id: 't1', status: 'OPEN', ulp: 'Lawaro Kota', ...TITIK };

let jawaban: Record<string, unknown>;
const diminta = () => minta.mock.calls.map(([path]) => path).filter((path) => path in jawaban);
const diPeta = () =>
  testMap.props?.sources
    ?.find(({ id }) => id === 'osm-marker')
    ?.data.match(/"id":"[^"]+/g)
    ?.map((id) => id.slice(6)) ?? [];

async function buka(layer: string) {
  secrets.set('dorirur.home.layer.pekerjaan', layer);
  secrets.set('dorirur.home.layer.wo.dikenalkan', '1');
  const app = renderScreen(<BerandaLengkap />, { routes: { notifikasi: () => null } });
  await advanceUntil(() => testMap.props);
  return app;
}

beforeAll(emptyPhone);

beforeEach(() => {
  testQueryClient.clear();
  secrets.clear();
  receiver.position = null;
  setNetworkState({ isConnected: true, isInternetReachable: true, type: 'wifi' });
  signIn({ role: 'MANAGER_ULP' });
  jawaban = { '/api/laporan-eksekusi-row': laporan([ROW]), '/api/temuan': { temuan: [TEMUAN] } };
  minta.mockReset().mockImplementation((path) => {
    const data = jawaban[path];
    return data ? Promise.resolve({ status: 200, data }) : Promise.reject(new Error('Network Error'));
  });
});

test('a list that fails empties only its own layer, and nobody reads that nothing was done', async () => {
  jawaban['/api/laporan-eksekusi-row'] = null;
  await buka('["eksekusi-row","temuan"]');
  await advanceUntil(() => diPeta().length > 0);
  expect(diPeta()).toEqual(['temuan:t1']);
  expect(screen.queryByText(/0 laporan|pohon/)).toBeNull();
});

test('who reads the map again, and lacks only his password, is asked for it', async () => {
  signIn({ role: 'MANAGER_ULP' }, { sesiServer: false });
  useAuth.setState({ butuhPassword: true });
  tundaPassword(true);
  await buka('[]');
  fireEvent.press(screen.getAllByLabelText('Tampilkan tombol peta')[0]!);
  fireEvent.press(await screen.findByLabelText('Segarkan data'));
  await advanceUntil(() => !useTundaPassword.getState().ditunda);
});

test('of the findings, only those of the period and the open ones are asked for, and each is drawn once', async () => {
  const lama = { ...TEMUAN, id: 't2', status: 'ON_PROGRESS', tanggalTemuan: '2020-01-01' };
  minta.mockImplementation((_path, { params } = {}) => {
    const temuan =
      params?.from || params?.status === 'OPEN' ? [TEMUAN] : params?.status === 'ON_PROGRESS' ? [lama] : [];
    return Promise.resolve({ status: 200, data: { temuan } });
  });
  await buka('["temuan"]');
  await advanceUntil(() => diPeta().length > 1);
  expect(diPeta().sort()).toEqual(['temuan:t1', 'temuan:t2']);
  const params = minta.mock.calls.flatMap(([path, options]) => (path === '/api/temuan' ? [options?.params] : []));
  expect(params.filter((satu) => !satu?.from && !satu?.status)).toEqual([]);
});

test('the findings of all periods are one list, also for who reads the map again', async () => {
  secrets.set('dorirur.home.period', 'SEMUA');
  const dihapus = { temuan: [{ ...TEMUAN, id: 't3' }], dibaca: 0 };
  testQueryClient.setQueryData(QK_TEMUAN.daftar({ limit: 10_000, status: 'OPEN' }), dihapus);
  await buka('["temuan"]');
  await advanceUntil(() => diPeta().length > 0);
  expect(diPeta()).toEqual(['temuan:t1']);
  minta.mockClear();
  fireEvent.press(screen.getAllByLabelText('Tampilkan tombol peta')[0]!);
  fireEvent.press(await screen.findByLabelText('Segarkan data'));
  await advanceUntil(() => diminta().length > 0);
  expect(diminta()).toEqual(['/api/temuan']);
});

test('only the layers that are on are asked for, and not under another screen', async () => {
  await buka('["eksekusi-row"]');
  await advanceUntil(() => diPeta().length > 0);
  expect([diPeta(), diminta()]).toEqual([['row:r1'], ['/api/laporan-eksekusi-row']]);
  screen.getByText('3 pohon');

  act(() => router.push('/notifikasi'));
  await advance();
  void testQueryClient.invalidateQueries();
  await advance(1000);
  expect(diminta()).toHaveLength(1);
  act(() => router.back());
  await advanceUntil(() => diminta().length === 2);
});

test('work on a finding isn’t offered again while the report of it waits on the phone', async () => {
  signIn({ id: 'u1', role: 'YANTEK' });
  await buka('["temuan"]');
  await advanceUntil(() => diPeta().length > 0);
  const at: [number, number] = [TITIK.longitude, TITIK.latitude];
  const geometry = { type: 'Point' as const, coordinates: at };
  const properties = { id: 'temuan:t1', k: 'g' };
  await act(() => testMap.tap(at, { 'osm-marker': [{ type: 'Feature', properties, geometry }] }));
  const mulai = () => screen.queryByText(/Mulai Kerjakan/);
  await advanceUntil(mulai);
  const laporan = { resource_type: 'eksekusi_row', resource_id: 'r9', payload: '{"temuanId":"t1"}' };
  await queueMutation('u1', { type: 'eksekusi_row.create', ...laporan });
  emitRecordChanged({ resourceType: 'eksekusi_row', resourceId: 'r9', where: 'outbox' });
  await advanceUntil(() => !mulai());
  screen.getByText(/detail →/i);
  await getDb().run('DELETE FROM mutation_queue');
});

test('an app that is opened again on the next day asks for that day', async () => {
  jest.setSystemTime(new Date(2026, 0, 31, 20));
  secrets.set('dorirur.home.period', 'HARI_INI');
  await buka('["eksekusi-row"]');
  const hari = () => minta.mock.lastCall?.[1]?.params as { from: string } | undefined;
  await advanceUntil(() => hari()?.from === '2026-01-31');
  act(() => setAppState('background'));
  jest.setSystemTime(new Date(2026, 1, 1, 7));
  act(() => setAppState('active'));
  await advanceUntil(() => hari()?.from === '2026-02-01');
});

test('broken settings give the defaults, and a choice is kept', async () => {
  for (const key of ['beranda.filter.preset', 'dorirur.home.layer.aset', 'dorirur.home.layer.filter']) {
    secrets.set(key, '{');
  }
  await buka('{');
  await advanceUntil(() => diPeta().length > 1);
  expect(diPeta()).toEqual(['row:r1', 'temuan:t1']);

  fireEvent.press(screen.getByRole('button', { name: 'Filter' }));
  await advanceUntil(() => screen.queryByRole('checkbox', { name: /^Eksekusi ROW/ }));
  fireEvent.press(screen.getByRole('checkbox', { name: /^Eksekusi ROW/ }));
  await advanceUntil(() => diPeta().length === 1);
  expect(secrets.get('dorirur.home.layer.pekerjaan')).not.toContain('eksekusi-row');
  expect(screen.getByRole('button', { name: 'Filter, aktif', includeHiddenElements: true })).toBeTruthy();
});

test('who has refused the location is asked again when he looks for himself', async () => {
  receiver.answer = 'denied';
  await buka('{}');
  const sebelum = receiver.timesAsked;
  receiver.answer = 'granted';
  fireEvent.press(screen.getByRole('button', { name: /lokasi/i }));
  await advanceUntil(() => receiver.timesAsked > sebelum);
});

test('layers that another role has left switched on don’t count as a filter', async () => {
  await buka(JSON.stringify([...PEKERJAAN_OPTIONS.map(({ key }) => key), 'kms-row']));
  await advanceUntil(() => diPeta().length > 1);
  expect(screen.getByRole('button', { name: 'Filter' })).toBeTruthy();
});

test('the back button leaves the app with the second press, and belongs to another screen while that is open', async () => {
  await buka('[]');
  expect([backPhone.press(), backPhone.press()]).toEqual([true, false]);
  expect(backPhone.toasts).toEqual(['Tekan sekali lagi untuk keluar']);
  act(() => router.push('/notifikasi'));
  await advance();
  expect(backPhone.press()).toBe(false);
});

test('the filter of the work orders counts no findings, which stand on a layer of their own', async () => {
  minta.mockImplementation((_path, { params } = {}) => {
    const tugas = { id: 'x', sumber: params?.sumber, statusTampil: 'DITUGASKAN', penyulang: 'Melati', ...TITIK };
    return Promise.resolve({ status: 200, data: { rows: [tugas] } });
  });
  await buka('["work-order"]');
  await advanceUntil(() => diPeta().length > 0);
  fireEvent.press(screen.getAllByLabelText('Tampilkan tombol peta')[1]!);
  fireEvent.press(await screen.findByLabelText(/^Layer pekerjaan/));
  fireEvent.press(await screen.findByLabelText('Filter Work Order'));
  expect(await screen.findByRole('checkbox', { name: /^Melati/ })).toHaveTextContent('Melati1');
});

import { onlineManager } from '@tanstack/react-query';
import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import type { ReactElement } from 'react';

import { setNetworkState } from '@/platform/network/index.node';
import { apiClient } from '@/shared/api/client';
import { usePSAutoHeal } from '@/shared/replica/auto-heal';
import { todayWita } from '@/shared/util/wita';
import { emptyPhone } from '@/testing/phone';
import { testQueryClient } from '@/testing/query-client';
import { renderPiece } from '@/testing/render';
import { deliver, emptyReplica, read, show } from '@/testing/replika';
import { signIn } from '@/testing/sign-in';

import { useGarduListPS } from '../data/replika';
import { garduRepo } from '../data/repo';
import { GarduDetailScreen } from './GarduDetailScreen';
import { GarduListScreen } from './GarduListScreen';

jest.mock('@/shared/replica/auto-heal');

const UKUR = '/api/laporan-pengukuran-gardu';

const minta = jest.spyOn(apiClient, 'get');
const diminta = (path: string) => minta.mock.calls.filter(([satu]) => satu === path).length;
const halaman = (nama: string, isi: object[]) => ({ total: 0, count: 0, limit: 0, offset: 0, [nama]: isi });
let jawaban: Record<string, unknown>;

function buka(layar: ReactElement): void {
  renderPiece(layar);
  fireEvent(screen.getByTestId('header-kaca'), 'layout', { nativeEvent: { layout: { height: 120 } } });
}

async function tekan(name: string | RegExp, role = 'button'): Promise<void> {
  fireEvent.press((await screen.findAllByRole(role, { name }))[0]!);
}
const tampak = (teks: string | RegExp) => screen.findByText(teks);

// Once only, since it takes the open replica's file away.
beforeAll(emptyPhone);

beforeEach(async () => {
  await emptyReplica();
  await garduRepo.purge();
  setNetworkState({ isConnected: true, isInternetReachable: true, type: 'wifi' });
  onlineManager.setOnline(true);
  signIn({ role: 'TL_ULP', ulp: 'ULP Kota' });
  jawaban = { [UKUR]: halaman('laporan', []), '/api/aset-gardu': halaman('gardu', []) };
  minta.mockReset().mockImplementation(async (path) => {
    if (!(await jawaban[path])) throw new Error('Network Error');
    return { status: 200, data: await jawaban[path] };
  });
});

test('with an empty replica, Sync says why it failed, and then fills the open list without downloading again', async () => {
  buka(<GarduListScreen />);
  await tampak('Belum ada data gardu');
  jawaban['/api/aset-gardu'] = halaman('gardu', [{ id: 1 }]);
  await tekan('Sync');
  await tampak(/^Format data tidak sesuai \(2 kolom\)/);

  jawaban['/api/aset-gardu'] = halaman('gardu', [{ id: 'a', kodeGardu: 'GT-1' }]);
  await tekan('Sync');
  await tekan('Rekap Data', 'tab');
  await tampak('GT-1');
  expect(screen.queryByText(/^Format data/)).toBeNull();
  const sejauhIni = diminta('/api/aset-gardu');
  await act(() => new Promise((resolve) => setTimeout(resolve, 100)));
  expect(diminta('/api/aset-gardu')).toBe(sejauhIni);
});

test('a search before the register has come calls no substation missing', async () => {
  buka(<GarduListScreen />);
  await tekan('Rekap Data', 'tab');
  fireEvent.changeText(await screen.findByPlaceholderText(/^Cari kode/), 'GT-1');
  await act(() => new Promise((resolve) => setTimeout(resolve, 500)));
  expect(screen.queryByText('Tidak ditemukan')).toBeNull();
  await tampak('Belum ada data gardu');
});

test('the recap keeps its filter when a pull brings measurements and a sync more rows', async () => {
  const gardu = (kode_gardu: string, status_gardu: string, ulp = 'Kota') => ({
    kode_gardu,
    status_gardu,
    ulp,
    kapasitas: 100,
  });
  const rows = [gardu('GT-10', 'VERIFIED'), gardu('GT-2', 'draft'), gardu('X-1', 'verified', 'Desa')];
  await deliver('aset_gardu', rows);
  buka(<GarduListScreen />);
  await tekan('Rekap Data', 'tab');
  await tampak('2 gardu ditampilkan');
  await tekan(/^VERIFIED/);
  await tampak('Belum ada pengukuran');

  jawaban[UKUR] = halaman('laporan', [
    { id: 'l', idLaporan: 'U-1', status: 'PENDING', kodeGardu: 'gt-10', r: 1, kvaTotal: 90 },
  ]);
  const { refreshControl } = screen.root.findAll(({ props }) => !!props.refreshControl)[0]!.props;
  act(() => (refreshControl as ReactElement<{ onRefresh: () => void }>).props.onRefresh());
  await tampak('Beban 90 kVA (90%)');
  await deliver('aset_gardu', [...rows, gardu('GT-3', 'verified'), gardu('GT-4', 'draft')]);
  await tampak('GT-3');
  expect([screen.queryByText('GT-4'), screen.queryByText('2 gardu ditampilkan')].map(Boolean)).toEqual([false, true]);

  fireEvent.changeText(screen.getByPlaceholderText(/^Cari kode/), ' zz ');
  await tampak('Tidak ada gardu yang cocok dengan "zz".');
});

test('substations that a filter hides aren’t said to be missing, and the status that hides them keeps its pill', async () => {
  await deliver('aset_gardu', [
    { kode_gardu: 'GT-1', status_gardu: 'verified' },
    { kode_gardu: 'GT-2', status_gardu: 'pending' },
  ]);
  buka(<GarduListScreen />);
  await tekan('Rekap Data', 'tab');
  await tekan(/^PENDING/);
  fireEvent.changeText(await screen.findByPlaceholderText(/^Cari kode/), 'GT-1');
  await tampak('Tidak ada yang cocok');
  expect(screen.getByRole('button', { name: 'PENDING' })).toHaveTextContent('PENDING0');
  act(() => setNetworkState({ isConnected: false, isInternetReachable: false, type: 'none' }));
  expect(screen.getByText('Longgarkan pencarian atau saringannya.')).toBeTruthy();

  await tekan(/^PENDING/);
  await tampak('GT-1');
});

test('the dashboard narrows to what is tapped, and the total lets go of it', async () => {
  const status = ['Operasi', 'Tidak Aktif', 'aktif'];
  await deliver(
    'aset_gardu',
    status.map((status_operasi, i) => ({ kode_gardu: `G${i}`, status_operasi, kapasitas: i * 50 })),
  );
  buka(<GarduListScreen />);
  await tekan('Aktif: 67%');
  await tekan('Ada data kVA: 1');
  await tampak(/^1 gardu belum punya pengukuran terpakai \(belum diukur \/ arus kosong/);
  await tekan('Total Gardu: 1');
  expect(screen.getByRole('button', { name: 'Kapasitas kVA: 150' })).toBeTruthy();
});

test('measurements that could not be read do not make every substation an unmeasured one', async () => {
  delete jawaban[UKUR];
  await deliver('aset_gardu', [{ kode_gardu: 'GT-1' }]);
  buka(<GarduListScreen />);
  await tampak(/^Pengukuran beban belum bisa dimuat/);
  const belumDiukur = /^1 gardu belum punya pengukuran terpakai \(belum diukur \/ arus kosong/;
  expect(screen.queryByText(belumDiukur)).toBeNull();
  await tekan('Rekap Data', 'tab');
  await tampak('Pengukuran belum terbaca');
  await tekan('Dashboard', 'tab');
  jawaban[UKUR] = halaman('laporan', []);
  await tekan('Coba lagi');
  await tampak(belumDiukur);
  expect(screen.queryByText(/^Pengukuran beban/)).toBeNull();
});

test('where the newest measurements are all of this year, a substation without one isn’t called an unmeasured one', async () => {
  const terbaru = {
    id: 'l',
    idLaporan: 'U-1',
    status: 'CLOSED',
    tanggal: todayWita(),
    kodeGardu: 'GT-1',
    r: 1,
    kvaTotal: 90,
  };
  jawaban[UKUR] = { ...halaman('laporan', [terbaru]), total: 2 };
  await deliver('aset_gardu', [{ kode_gardu: 'GT-1' }]);
  buka(<GarduListScreen />);
  await tampak('KATEGORI BEBAN');
  const pita = /^Beban hanya dari pengukuran terbaru/;
  expect(screen.queryByText(pita)).toBeNull();
  await deliver('aset_gardu', [{ kode_gardu: 'GT-1' }, { kode_gardu: 'GT-2' }]);
  await tampak(pita);
  await tekan('Rekap Data', 'tab');
  await tampak('Tidak ada pengukuran terbaru');
});

test('a search finds no substation that has left the register, though the phone once downloaded it', async () => {
  await garduRepo.upsertMany([{ id: 'lama', kodeGardu: 'GT-12', eviden: [] }]);
  const { result } = await show(() => useGarduListPS('GT-12').data.map(({ id }) => id));
  await waitFor(() => expect(result.current).toEqual(['lama']));
  await deliver('aset_gardu', [{ kode_gardu: 'GT-13' }]);
  await waitFor(() => expect(result.current).toEqual([]));
});

test('a company of 15,000 substations finds the last of them too', async () => {
  await deliver(
    'aset_gardu',
    Array.from({ length: 15_000 }, (_, ke) => ({ kode_gardu: `GT-${10_000 + ke}` })),
  );
  const { result } = await show(() => useGarduListPS().data.at(-1)?.kodeGardu);
  await waitFor(() => expect(result.current).toBe('GT-24999'));
});

test('a search without a hit is no reason to clear the replica', async () => {
  const laporKosong = async (search: string) => {
    await read(() => useGarduListPS(search));
    return jest.mocked(usePSAutoHeal).mock.lastCall?.[0].isEmpty;
  };
  expect([await laporKosong('zz'), await laporKosong('  ')]).toEqual([false, true]);
});

test('a substation that only the server has is waited for, and not called missing meanwhile', async () => {
  let jawab!: (gardu: object) => void;
  jawaban['/api/aset-gardu/baru'] = new Promise((resolve) => (jawab = resolve));
  buka(<GarduDetailScreen id="baru" />);
  await act(() => new Promise((resolve) => setTimeout(resolve, 100)));
  expect(screen.getByText('Memuat detail...')).toBeTruthy();
  jawab({ id: 'baru', kodeGardu: 'GT-9', merk: 'Arunika' });
  await tampak('Arunika');
});

test('without a signal, one that the phone lacks is not found, and nothing is asked', async () => {
  setNetworkState({ isConnected: false, isInternetReachable: false, type: 'none' });
  buka(<GarduDetailScreen id="baru" />);
  await tampak('Gardu tidak ditemukan');
  expect(minta).not.toHaveBeenCalled();
});

test('the detail takes missing photos and history from the server, but asks for no history that the replica has', async () => {
  await deliver('aset_gardu', [{ kode_gardu: 'GT-1' }]);
  jawaban['/api/aset-gardu/1'] = { id: '1', kodeGardu: 'LAIN', eviden: [{ jenis: 'Trafo', fotoUrls: ['a', 'b'] }] };
  jawaban['/api/aset-gardu/1/history'] = { history: [{ id: 'h', action: 'CREATE' }] };
  buka(<GarduDetailScreen id="1" />);
  await tampak('Trafo 2');
  expect(screen.getByRole('heading', { name: 'GT-1' })).toBeTruthy();
  await tekan('Riwayat', 'tab');
  await tampak('Aset dibuat');

  await tekan('Detail', 'tab');
  await deliver('aset_gardu_history', [{ aset_gardu_id: '1', note: 'Trafo diganti' }]);
  await tekan('Riwayat', 'tab');
  await tampak('Trafo diganti');
  expect(diminta('/api/aset-gardu/1/history')).toBe(1);
});

test('the analysis of a peak speaks of the load that the card above it shows', async () => {
  await deliver('aset_gardu', [{ kode_gardu: 'GT-1', kapasitas: 100 }]);
  // The directions add up to more than the totals of currents and voltages give.
  const ukur = { id: 'l', idLaporan: 'U-1', status: 'CLOSED', kodeGardu: 'GT-1', r: 100, s: 100, t: 100, ff: 400 };
  jawaban[UKUR] = halaman('laporan', [{ ...ukur, kvaTotal: 80.1 }]);
  buka(<GarduDetailScreen id="1" />);
  await tekan('Pengukuran', 'tab');
  await tampak('80.1%');
  await tampak(/^• Beban 80% dari kapasitas — mendekati batas/);
});

test('a history that could not be asked for without a signal is not called empty', async () => {
  await deliver('aset_gardu', [{ kode_gardu: 'GT-1' }]);
  // As in the app, the second try waits for a network.
  testQueryClient.setQueryDefaults(['gardu', 'history'], { networkMode: 'offlineFirst', retry: 1, retryDelay: 0 });
  buka(<GarduDetailScreen id="1" />);
  await screen.findByRole('heading', { name: 'GT-1' });
  onlineManager.setOnline(false);
  await tekan('Riwayat', 'tab');
  await tampak('Gagal memuat riwayat');
});

import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';

import { setAppState } from '@/platform/app-state/index.node';
import { backPhone } from '@/platform/back-button/index.node';
import { setNetworkState } from '@/platform/network/index.node';
import { resetPhotoLibrary, testLibrary } from '@/platform/photo-library/index.node';
import { apiClient } from '@/shared/api/client';
import { answerDialog, useDialogs } from '@/shared/ui/dialog/dialog';
import { advanceUntil, stopClock } from '@/testing/clock';
import { fotoGaleri } from '@/testing/galeri-foto';
import { emptyPhone } from '@/testing/phone';
import { testQueryClient } from '@/testing/query-client';
import { renderPiece } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { GaleriScreen } from './GaleriScreen';

const minta = jest.spyOn(apiClient, 'get');

function serverPunya(jumlah: number, { total = jumlah, offset = 0 } = {}): void {
  const foto = Array.from({ length: jumlah }, (_, nomor) => fotoGaleri(`f${offset + nomor}`));
  minta.mockResolvedValue({
    status: 200,
    data: { foto, total, offset, count: jumlah, jumlahPerTanggal: { '2026-03-05': total } },
  });
}

function buka(): void {
  renderPiece(<GaleriScreen />);
  fireEvent(screen.getByTestId('header-kaca'), 'layout', { nativeEvent: { layout: { height: 120 } } });
}

async function tekan(name: string | RegExp, role = 'button'): Promise<void> {
  fireEvent.press((await screen.findAllByRole(role, { name }))[0]!);
}

beforeEach(async () => {
  await emptyPhone();
  resetPhotoLibrary();
  testQueryClient.clear();
  useDialogs.setState({ waiting: [] });
  signIn({ role: 'ADMIN' });
  minta.mockReset();
  serverPunya(3);
});

test('a long press starts a selection, which is saved to the album once, however often it is tapped', async () => {
  jest
    .spyOn(global, 'fetch')
    .mockImplementation(() => Promise.resolve(new Response('foto', { headers: { 'content-type': 'image/jpeg' } })));
  buka();
  fireEvent(await screen.findByRole('button', { name: /f0$/ }), 'longPress');
  await tekan(/f2$/, 'checkbox');
  expect(screen.getByText('2 dipilih')).toBeTruthy();

  const unduh = screen.getByRole('button', { name: 'Unduh foto terpilih' });
  fireEvent.press(unduh);
  fireEvent.press(unduh);
  await screen.findByText('Unduhan selesai');
  expect(testLibrary.photos.map(({ name }) => /f\d/.exec(name)?.[0])).toEqual(['f0', 'f2']);
  expect(screen.getByText('Galeri Foto')).toBeTruthy();
});

test('a photo that fails stays chosen, and the next press saves only that', async () => {
  let hilang = /f2/;
  jest.spyOn(global, 'fetch').mockImplementation((alamat) => {
    const status = hilang.test(String(alamat instanceof Request ? alamat.url : alamat)) ? 503 : 200;
    return Promise.resolve(new Response('foto', { status, headers: { 'content-type': 'image/jpeg' } }));
  });
  buka();
  fireEvent(await screen.findByRole('button', { name: /f0$/ }), 'longPress');
  await tekan(/f2$/, 'checkbox');
  await tekan('Unduh foto terpilih');
  await screen.findByText('Unduhan selesai sebagian');
  expect(screen.getByText('1 dipilih')).toBeTruthy();

  hilang = /tidak ada/;
  act(() => answerDialog(useDialogs.getState().waiting[0]!));
  await tekan('Unduh foto terpilih');
  await screen.findByText('Unduhan selesai');
  expect(testLibrary.photos.map(({ name }) => /f\d/.exec(name)?.[0])).toEqual(['f0', 'f2']);
  expect(screen.getByText('Galeri Foto')).toBeTruthy();
});

test("the phone's back button ends the selection, and only then leaves the gallery", async () => {
  buka();
  fireEvent(await screen.findByRole('button', { name: /f0$/ }), 'longPress');
  act(() => expect(backPhone.press()).toBe(true));
  expect(screen.getByText('Galeri Foto')).toBeTruthy();
  expect(backPhone.press()).toBe(false);
});

test('a gallery that is opened again during a download shows it, and saves no photo a second time', async () => {
  const jawab: (() => void)[] = [];
  jest.spyOn(global, 'fetch').mockImplementation(async () => {
    await new Promise<void>((lanjut) => jawab.push(lanjut));
    return new Response('foto', { headers: { 'content-type': 'image/jpeg' } });
  });
  const pilihDanUnduh = async () => {
    fireEvent(await screen.findByRole('button', { name: /f0$/ }), 'longPress');
    await tekan('Unduh foto terpilih');
  };
  buka();
  await pilihDanUnduh();
  await screen.findByText('Mengunduh 0/1 foto');
  screen.unmount();

  buka();
  await pilihDanUnduh();
  await screen.findByText('Mengunduh 0/1 foto');
  await waitFor(() => expect(jawab).toHaveLength(1));
  jawab[0]!();
  await screen.findByText('Unduhan selesai');
  expect(testLibrary.photos).toHaveLength(1);
  expect(screen.queryByText(/^Mengunduh/)).toBeNull();
});

test('more than 200 photos at once are refused', async () => {
  serverPunya(201);
  buka();
  await tekan('Pilih foto');
  await tekan('Pilih semua');
  await tekan('Unduh foto terpilih');
  expect(await screen.findByText('Maksimal 200 foto sekali unduh. Saat ini terpilih 201.')).toBeTruthy();
});

test('filters go to the server, and hold at the next visit without a request for the defaults', async () => {
  buka();
  await tekan('Bulan Ini');
  await tekan('Semua Periode', 'radio');
  await tekan('Tanpa collage');
  await tekan('Hanya collage', 'radio');
  await screen.findByText('3 foto · Semua Periode');
  screen.unmount();

  testQueryClient.clear();
  minta.mockClear();
  buka();
  await screen.findByText('3 foto · Semua Periode');
  expect(minta.mock.calls.map(([, opsi]) => opsi?.params)).toEqual([
    { collage: 'only', modul: expect.stringMatching(/^eksekusi-row,/), limit: 60, offset: 0 },
  ]);

  await tekan('Semua modul');
  await tekan('Temuan', 'checkbox');
  expect(await screen.findByText('Modul ini tidak punya collage')).toBeTruthy();
  expect(minta).toHaveBeenCalledTimes(1);
});

test('a failed load counts no photos and can be tried again; photos that are loaded stay when the signal goes', async () => {
  minta.mockRejectedValueOnce(new Error('500'));
  buka();
  await screen.findByRole('button', { name: 'Coba lagi' });
  expect(screen.queryByText(/\d foto/)).toBeNull();
  await tekan('Coba lagi');
  await screen.findByText('3 foto · Bulan Ini');
  act(() => setNetworkState({ isConnected: false, isInternetReachable: false, type: 'none' }));
  await tekan(/f1$/);
  expect(await screen.findByText('2 / 3')).toBeTruthy();
});

test('when the next page fails, the photos stay, and only a press asks for that page again', async () => {
  serverPunya(60, { total: 61 });
  buka();
  await screen.findByText('61 foto · Bulan Ini');
  minta.mockClear().mockRejectedValue(new Error('500'));
  const keAkhir = () => fireEvent(screen.getAllByRole('button', { name: /f0$/ })[0]!, 'endReached');
  keAkhir();
  await screen.findByText('Masih ada foto lain, tetapi belum bisa dimuat.');
  keAkhir();

  serverPunya(1, { total: 61, offset: 60 });
  await tekan('Coba lagi');
  await waitFor(() => expect(screen.queryByText(/^Masih ada/)).toBeNull());
  expect(minta.mock.calls.map(([, opsi]) => opsi?.params?.offset)).toEqual([60, 60]);
});

test('photos that couldn’t be read again stay, and are said to be old', async () => {
  buka();
  await screen.findByText('3 foto · Bulan Ini');
  minta.mockRejectedValue(new Error('500'));
  await act(() => testQueryClient.refetchQueries());
  await screen.findByText(/^Data per .* belum bisa diperbarui\.$/, {}, { timeout: 4000 });
  screen.getAllByRole('button', { name: /f0$/ });
});

test("the day's photos are yesterday's when the gallery was left open overnight without a signal", async () => {
  stopClock(new Date(2026, 2, 5, 17, 40));
  buka();
  await advanceUntil(() => screen.queryAllByText('Hari Ini · 5 Mar 2026').length > 0);
  act(() => setNetworkState({ isConnected: false, isInternetReachable: false, type: 'none' }));
  jest.setSystemTime(new Date(2026, 2, 6, 7, 15));
  act(() => setAppState('active'));
  expect(screen.queryAllByText('Kemarin · 5 Mar 2026')).not.toEqual([]);
  jest.useRealTimers();
});

test('a new photo in the list leaves the one that is looked at in view', async () => {
  buka();
  await tekan(/f1$/);
  await screen.findByText('2 / 3');
  serverPunya(4);
  await act(() => testQueryClient.refetchQueries());
  expect(await screen.findByText('4 foto · Bulan Ini')).toBeOnTheScreen();
  expect(screen.getByText('2 / 3')).toBeTruthy();
});

import { act, fireEvent, screen } from '@testing-library/react-native';

import { keyValueStore } from '@/platform/key-value';
import { setNetworkState } from '@/platform/network/index.node';
import { emptyPhone } from '@/testing/phone';
import { renderScreen } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { bukuPenyulangApi } from '../api';
import { bacaBuku, bacaDaftarBuku } from '../rekaman';
import { BukuPenyulangScreen } from './BukuPenyulangScreen';

const tampak = (teks: string | RegExp) => screen.findByText(teks);

/** Two UP3s have a feeder of one key. */
const DAFTAR = bacaDaftarBuku({
  penyulang: ['TIMUR', 'BARAT'].map((up3Key) => ({ key: 'MAWAR', nama: 'MAWAR', up3Key, ulp: [up3Key] })),
});
const buku = (up3: string) =>
  bacaBuku({
    penyulang: { key: 'MAWAR', nama: 'MAWAR', up3, jumlahSegmen: 1 },
    periode: { dari: '2024-01-01', sampai: '2024-02-01' },
    jaringan: {},
    temuan: {},
  });

async function ketuk(teks: string | RegExp): Promise<void> {
  const [baris] = await screen.findAllByText(teks);
  await act(() => Promise.resolve(fireEvent.press(baris!)));
}

async function tekan(name: string | RegExp): Promise<void> {
  const [tombol] = await screen.findAllByRole('button', { name });
  await act(() => Promise.resolve(fireEvent.press(tombol!)));
}

function buka(): void {
  renderScreen(<BukuPenyulangScreen />, { url: '/buku-penyulang' });
}
async function ukur(): Promise<void> {
  await screen.findByRole('button', { name: /^Penyulang:/ });
  const header = await screen.findByTestId('header-kaca');
  fireEvent(header, 'layout', { nativeEvent: { layout: { height: 120 } } });
}

const bacaDaftar = jest.spyOn(bukuPenyulangApi, 'daftar');
const bacaIsi = jest.spyOn(bukuPenyulangApi, 'buku');

beforeEach(async () => {
  await emptyPhone();
  setNetworkState({ isConnected: true, isInternetReachable: true, type: 'wifi' });
  signIn({ id: 'u1', role: 'TL_UP3' });
  bacaIsi.mockClear();
  bacaDaftar.mockResolvedValue(DAFTAR);
});

test('the figures of a feeder never stand under its namesake of another UP3', async () => {
  bacaIsi.mockImplementation(({ up3 }) => (up3 === 'TIMUR' ? Promise.resolve(buku('TIMUR')) : new Promise(() => {})));
  buka();
  await ukur();
  await ketuk(/^Timur · 0 zona/);
  await tampak(/^Timur · 0 zona · 1 segmen/);

  await tekan(/^Penyulang:/);
  await ketuk('Barat');
  await tampak('Memuat buku penyulang…');
  expect(screen.queryByText(/^Timur · 0 zona · 1 segmen/)).toBeNull();
});

test('the book of another feeder starts at its top, also when it is there at once', async () => {
  bacaIsi.mockImplementation(({ up3 }) => Promise.resolve(buku(up3)));
  const pilih = async (up3: string) => {
    await tekan(/^Penyulang:/);
    await ketuk(up3);
    await tampak(new RegExp(`^${up3} · 0 zona · 1 segmen`));
  };
  const terpilih = () => screen.getByRole('tab', { selected: true });
  buka();
  await ukur();
  await ketuk(/^Barat · 0 zona/);
  await pilih('Timur');

  fireEvent(screen.getByText('0 segmen di master'), 'layout', { nativeEvent: { layout: { y: 900 } } });
  fireEvent.press(screen.getByRole('tab', { name: 'Jaringan' }));
  expect(terpilih()).toHaveTextContent('Jaringan');
  await pilih('Barat');
  expect(terpilih()).toHaveTextContent('Ringkasan');
});

test('a zone whose book can’t be had is given up again', async () => {
  bacaIsi.mockImplementation(({ up3, zona }) => {
    const isi = buku(up3);
    return zona
      ? Promise.reject(new Error('putus'))
      : Promise.resolve({ ...isi, penyulang: { ...isi.penyulang, zonaDaftar: ['SATU'] } });
  });
  buka();
  await ukur();
  await ketuk(/^Timur · 0 zona/);
  await tampak(/^Timur · 0 zona · 1 segmen/);
  await tekan('Zona: Semua');
  await ketuk('Satu');
  await tampak('Buku penyulang belum bisa dimuat');
  await tekan('Zona: Satu');
  await ketuk('Semua zona');
  await tampak(/^Timur · 0 zona · 1 segmen/);
});

test('a remembered zone that the office has renamed gives way to the whole feeder', async () => {
  const pilihan = { penyulang: { key: 'MAWAR', up3: 'TIMUR' }, zona: 'SATU' };
  await keyValueStore.set('dorirur.bukuPenyulang.pilihan.u1', JSON.stringify(pilihan));
  bacaIsi.mockImplementation(({ up3, zona }) => {
    const isi = buku(up3);
    return Promise.resolve({ ...isi, penyulang: { ...isi.penyulang, zona, zonaDaftar: ['Zona A'] } });
  });
  buka();
  await ukur();
  await screen.findByRole('button', { name: 'Zona: Semua' });
  expect(bacaIsi).toHaveBeenLastCalledWith(expect.objectContaining({ zona: '' }));
});

test('a remembered feeder of a unit that the leader has left gives way to the list', async () => {
  const pilihan = { penyulang: { key: 'MELATI', up3: 'UTARA' }, zona: 'SATU' };
  await keyValueStore.set('dorirur.bukuPenyulang.pilihan.u1', JSON.stringify(pilihan));
  bacaIsi.mockRejectedValue(new Error('Penyulang tidak ditemukan'));
  buka();
  await ukur();
  await tampak(/^2 penyulang di wilayah Anda/);
});

test('a user without a choice of their own starts with the list, and a failed list says so', async () => {
  await keyValueStore.set(
    'dorirur.bukuPenyulang.pilihan.u2',
    JSON.stringify({ penyulang: { key: 'MAWAR', up3: 'TIMUR' } }),
  );
  bacaDaftar.mockRejectedValue(new Error('putus'));
  buka();
  await ukur();
  await tampak('Daftar penyulang belum bisa dimuat');
  expect(bacaIsi).not.toHaveBeenCalled();
  bacaDaftar.mockResolvedValue(DAFTAR);
  await tekan('Coba lagi');
  await tampak(/^2 penyulang di wilayah Anda/);
});

import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { router } from 'expo-router';
import { createRef } from 'react';

import { setNetworkState } from '@/platform/network/index.node';
import { apiClient } from '@/shared/api/client';
import { useAuth } from '@/shared/auth/store';
import { initNetListener } from '@/shared/network/net';
import { testQueryClient } from '@/testing/query-client';
import { renderPiece } from '@/testing/render';
import { signIn } from '@/testing/sign-in';
import { survivesSpoiltAnswers } from '@/testing/spoil';

import { PencarianBeranda, type PencarianHandle } from './PencarianBeranda';
import { bacaHasilCari } from './rekaman';
import { susunHasilCari } from './rute';

const item = (jenis: string, lain = {}) => ({ jenis, id: 'a/1', label: `Satu ${jenis}`, ...lain });
const jawaban = (...hasil: object[]) => ({ kelompok: [{ kunci: 'k', label: 'Kelompok', lebih: true, hasil }] });

test('no spoilt answer takes the search down', () => {
  survivesSpoiltAnswers(jawaban(item('gardu', { hint: 'Jl. Melati' })), bacaHasilCari, (data) => {
    susunHasilCari(data, 'ADMIN');
  });
});

test.each([
  ['gardu', {}, 'ADMIN', '/gardu/a%2F1'],
  ['tiang', {}, 'YANTEK', '/aset-tiang/detail?id=a%2F1'],
  ['penyulang', { ulp: 'ULP Kota', penyulang: 'melati ' }, 'ADMIN', '/aset-penyulang/detail?id=KOTA%7CMELATI'],
  ['penyulang', { ulp: 'ULPX' }, 'ADMIN', '/aset-penyulang/detail?id=ULPX%7C'],
  ['penyulang', {}, 'ADMIN', '/aset-penyulang/detail?id=%E2%80%94%7C'],
  ['temuan', {}, 'HAR_ROW', '/temuan/a%2F1'],
  ['temuan-gardu', {}, 'HAR_ROW', null],
  ['temuan-gardu', {}, 'INSPEKSI', '/temuan/a%2F1'],
  ['gangguan', {}, 'INSPEKSI', null],
  ['work-order-gardu', {}, undefined, '/work-order/a%2F1'],
  ['gardu', {}, undefined, null],
  ['gardu', { id: '' }, 'ADMIN', null],
  ['gardu', { id: '..' }, 'ADMIN', null],
  ['constructor', {}, 'ADMIN', null],
] as const)('a hit of the kind %s with %j opens for %s at %s', (jenis, lain, role, rute) => {
  const kelompok = susunHasilCari(bacaHasilCari(jawaban(item(jenis, lain))), role);
  expect(kelompok.flatMap(({ hasil }) => hasil.map((satu) => satu.rute))).toEqual(rute ? [rute] : []);
});

describe('the overlay', () => {
  const MARKERS = [{ id: 'gardu:1', latitude: 0, longitude: 0, title: 'GT12', statusLabel: 'Normal' }];
  const get = jest.spyOn(apiClient, 'get');
  const onPilih = jest.fn();
  beforeAll(async () => {
    initNetListener();
    await import('./LapisanCari');
  });

  async function cari(teks: string): Promise<void> {
    const ref = createRef<PencarianHandle>();
    renderPiece(<PencarianBeranda ref={ref} markers={MARKERS} top={40} onPilih={onPilih} />);
    act(() => ref.current!.buka());
    fireEvent.changeText(await screen.findByPlaceholderText('Cari gardu, laporan, alamat…'), teks);
  }

  beforeEach(() => {
    setNetworkState({ isConnected: true });
    signIn({ role: 'ADMIN' });
    testQueryClient.clear();
    get.mockReset().mockResolvedValue({ data: jawaban(item('gardu')) } as never);
  });

  test('shows what can be searched, then the hits of the map and of the server', async () => {
    await cari(' ');
    expect(screen.getByText('Bisa dicari')).toBeTruthy();
    fireEvent.changeText(screen.getByPlaceholderText(/^Cari/), ' Gt12 ');
    fireEvent.press(await screen.findByText('GT12'));
    expect(onPilih).toHaveBeenCalledWith(MARKERS[0]);
  });

  test('opens the record that the server has found', async () => {
    const push = jest.spyOn(router, 'push').mockReturnValue();
    await cari('xyz');
    expect(await screen.findByText('Tidak ketemu di peta')).toBeTruthy();
    fireEvent.press(await screen.findByRole('button', { name: 'Kelompok Satu gardu' }));
    expect(get).toHaveBeenCalledWith('/api/cari', expect.objectContaining({ params: { q: 'xyz' } }));
    expect(push).toHaveBeenCalledWith('/gardu/a%2F1');
  });

  test('a failed request takes the former hits away, and without a signal or a session none is sent', async () => {
    await cari('xyz');
    await screen.findByText('Satu gardu');
    get.mockRejectedValue(new Error('putus'));
    fireEvent.changeText(screen.getByPlaceholderText(/^Cari/), 'xyza');
    expect(await screen.findByText('Pencarian server gagal. Coba lagi sebentar.')).toBeTruthy();
    expect(screen.queryByText('Satu gardu')).toBeNull();
    get.mockResolvedValueOnce({ data: jawaban(item('gardu')) } as never);
    fireEvent.press(screen.getByRole('button', { name: 'Coba lagi' }));
    expect(await screen.findByText('Satu gardu')).toBeTruthy();
    fireEvent.changeText(screen.getByPlaceholderText(/^Cari/), 'xyzab');
    expect(await screen.findByText('Pencarian server gagal. Coba lagi sebentar.')).toBeTruthy();
    const diminta = get.mock.calls.length;
    act(() => setNetworkState({ isConnected: false }));
    fireEvent.changeText(screen.getByPlaceholderText(/^Cari/), 'abc');
    expect(await screen.findByText('Offline — pencarian server butuh internet.')).toBeTruthy();
    act(() => {
      setNetworkState({ isConnected: true });
      signIn({ role: 'ADMIN' }, { sesiServer: false });
    });
    expect(await screen.findByText(/^Sesi sedang offline/)).toBeTruthy();
    act(() => useAuth.setState({ butuhPassword: true }));
    expect(await screen.findByRole('button', { name: 'Masukkan password' })).toBeTruthy();
    await waitFor(() => expect(get.mock.calls.length).toBe(diminta));
  });
});

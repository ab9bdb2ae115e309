import { act, fireEvent, screen } from '@testing-library/react-native';
import { usePathname } from 'expo-router';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { hostPembaruan } from '@/config/pembaruan';
import { setAppState } from '@/platform/app-state/index.node';
import { installer } from '@/platform/installer';
import { setNetworkState } from '@/platform/network/index.node';
import { holdApp } from '@/platform/page-leave/held';
import { apiClient } from '@/shared/api/client';
import { initNetListener } from '@/shared/network/net';
import { answerDialog, showDialog, useDialogs } from '@/shared/ui/dialog/dialog';
import { KolomAplikasi } from '@/shared/ui/KolomAplikasi';
import { DiBawahKabar } from '@/shared/ui/ruang-kabar';
import { Text } from '@/shared/ui/Text';
import { MINUTE_MS } from '@/shared/util/durasi';
import { advance, advanceUntil, stopClock } from '@/testing/clock';
import { renderPiece } from '@/testing/render';

import type { VersionCheckInfo } from '../versi';
import { UpdateGate } from './UpdateGate';

jest.mock('expo-router', () => ({ ...jest.requireActual<object>('expo-router'), usePathname: jest.fn(() => '/') }));

const get = jest.spyOn(apiClient, 'get');
const TAWARAN = { updateAvailable: true, latestVersion: '1.4.0', minVersion: '1.0.0', downloadUrl: '' };
const jawab = (info: Partial<VersionCheckInfo>) =>
  get.mockResolvedValue({ status: 200, data: { ...TAWARAN, ...info } });
const tampil = () => screen.queryAllByText(/^Update (Wajib|tersedia)/).map(({ props }) => props.children as string);

async function buka(): Promise<void> {
  renderPiece(
    <UpdateGate>
      <Text>Beranda</Text>
    </UpdateGate>,
  );
  screen.getByText('Beranda');
  await advance(1500);
}

async function kembaliSetelah(menit: number): Promise<void> {
  await advance(menit * MINUTE_MS);
  act(() => setAppState('active'));
  await advance();
}

beforeAll(initNetListener);
beforeEach(() => {
  stopClock();
  get.mockReset();
  useDialogs.setState({ waiting: [] });
});

test('a failed check shows nothing and counts: the next one is 30 minutes later', async () => {
  get.mockRejectedValue(new Error('offline'));
  await buka();
  expect(get.mock.calls[0]?.[1]?.params).toEqual({ channel: 'staging', platform: 'android', installed: '1.0.0' });
  jawab({ updateRequired: true });
  await kembaliSetelah(29);
  expect(tampil()).toEqual([]);
  await kembaliSetelah(1);
  expect(tampil()).toEqual(['Update Wajib']);

  get.mockRejectedValue(new Error('offline'));
  await kembaliSetelah(30);
  expect(tampil()).toEqual(['Update Wajib']);
});

test('an update that became compulsory waits until a half-filled form has been left, also one below the home', async () => {
  jest.mocked(usePathname).mockReturnValue('/eksekusi-row/create');
  const lepas = holdApp();
  jawab({ updateRequired: true });
  await buka();
  await advance(MINUTE_MS);
  expect(tampil()).toEqual([]);
  jest.mocked(usePathname).mockReturnValue('/');
  screen.rerender(<UpdateGate />);
  await advance(MINUTE_MS);
  expect(tampil()).toEqual([]);
  lepas();
  await advance(1000);
  expect(tampil()).toEqual(['Update Wajib']);
});

test('an update that became compulsory leaves whoever has lost the signal since to their work, until it is back', async () => {
  jawab({ updateRequired: true });
  const lepas = holdApp();
  await buka();
  act(() => setNetworkState({ isConnected: false, isInternetReachable: false, type: 'none' }));
  lepas();
  await advance(MINUTE_MS);
  expect(tampil()).toEqual([]);
  act(() => setNetworkState({ isConnected: true, isInternetReachable: true, type: 'cellular' }));
  await advance(MINUTE_MS);
  expect(tampil()).toEqual(['Update Wajib']);
});

test('a compulsory update never covers a dialog, behind which its own messages would wait unseen', async () => {
  showDialog('HP dipakai bersama');
  jawab({ updateRequired: true });
  await buka();
  expect(tampil()).toEqual([]);
  act(() => answerDialog(useDialogs.getState().waiting[0]!));
  await advance(1000);
  expect(tampil()).toEqual(['Update Wajib']);
});

test('the screens begin below the banner, and what covers the whole window at its edge', async () => {
  const Tepi = () => <Text>{`tepi ${useSafeAreaInsets().top}`}</Text>;
  const tepi = () => screen.getAllByText(/^tepi/).map(({ props }) => props.children as string);
  jawab({});
  renderPiece(
    <UpdateGate>
      <DiBawahKabar kabar="pembaruan">
        <Tepi />
        <KolomAplikasi>
          <Tepi />
        </KolomAplikasi>
      </DiBawahKabar>
    </UpdateGate>,
  );
  const [asli] = tepi();
  await advance(1500);
  fireEvent(screen.getByText(/^Update tersedia/), 'layout', { nativeEvent: { layout: { height: 60 } } });
  expect(Number(tepi()[0]!.slice(5))).toBeGreaterThanOrEqual(60);
  expect(tepi()[1]).toBe(asli);
  fireEvent.press(screen.getByRole('button', { name: 'Tutup' }));
  expect(tepi()).toEqual([asli, asli]);
});

test('a closed banner stays away until another version is offered', async () => {
  jawab({});
  await buka();
  fireEvent.press(screen.getByRole('button', { name: 'Tutup' }));
  await kembaliSetelah(30);
  expect(tampil()).toEqual([]);
  jawab({ latestVersion: '1.4.1' });
  await kembaliSetelah(30);
  expect(tampil()).toEqual(['Update tersedia · v1.4.1']);
});

test.each([
  ['https://play.google.com/store/apps', 'Cara memasang pembaruan'],
  [`http://${hostPembaruan.paket}/a.apk`, 'Tautan tidak dikenal'],
  [undefined, 'Tautan tidak dikenal'],
])('the address %s is not downloaded in the app', async (downloadUrl, judul) => {
  jawab({ downloadUrl });
  await buka();
  fireEvent.press(screen.getByRole('button', { name: 'Update' }));
  expect(screen.getByText(judul)).toBeTruthy();
});

test('a refused download is explained, and "Coba lagi" shows its progress', async () => {
  jest
    .spyOn(installer, 'transfer')
    .mockResolvedValueOnce(404)
    .mockImplementationOnce((_url, _berkas, { onProgress }) => new Promise(() => onProgress(54, 100)));
  jawab({ updateRequired: true, downloadUrl: `https://${hostPembaruan.paket}/a.apk` });
  await buka();
  fireEvent.press(screen.getByRole('button', { name: 'Update Sekarang' }));
  await advanceUntil(() => screen.queryByText(/^Server pembaruan menolak unduhan/));
  fireEvent.press(screen.getByRole('button', { name: 'Coba lagi' }));
  await advanceUntil(() => screen.queryByText('Mengunduh 54%'));
  expect(screen.getByRole('button', { name: 'Mengunduh 54%' })).toBeDisabled();
});

test('who asks for the update over a half-filled form hears that it waits for that', async () => {
  jest.spyOn(installer, 'transfer').mockReturnValue(new Promise(() => {}));
  const lepas = holdApp();
  jawab({ downloadUrl: `https://${hostPembaruan.paket}/b.apk` });
  await buka();
  fireEvent.press(screen.getByRole('button', { name: 'Update' }));
  expect(screen.getByText('Dipasang setelah isian selesai')).toBeTruthy();
  lepas();
});

import { act, fireEvent, screen } from '@testing-library/react-native';
import { NavigationContext } from 'expo-router/react-navigation';

import { resetSharing, testSharing } from '@/platform/sharing/index.node';
import { apiClient } from '@/shared/api/client';
import { useNetStore } from '@/shared/network/net';
import { useDialogs } from '@/shared/ui/dialog/dialog';
import { queueMutation, queuePhoto } from '@/testing/outbox-rows';
import { emptyPhone } from '@/testing/phone';
import { renderPiece } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { TombolBagikanWa } from './TombolBagikanWa';

async function tekan(name: string | RegExp) {
  const tombol = await screen.findByRole('button', { name });
  await act(() => Promise.resolve(fireEvent.press(tombol)));
}

function tampilkan(data: unknown, bagian?: string[]) {
  const get = jest.spyOn(apiClient, 'get').mockResolvedValue({ status: 200, data });
  renderPiece(<TombolBagikanWa jenis="laporan_kms_row" id="l1" bagian={bagian} />);
  return get;
}

beforeEach(() => {
  jest.restoreAllMocks();
  resetSharing();
  useDialogs.setState({ waiting: [] });
  useNetStore.setState({ isConnected: true });
});

test('without a signal it says so and asks nobody', async () => {
  useNetStore.setState({ isConnected: false });
  const get = tampilkan({});
  await tekan('Bagikan ke WhatsApp');
  expect(screen.getByText('Butuh internet untuk membagikan')).toBeTruthy();
  expect(get).not.toHaveBeenCalled();
});

test('it says what the message lacks: what still waits on this phone, and photos for which it has no room', async () => {
  await emptyPhone();
  signIn({ id: 'u1' });
  await queueMutation('u1', { resource_id: 'l1' });
  await queuePhoto('u1', { resource_client_id: 'h1' });
  tampilkan({ teks: 'Laporan', foto: Array.from({ length: 32 }, (_, ke) => ({ url: `/${ke}` })) }, ['h1']);
  await tekan('Bagikan ke WhatsApp');
  expect(screen.getByText(/tidak ikut dibagikan: perubahan dan 1 foto\. Hanya 30 dari 32 foto/)).toBeTruthy();
});

test('a report whose photos still wait on this phone isn’t said to have none', async () => {
  await emptyPhone();
  signIn({ id: 'u1' });
  await queuePhoto('u1', { resource_client_id: 'l1' });
  tampilkan({ teks: 'Laporan' });
  await tekan('Bagikan ke WhatsApp');
  expect(screen.getByText(/tidak ikut dibagikan: 1 foto/)).toBeTruthy();
  expect(screen.queryByText('Data ini tidak punya foto')).toBeNull();
});

test('when no photo can be had, the text alone goes to the app that was chosen', async () => {
  testSharing.installed = ['whatsapp', 'whatsapp-business'];
  tampilkan({ teks: 'Laporan', foto: [{ url: 'bukan-alamat' }] });
  await tekan('Bagikan ke WhatsApp');
  await tekan(/^Kirim lewat WhatsApp/);
  await tekan(/^Teks \+ 1 foto/);
  await tekan('Kirim teks saja');
  await screen.findByRole('button', { name: 'Bagikan ke WhatsApp', disabled: false });
  expect(testSharing.shared).toEqual([{ app: 'whatsapp-business', text: 'Laporan', files: [] }]);
});

test.each([
  ['the sheet', () => Promise.resolve({ status: 200, data: { teks: 'Laporan' } })],
  ['the dialog of a failure', () => Promise.reject(new Error('terputus'))],
])('%s never comes over a screen that was opened meanwhile', async (_, jawab) => {
  const isFocused = jest.fn(() => true);
  const get = jest.spyOn(apiClient, 'get').mockImplementation(() => {
    isFocused.mockReturnValue(false);
    return jawab();
  });
  renderPiece(
    <NavigationContext value={{ isFocused } as never}>
      <TombolBagikanWa jenis="laporan_kms_row" id="l1" />
    </NavigationContext>,
  );
  await tekan('Bagikan ke WhatsApp');
  await screen.findByRole('button', { name: 'Bagikan ke WhatsApp', disabled: false });
  expect(get).toHaveBeenCalled();
  expect(screen.queryByText('Teks saja')).toBeNull();
  expect(useDialogs.getState().waiting).toEqual([]);
});

import { act, fireEvent, screen } from '@testing-library/react-native';
import { ScrollView } from 'react-native';

import { setNetworkState } from '@/platform/network/index.node';
import { emptyPhone } from '@/testing/phone';
import { renderScreen } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { rincianPenyulangApi } from '../api';
import { bacaRincian } from '../rekaman-rincian';
import { RincianInspeksiPenyulangScreen } from './RincianInspeksiPenyulangScreen';

const tampak = (teks: string | RegExp) => screen.findByText(teks);
const tekan = async (role: string, name: string | RegExp) => {
  const satu = (await screen.findAllByRole(role, { name })).at(-1)!;
  await act(() => Promise.resolve(fireEvent.press(satu)));
};

const rincian = jest.spyOn(rincianPenyulangApi, 'rincian');
const riwayat = jest.spyOn(rincianPenyulangApi, 'riwayat');

beforeEach(async () => {
  await emptyPhone();
  setNetworkState({ isConnected: true, isInternetReachable: true, type: 'wifi' });
  signIn('u1');
});
afterEach(() => signIn(null));

function buka(penyulang: string | null): void {
  renderScreen(<RincianInspeksiPenyulangScreen penyulang={penyulang} />);
  fireEvent(screen.getByTestId('header-kaca'), 'layout', { nativeEvent: { layout: { height: 120 } } });
}

const TERLAMBAT = { zona: 'Utara', segmen: 'Seksi 2', terakhir: { inspeksiId: 's1', tanggalInspeksi: '2020-01-01' } };

test('a tap on the legend lists the segments of that age, and a history that failed isn’t called empty', async () => {
  rincian.mockResolvedValue(
    bacaRincian({ ringkasan: { sesi: 7 }, segmen: [TERLAMBAT, { ...TERLAMBAT, segmen: 'Seksi 3' }] }),
  );
  riwayat.mockRejectedValue(new Error('gagal'));
  buka('Mawar');
  await tampak('7');
  await tekan('tab', /^Segmen/);
  await tampak('Zona Utara');
  await tekan('button', /^Terlambat/);
  await tampak(/^Seksi 2/);
  await tekan('button', /^Jatuh tempo/);
  await tampak('Ubah saringan umur atau zona.');
  await tekan('tab', /^Patroli/);
  await tampak('Riwayat gagal dimuat');
});

test('without a feeder nothing is asked, and a failure says so', async () => {
  rincian.mockReset().mockRejectedValue(new Error('gagal'));
  riwayat.mockReset().mockResolvedValue([]);
  buka(null);
  await tampak('Pilih penyulang');
  expect(rincian).not.toHaveBeenCalled();
  buka('Mawar');
  await tampak('Gagal memuat rincian — tarik ke bawah untuk mencoba lagi.');
});

test('nothing that scrolls around the pickers takes the first tap beside their search fields', async () => {
  riwayat.mockReset().mockResolvedValue([]);
  buka(null);
  await tampak('Pilih penyulang');
  const semua = screen.UNSAFE_getAllByType(ScrollView).map(({ props }) => props.keyboardShouldPersistTaps as string);
  expect([...new Set(semua)]).toEqual(['handled']);
});

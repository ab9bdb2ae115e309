import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import type * as Library from '@testing-library/react-native/pure';
import { router, Stack } from 'expo-router';

import { asetJtmTulisApi } from '@/features/aset-jtm/api';
import { setNetworkState } from '@/platform/network/index.node';
import { HttpError } from '@/shared/api/http';
import { formDraft } from '@/shared/form/draft';
import type * as Leftover from '@/shared/form/use-leftover';
import type * as Dialogs from '@/shared/ui/dialog/dialog';
import { advanceUntil, untilDrawn } from '@/testing/clock';
import { emptyPhone } from '@/testing/phone';
import { endInBackground } from '@/testing/put-away';
import { testQueryClient } from '@/testing/query-client';
import { renderPiece, renderScreen } from '@/testing/render';
import { signIn } from '@/testing/sign-in';
import type * as SignIn from '@/testing/sign-in';

import { asetTiangApi, asetTiangTulisApi } from '../api';
import { PetaTiangKartu } from '../bagian/daftar/PetaTiangKartu';
import { bacaDetail } from '../rekaman';
import { DetailTiangScreen } from './DetailTiangScreen';
import { UbahTiangScreen } from './UbahTiangScreen';

const TIANG = { id: 't1', nomorTiang: '00012', kodeTiang: 'K-1', kategori: 'JTM', latitude: -0.9, longitude: 122.7 };
const detail = (lain = {}) => bacaDetail({ ...TIANG, ...lain });

async function tekan(name: string): Promise<void> {
  const [tombol] = await screen.findAllByRole('button', { name });
  await act(() => Promise.resolve(fireEvent.press(tombol!)));
}

const buka = (id: string) =>
  renderScreen(<UbahTiangScreen id={id} />, {
    url: '/aset-tiang/ubah',
    routes: { 'aset-tiang/detail': () => null, 'aset-tiang/index': () => null },
  });

beforeEach(async () => {
  await emptyPhone();
  setNetworkState({ isConnected: true, isInternetReachable: true, type: 'wifi' });
  signIn({ role: 'TL_ULP' });
  jest.spyOn(asetJtmTulisApi, 'wilayahTulis').mockResolvedValue([{ up3Key: 'TIMUR', ulpKey: 'KOTA', ulp: null }]);
});

const tanpaJawaban = new HttpError('Terlalu lama.', { method: 'POST', path: '/', headers: new Headers() });

test('a new pole that may have been saved is looked for before it is sent again, also after Android has ended the app', async () => {
  const tambah = jest.spyOn(asetTiangTulisApi, 'tambah').mockRejectedValue(tanpaJawaban);
  const bingkai = jest.spyOn(asetJtmTulisApi, 'tiangBingkai').mockImplementation(() => {
    const tiang = { ...detail(), id: 't9', saluran: [], urutanMaks: null };
    return Promise.resolve({ total: 1, count: 1, tiang: [tiang] });
  });
  // The line is gone for the first look too.
  bingkai.mockRejectedValueOnce(tanpaJawaban);
  jest.spyOn(asetTiangApi, 'detail').mockResolvedValue(detail({ id: 't9' }));
  jest.spyOn(asetTiangTulisApi, 'ubah').mockResolvedValue();
  const daftar = ['aset-tiang', 'daftar', {}];
  testQueryClient.setQueryData(daftar, {});
  const pertama = buka('');
  await screen.findByText('KOTA');
  fireEvent.changeText(screen.getByLabelText('Latitude'), '-0,9');
  fireEvent.changeText(screen.getByLabelText('Longitude'), '122.7');
  await tekan('Simpan');
  await screen.findByText(/mungkin sudah tersimpan/);
  expect(testQueryClient.getQueryState(daftar)?.isInvalidated).toBe(true);
  expect(bingkai).toHaveBeenCalledTimes(1);
  fireEvent.changeText(screen.getByLabelText('Keterangan'), 'Miring');

  await endInBackground(pertama);
  const layar = buka('');
  await screen.findByText('Isian terakhir di layar ini belum tersimpan.');
  await tekan('Simpan');
  await waitFor(() => expect(layar.getPathname()).toBe('/aset-tiang/detail'));
  expect(tambah).toHaveBeenCalledTimes(1);
});

test.each([
  ['is offered again, and looked for before it is sent again, while the register lacks it', false],
  ['isn’t offered again where the register has it, and the empty form says so', true],
])('a new pole whose save is cut off by the end of the app %s', async (_, tersimpan) => {
  const tambah = jest.spyOn(asetTiangTulisApi, 'tambah').mockReturnValue(new Promise(() => {}));
  tambah.mockClear();
  const pertama = buka('');
  await screen.findByText('KOTA');
  fireEvent.changeText(screen.getByLabelText('Latitude'), '-0,9');
  fireEvent.changeText(screen.getByLabelText('Longitude'), '122.7');
  fireEvent.changeText(screen.getByLabelText('Keterangan'), 'Miring');
  await tekan('Simpan');
  await waitFor(() => expect(tambah).toHaveBeenCalledTimes(1));
  await endInBackground(pertama);

  const tiang = { ...detail(), id: 't8', saluran: [], urutanMaks: null };
  const bingkai = jest
    .spyOn(asetJtmTulisApi, 'tiangBingkai')
    .mockResolvedValue({ total: 1, count: 1, tiang: tersimpan ? [tiang] : [] });
  bingkai.mockClear();
  jest.spyOn(asetTiangApi, 'detail').mockResolvedValue(detail({ id: 't8', keterangan: 'Miring' }));
  buka('');
  const keterangan = await screen.findByLabelText('Keterangan');
  expect(keterangan.props.value).toBe(tersimpan ? '' : 'Miring');
  expect(bingkai).toHaveBeenCalledTimes(1);
  expect(screen.queryByText('Tiang terakhir Anda sudah tersimpan sebagai K-1.') !== null).toBe(tersimpan);
  if (tersimpan) return;
  await tekan('Simpan');
  await waitFor(() => expect(tambah).toHaveBeenCalledTimes(2));
  expect(bingkai).toHaveBeenCalledTimes(2);
});

/** Whether a new run of the app, on the same phone, asks about an older pole. */
const ditanyaLagi = () =>
  jest.isolateModulesAsync(async () => {
    jest.requireActual<typeof SignIn>('@/testing/sign-in').signIn({ role: 'TL_ULP' });
    const { useLeftoverOpening } = jest.requireActual<typeof Leftover>('@/shared/form/use-leftover');
    const { useDialogs } = jest.requireActual<typeof Dialogs>('@/shared/ui/dialog/dialog');
    const { renderHook } = jest.requireActual<typeof Library>('@testing-library/react-native/pure');
    renderHook(() => useLeftoverOpening({ kind: 'new' }, 'aset-tiang', { inSeries: true }));
    await untilDrawn(() => useDialogs.getState().waiting.length === 1);
  });

test('who adds poles one after another is asked once about an older one, and again when he leaves a form or the app has ended', async () => {
  await formDraft.save('aset-tiang', 'u1', { title: '', data: { keterangan: 'Miring' }, savedAt: 0 });
  jest.spyOn(asetTiangTulisApi, 'tambah').mockResolvedValue('t9');
  const tambah = async ({ mulaiBaru = false }) => {
    const layar = buka('');
    if (mulaiBaru) await tekan('Mulai baru');
    await screen.findByText('KOTA');
    // Whoever isn't asked reads that the older one is still there.
    expect(Boolean(screen.queryByText(/masih ada/))).toBe(!mulaiBaru);
    fireEvent.changeText(screen.getByLabelText('Latitude'), '-0,9');
    fireEvent.changeText(screen.getByLabelText('Longitude'), '122.7');
    await tekan('Simpan');
    await waitFor(() => expect(layar.getPathname()).toBe('/aset-tiang/detail'));
    layar.unmount();
  };
  const tinggalkan = async ({ mulaiBaru = false }) => {
    const layar = buka('');
    if (mulaiBaru) await tekan('Mulai baru');
    expect((await screen.findByLabelText('Keterangan')).props.value).toBe('');
    layar.unmount();
  };
  await tinggalkan({ mulaiBaru: true });
  await tambah({ mulaiBaru: true });
  await tambah({});
  jest.useRealTimers();
  await ditanyaLagi();
  await tinggalkan({});
  await tinggalkan({ mulaiBaru: true });
});

test.each([
  [404, { error: 'Tiang tidak ditemukan' }, 'Tiang tidak ditemukan'],
  [403, { error: 'Di luar wilayah' }, 'Tiang tidak ditemukan'],
  [401, { error: 'Unauthorized' }, 'Sesi berakhir. Silakan login ulang.'],
  [404, undefined, 'Tiang gagal dimuat'],
])('a pole whose read meets %i with %j: "%s"', async (status, data, teks) => {
  const gagal = new HttpError('gagal', { method: 'GET', path: '/', headers: new Headers() }, { status, data });
  jest.spyOn(asetTiangApi, 'detail').mockRejectedValue(gagal);
  testQueryClient.clear();
  renderScreen(<DetailTiangScreen id="t1" />);
  await advanceUntil(() => screen.queryByText(teks));
  expect(screen.queryByText('Tiang tidak ditemukan') !== null).toBe(teks === 'Tiang tidak ditemukan');
});

test('what a colleague changes behind the open form isn’t changed back', async () => {
  const baca = jest.spyOn(asetTiangApi, 'detail').mockResolvedValue(detail());
  const ubah = jest.spyOn(asetTiangTulisApi, 'ubah').mockResolvedValue();
  buka('t1');
  const ukuran = await screen.findByLabelText('Ukuran');
  baca.mockResolvedValue(detail({ jenis: 'BESI' }));
  await act(() => testQueryClient.refetchQueries({ queryKey: ['aset-tiang'] }));
  fireEvent.changeText(ukuran, '9/200');
  await tekan('Simpan');
  await waitFor(() => expect(ubah).toHaveBeenCalledWith('t1', { ukuranTiang: '9/200' }, expect.anything()));
});

test('the form is filled with what a colleague has changed since the pole was last shown', async () => {
  testQueryClient.setQueryData(['aset-tiang', 'detail', 't1'], detail({ keterangan: 'Miring' }));
  jest.spyOn(asetTiangApi, 'detail').mockResolvedValue(detail({ keterangan: 'Sudah tegak' }));
  buka('t1');
  expect((await screen.findByLabelText('Keterangan')).props.value).toBe('Sudah tegak');
});

test('who deletes a pole that he opened from the first screen is back there, and not at the detail of the pole', async () => {
  jest.spyOn(asetTiangApi, 'detail').mockResolvedValue(detail());
  jest.spyOn(asetTiangTulisApi, 'hapus').mockResolvedValue();
  const { getPathname } = renderScreen(<></>, {
    routes: {
      'aset-tiang/_layout': () => <Stack />,
      'aset-tiang/detail': () => null,
      'aset-tiang/ubah': () => <UbahTiangScreen id="t1" />,
    },
  });
  act(() => router.push('/aset-tiang/detail'));
  act(() => router.push('/aset-tiang/ubah'));
  fireEvent.changeText(await screen.findByLabelText('Keterangan'), 'Dobel');
  await tekan('Hapus Tiang');
  await tekan('Hapus');
  await waitFor(() => expect(getPathname()).toBe('/'));
});

test('a change that may have been saved can be taken back', async () => {
  jest.spyOn(asetTiangApi, 'detail').mockResolvedValue(detail({ ukuranTiang: '9/200' }));
  const ubah = jest.spyOn(asetTiangTulisApi, 'ubah').mockRejectedValueOnce(tanpaJawaban).mockResolvedValue();
  buka('t1');
  const ukuran = await screen.findByLabelText('Ukuran');
  fireEvent.changeText(ukuran, '11/200');
  await tekan('Simpan');
  await screen.findByText(/mungkin sudah tersimpan/);
  fireEvent.changeText(ukuran, '9/200');
  await tekan('Simpan');
  await waitFor(() => expect(ubah).toHaveBeenLastCalledWith('t1', { ukuranTiang: '9/200' }, expect.anything()));
});

test.each([
  [
    'new pole',
    '',
    () => {
      setNetworkState({ isInternetReachable: false });
      jest.spyOn(asetTiangApi, 'daftar').mockRejectedValue(tanpaJawaban);
    },
  ],
  ['change', 't1', () => jest.spyOn(asetTiangApi, 'detail').mockRejectedValue(tanpaJawaban)],
])('a %s that never left the phone isn’t called one that may have been saved', async (_, id, putuskan) => {
  jest.spyOn(asetTiangApi, 'detail').mockResolvedValue(detail());
  jest.spyOn(asetTiangTulisApi, 'tambah').mockRejectedValue(tanpaJawaban);
  buka(id);
  fireEvent.changeText(await screen.findByLabelText('Latitude'), '-0,91');
  fireEvent.changeText(screen.getByLabelText('Longitude'), '122.7');
  if (!id) await screen.findByText('KOTA');
  act(putuskan);
  await tekan('Simpan');
  await screen.findByText(/Data ini belum tersimpan\.$/);
});

test('points that can’t be had are no empty map, and can be asked for again', async () => {
  const titik = jest.spyOn(asetTiangApi, 'titik').mockRejectedValue(new Error('putus'));
  renderPiece(<PetaTiangKartu saringan={{}} />);
  await screen.findByText('Titik gagal dimuat');
  expect(screen.queryByText(/^Tidak ada tiang berkoordinat/)).toBeNull();
  titik.mockResolvedValue({ total: 0, count: 0, titik: [] });
  await tekan('Coba lagi');
  await screen.findByText(/^Tidak ada tiang berkoordinat/);
});

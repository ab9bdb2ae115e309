import { act, fireEvent, renderHook, screen } from '@testing-library/react-native';
import { Dimensions, View } from 'react-native';
import { fireGestureHandler, getByGestureTestId } from 'react-native-gesture-handler/jest-utils';

import { files } from '@/platform/files';
import { photoLibraryFaults, resetPhotoLibrary, testLibrary } from '@/platform/photo-library/index.node';
import { resetSharing, sharingFaults, testSharing } from '@/platform/sharing/index.node';
import { useNetStore } from '@/shared/network/net';
import { useDialogs } from '@/shared/ui/dialog/dialog';
import { SisaKetukan } from '@/shared/ui/SisaKetukan';
import { advance, stopClock } from '@/testing/clock';
import { renderPiece } from '@/testing/render';
import { until } from '@/testing/until';

import { PhotoPreviewModal } from '../PhotoPreviewModal';
import { useGaleriFoto } from '../use-galeri-foto';
import { clampLightboxIndex } from './aturan';
import { PhotoLightbox, type PhotoLightboxProps } from './PhotoLightbox';

const LEBAR = Math.min(480, Dimensions.get('window').width);
const TINGGI = Dimensions.get('window').height;
const daftar = (jumlah: number) =>
  Array.from({ length: jumlah }, (_, nomor) => ({
    url: `${files.documents}foto-queue/${nomor}.png`,
    label: `Tiang ${nomor}`,
    meta: `Meta ${nomor}`,
  }));
const onClose = jest.fn();

const lightbox = (props: Partial<PhotoLightboxProps> = {}) => (
  <PhotoLightbox visible images={daftar(3)} initialIndex={0} onClose={onClose} {...props} />
);

async function buka(props?: Partial<PhotoLightboxProps>) {
  renderPiece(lightbox(props));
  await advance(100);
}

/** Presses a button and waits for the work that it starts. */
const tekan = (name: string) => act(() => Promise.resolve<void>(fireEvent.press(screen.getByRole('button', { name }))));

function gulirKe(halaman: number) {
  const ukuran = {
    contentSize: { width: 3 * LEBAR, height: TINGGI },
    layoutMeasurement: { width: LEBAR, height: TINGGI },
  };
  fireEvent.scroll(screen.getByTestId('halaman-foto'), {
    nativeEvent: { contentOffset: { x: halaman * LEBAR, y: 0 }, ...ukuran },
  });
}

beforeEach(async () => {
  stopClock();
  onClose.mockClear();
  resetPhotoLibrary();
  resetSharing();
  useDialogs.setState({ waiting: [] });
  useNetStore.setState(useNetStore.getInitialState());
  for (const { url, label } of daftar(3)) await files.writeText(url, label);
});
afterEach(() => jest.useRealTimers());

test.each([
  [2.7, 5, 2],
  [-3, 5, 0],
  [99, 5, 4],
  [NaN, 5, 0],
  [Infinity, 5, 0],
  [1, 0, 0],
  [1, NaN, 0],
])('index %d of %d photos opens at %d', (index, count, posisi) => {
  expect(clampLightboxIndex(index, count)).toBe(posisi);
});

test.each([
  [1, null, 0],
  [20, '20 / 20', 20],
  [21, '21 / 21', 0],
])('%d photos have the counter %s and %d thumbnails', async (jumlah, hitungan, kecil) => {
  await buka({ images: daftar(jumlah), initialIndex: 99 });
  expect(screen.queryByText(/ \/ /)?.props.children ?? null).toBe(hitungan);
  expect(screen.queryAllByRole('button', { name: /^Foto \d/ })).toHaveLength(kecil);
});

test('texts follow when a swipe comes to rest, but a save takes the photo under the finger', async () => {
  await buka();
  gulirKe(0.7);
  expect(screen.getByText('Meta 0')).toBeTruthy();
  await tekan('Unduh foto ke galeri');
  expect(Buffer.from(testLibrary.photos[0]!.bytes).toString()).toBe('Tiang 1');
  expect(screen.getByText('Tersimpan di album Dorirur')).toBeTruthy();

  gulirKe(1);
  await advance(2500);
  expect(screen.getByText('Meta 1')).toBeTruthy();
  expect(screen.queryByText('Tersimpan di album Dorirur')).toBeNull();
});

test.each<[string, () => void]>([
  ['Perlu versi aplikasi terbaru', () => (testLibrary.available = false)],
  ['Buka Pengaturan', () => (testLibrary.permissions = { full: 'blocked', write: 'blocked' })],
  ['Foto gagal diunduh. Periksa sinyal lalu coba lagi.', () => photoLibraryFaults.add(/createAlbum|add/)],
])('a save that cannot be done says "%s"', async (teks, siapkan) => {
  siapkan();
  await buka();
  await tekan('Unduh foto ke galeri');
  expect(screen.getByText(teks)).toBeTruthy();
  expect(testLibrary.photos).toEqual([]);
});

test('a save that fails after closing is told in a dialog', async () => {
  photoLibraryFaults.add(/createAlbum|add/);
  await buka();
  fireEvent.press(screen.getByRole('button', { name: 'Unduh foto ke galeri' }));
  screen.rerender(lightbox({ visible: false }));
  await act(() => until(() => useDialogs.getState().waiting.length > 0));
  expect(screen.getByText('Unduh foto')).toBeTruthy();
});

test('a photo on the phone is shared as a copy, which stays until the next share', async () => {
  await buka({ initialIndex: 2 });
  await tekan('Bagikan foto');
  const [pertama = ''] = testSharing.shared[0]?.files ?? [];
  expect([pertama, await files.readText(pertama)]).toEqual([expect.stringMatching(/share-\d+\.png$/), 'Tiang 2']);

  await tekan('Bagikan foto');
  expect([testSharing.shared.length, await files.info(pertama)]).toEqual([2, null]);
});

test('a share that fails shows no message, and can be tried again', async () => {
  await buka({ initialIndex: 2 });
  sharingFaults.add(/share/);
  await tekan('Bagikan foto');
  expect([screen.queryByRole('alert'), useDialogs.getState().waiting]).toEqual([null, []]);

  sharingFaults.clear();
  await tekan('Bagikan foto');
  expect(testSharing.shared).toHaveLength(1);
});

test('a photo that is ready only after closing isn’t shared any more', async () => {
  await buka();
  const copied = jest.spyOn(files, 'copy');
  fireEvent.press(screen.getByRole('button', { name: 'Bagikan foto' }));
  screen.rerender(lightbox({ visible: false }));
  await act(() => until(() => copied.mock.calls.length > 0));
  await act(async () => void (await copied.mock.results[0]!.value));
  expect(testSharing.shared).toEqual([]);
});

test('an action runs once the lightbox has had time to close', async () => {
  const onPress = jest.fn();
  await buka({ aksi: [{ label: 'Hapus', bahaya: true, onPress }] });
  await tekan('Hapus');
  await advance(449);
  expect([onClose.mock.calls.length, onPress.mock.calls.length]).toEqual([1, 0]);
  await advance(1);
  expect(onPress).toHaveBeenCalledTimes(1);
});

test('what lies below the lightbox takes no second tap until its action has begun', async () => {
  const dengan = (visible: boolean) => (
    <>
      {lightbox({ visible, aksi: [{ label: 'Ambil ulang', onPress: () => {} }] })}
      <SisaKetukan />
    </>
  );
  renderPiece(dengan(true));
  fireEvent.press(screen.getByRole('button', { name: 'Ambil ulang' }), { nativeEvent: { pageX: 94, pageY: 608 } });
  screen.rerender(dengan(false));
  await advance(500);
  expect(screen.UNSAFE_getByType(SisaKetukan).findAllByType(View)).toHaveLength(1);
});

test.each([
  ['a slow drag of 24 %', 0.24, 0, 1, 0],
  ['a drag of 26 %', 0.26, 0, 1, 1],
  ['a short flick upwards', -0.05, -1200, 1, 1],
  ['a long fast drag on a zoomed photo', 0.6, 3000, 2, 0],
])('%s (%d, %d per second, zoom %d) closes it %d times', async (_, bagian, velocityY, scale, kali) => {
  await buka({ images: daftar(1) });
  act(() => fireGestureHandler(getByGestureTestId('cubit-foto'), [{ scale: 1 }, { scale }, { scale }]));
  await advance(100);
  const tarikan = { translationY: bagian * TINGGI, velocityY };
  act(() => fireGestureHandler(getByGestureTestId('tutup-foto'), [{ translationY: 0 }, tarikan, tarikan]));
  await advance(1000);
  expect(onClose).toHaveBeenCalledTimes(kali);
});

test('a photo that fails to load says so', async () => {
  await buka({ images: daftar(1) });
  expect(screen.getByText('Memuat foto...')).toBeTruthy();
  fireEvent(screen.getByLabelText('Tiang 0'), 'error');
  expect(screen.getByText('Foto gagal dimuat')).toBeTruthy();
  expect(screen.queryByText('Memuat foto...')).toBeNull();

  const tanpaSinyal = 'Foto ini belum ada di HP. Buka lagi saat ada sinyal.';
  expect(screen.queryByText(tanpaSinyal)).toBeNull();
  act(() => useNetStore.setState({ type: 'none' }));
  act(() => useNetStore.setState(useNetStore.getInitialState()));
  expect(screen.getByText(tanpaSinyal)).toBeTruthy();
});

test("a screen's lightbox opens at an address, and shows one that isn't in its list alone", () => {
  const images = daftar(3);
  const { result, rerender } = renderHook(useGaleriFoto, { initialProps: images });
  const sesudah = (url: string) => {
    act(() => result.current.buka(url));
    return result.current.props;
  };
  expect(sesudah(images[2]!.url)).toMatchObject({ visible: true, images, initialIndex: 2 });
  const distempel = [...images.slice(0, 2), { ...images[2]!, url: 'stempel' }];
  rerender(distempel);
  expect(result.current.props).toMatchObject({ images: distempel, initialIndex: 2 });
  expect(sesudah('lain')).toMatchObject({ visible: true, images: [{ url: 'lain', label: 'Foto' }], initialIndex: 0 });
  expect(sesudah('').visible).toBe(false);
});

test.each([
  [{ uri: 'a', headers: { authorization: 'bearer  t1' } }, ['Foto'], 't1'],
  [{ uri: 'a', photos: ['b', 'c'], title: 'Sesudah' }, ['Sesudah · 1', 'Sesudah · 2'], undefined],
  [{ photos: ['b', 'c'], headers: { Authorization: 'Basic t1' } }, ['Foto 1', 'Foto 2'], undefined],
])('the preview of %j has the labels %j and the token %s', async (props, labels, authToken) => {
  renderPiece(<PhotoPreviewModal visible onClose={onClose} {...props} />);
  await advance(100);
  expect(screen.UNSAFE_getByType(PhotoLightbox).props).toMatchObject({
    images: labels.map((label) => ({ label })),
    authToken,
  });
});

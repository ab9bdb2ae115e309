import { act, fireEvent, screen } from '@testing-library/react-native';
import { useState } from 'react';
import { State } from 'react-native-gesture-handler';
import { fireGestureHandler, getByGestureTestId } from 'react-native-gesture-handler/jest-utils';

import { setAppState } from '@/platform/app-state/index.node';
import { cameraFaults, lens } from '@/platform/camera/index.node';
import { drawingFaults } from '@/platform/drawing/index.node';
import { fastCameraFaults, fastLens } from '@/platform/fast-camera/index.node';
import type { FastDevice } from '@/platform/fast-camera/types';
import { files } from '@/platform/files';
import { fileFaults } from '@/platform/files/index.node';
import { hand } from '@/platform/gravity/index.node';
import { editedFolder } from '@/platform/image-editor';
import { gallery, pickerFaults } from '@/platform/image-picker/index.node';
import { awakeTags } from '@/platform/keep-awake/index.node';
import { receiver } from '@/platform/location/index.node';
import { recogniser } from '@/platform/text-recognition/index.node';
import { speaker } from '@/platform/volume-keys/index.node';
import type { PickedPhoto } from '@/shared/foto/picked-photo';
import { useKameraAktif } from '@/shared/lokasi/kamera-aktif';
import { useDialogs } from '@/shared/ui/dialog/dialog';
import { Tombol } from '@/shared/ui/Tombol';
import { MINUTE_MS } from '@/shared/util/durasi';
import { advance, advanceUntil, stopClock } from '@/testing/clock';
import { createTestJpeg } from '@/testing/jpeg';
import { emptyPhone } from '@/testing/phone';
import { renderPiece } from '@/testing/render';

import { InAppCameraModal } from './InAppCameraModal';
// Loaded here, so that compiling it doesn't count against the first test's time.
import './IsiKamera';
import type { KameraProps } from './types';

const TITIK = { latitude: -0.8752, longitude: 122.7503 };
const DIIZINKAN = { granted: true, canAskAgain: true };

/** What the form was told, in order. */
let kabar: (string | number | PickedPhoto)[];

function Form(props: Partial<KameraProps>) {
  const [visible, setVisible] = useState(true);
  const onClose = () => {
    kabar.push('tutup');
    setVisible(false);
  };
  const catat = (isi: PickedPhoto | number) => kabar.push(isi);
  return (
    <>
      <Tombol label="Buka" onPress={() => setVisible(true)} />
      <InAppCameraModal visible={visible} onClose={onClose} onCapture={catat} onOcrValue={catat} {...props} />
    </>
  );
}

const tekan = (name: string) => fireEvent.press(screen.getByRole('button', { name }));

const tampil = (teks: string | RegExp) => advanceUntil(() => screen.queryByText(teks));
const fotoTiba = () => advanceUntil(() => typeof kabar.at(-1) === 'object');

async function buka(props: Partial<KameraProps> = {}, accuracy: number | null = 25): Promise<void> {
  receiver.position = accuracy === null ? null : { ...TITIK, accuracy, timestamp: Date.now() };
  renderPiece(<Form {...props} />);
  await advance(300);
}

beforeEach(async () => {
  await emptyPhone();
  stopClock();
  kabar = [];
  for (const faults of [cameraFaults, fastCameraFaults, pickerFaults]) faults.clear();
  // The shots of these cameras have no pixels to brighten.
  drawingFaults.add(/draw/);
  lens.permission = DIIZINKAN;
  hand.gravity = { x: 0, y: -9.8, z: 0 };
  useDialogs.setState({ waiting: [] });
});

// One run of the app: the fast camera works until it has failed once, and the other tests then get the platform's.
describe('the fast camera', () => {
  const DEVICE: FastDevice = {
    minZoom: 1,
    maxZoom: 8,
    hasTorch: true,
    hasFlash: true,
    supportsExposureBias: true,
    minExposureBias: -2,
    maxExposureBias: 2,
    getSupportedResolutions: () => [4000, 2560, 1600].map((width) => ({ width, height: width * 0.75 })),
  };
  const gerakkan = (id: string, akhir: object) =>
    act(() => {
      fireGestureHandler(getByGestureTestId(id), [{ state: State.BEGAN }, { state: State.ACTIVE }, akhir]);
      return Promise.resolve();
    });

  beforeAll(() => Object.assign(fastLens, { isInstalled: true, device: DEVICE }));

  test('follows the fingers, and takes the photo', async () => {
    await buka();
    fastLens.shown!.onStarted();
    fireEvent.press(screen.getByRole('radio', { name: '2×' }));
    await advance(7000);
    await gerakkan('cubit-zoom', { scale: 1.5 });
    await gerakkan('geser-eksposur', { translationY: -60 });
    await tampil('+0.5');
    expect(fastLens.shown).toMatchObject({ zoom: 5, exposure: 0.5, resolution: { width: 1920, height: 2560 } });

    tekan('Jepret foto');
    await fotoTiba();
    expect(kabar).toMatchObject(['tutup', { width: 1200, height: 1600 }]);
  });

  test('gives way to the other one when it does not start, for good', async () => {
    await buka();
    fireEvent.press(screen.getByRole('switch', { name: 'Lampu kilat' }));
    expect(lens.shown).toBeNull();

    await advance(6000);
    // Both at once would leave the second one black.
    expect([fastLens.shown, lens.shown]).toEqual([null, null]);
    await advance(500);
    expect([fastLens.shown, lens.shown]).toMatchObject([null, { torch: true, flash: 'on' }]);

    tekan('Tutup kamera');
    tekan('Buka');
    await advance(100);
    expect([fastLens.shown, lens.shown]).toMatchObject([null, { pictureSize: '2592x1944' }]);
  });
});

test('two presses make one photo, turned as the phone was held, with the position; only its file stays', async () => {
  hand.gravity = { x: -9.8, y: 0, z: 0 };
  await buka();
  expect(useKameraAktif.getState().jumlah).toBe(1);

  act(() => speaker.pressUp());
  tekan('Jepret foto');
  await fotoTiba();
  await advance(1000);

  const foto = { source: 'camera', width: 1600, height: 1200, ...TITIK, accuracy: 25 };
  expect(kabar).toMatchObject(['tutup', foto]);
  expect([await files.list(`${files.cache}Camera/`), await files.list(editedFolder)]).toEqual([
    [],
    [expect.anything()],
  ]);
  expect([useKameraAktif.getState().jumlah, lens.shown]).toEqual([0, null]);
});

test.each([
  [40.4, 'Akurasi GPS ±40 m — konfirmasi sebelum ambil', /saat ini ±40 m \(batas aman ±25 m\)/, TITIK.latitude],
  [2000, 'Akurasi GPS ±2000 m — konfirmasi sebelum ambil', /nyalakan “Gunakan lokasi akurat”/, TITIK.latitude],
  [null, 'GPS belum tersedia — koordinat foto bisa kosong', /saat ini tidak tersedia/, undefined],
])('an accuracy of %s is asked about once; a failed shot can be repeated', async (akurasi, pita, tanya, latitude) => {
  receiver.isApproximate = akurasi === 2000;
  await buka({}, akurasi);
  await tampil(pita);
  cameraFaults.add(/takePicture/);

  tekan('Jepret foto');
  await tampil(tanya);
  tekan('Tetap Ambil');
  await advance(100);
  expect(kabar).toEqual([]);

  cameraFaults.clear();
  tekan('Jepret foto');
  await fotoTiba();
  expect((kabar[1] as PickedPhoto).latitude).toBe(latitude);
});

test.each([
  ['the camera can store no shot', () => cameraFaults.add(/takePicture/), 0],
  ['the finished photo has no room', () => fileFaults.add(/write .*edited-photos/, new Error('ENOSPC')), 1e9],
])('on a full phone, where %s, the press says so', async (_, penuhi, sisa) => {
  await buka();
  const ruang = jest.spyOn(files, 'freeSpace').mockResolvedValue(sisa);
  penuhi();
  tekan('Jepret foto');
  await tampil(/memori penuh/);
  expect(kabar).toEqual([]);
  fileFaults.clear();
  ruang.mockRestore();
});

test('a phone that was put away with the camera open has to find its position again', async () => {
  await buka();
  act(() => setAppState('background'));
  await advance(60_000);
  receiver.position = null;
  act(() => setAppState('active'));
  await tampil('GPS belum tersedia — koordinat foto bisa kosong');
  await advance();
  act(() => receiver.moveTo({ ...TITIK, latitude: 1, accuracy: 8, timestamp: Date.now() }));
  tekan('Jepret foto');
  await fotoTiba();
  expect(kabar[1]).toMatchObject({ latitude: 1, accuracy: 8 });
});

test('a photo that is finished behind another app, where Android holds frames, has reached the form when the app is ended', async () => {
  const bingkai = jest.spyOn(globalThis, 'requestAnimationFrame').mockReturnValue(0);
  await buka();
  tekan('Jepret foto');
  act(() => setAppState('background'));
  await fotoTiba();
  expect(kabar).toMatchObject(['tutup', { source: 'camera' }]);
  act(() => setAppState('active'));
  bingkai.mockRestore();
});

test('a photo of a phone that is locked right after the shot, and sleeps before it is finished, has the time and place of the shot', async () => {
  await buka();
  const simpan = files.writeBytes;
  const tulis = jest.spyOn(files, 'writeBytes').mockImplementation(async (uri, isi) => {
    if (uri.startsWith(editedFolder)) {
      receiver.moveTo({ ...TITIK, latitude: 1, accuracy: 8, timestamp: Date.now() });
      jest.setSystemTime(Date.now() + 10 * MINUTE_MS);
    }
    return simpan(uri, isi);
  });
  const saatJepret = Date.now();
  tekan('Jepret foto');
  await fotoTiba();
  const { latitude, stampedAt } = kabar[1] as PickedPhoto;
  expect([latitude, stampedAt! - saatJepret < MINUTE_MS]).toEqual([TITIK.latitude, true]);
  tulis.mockRestore();
});

test('the screen stays on while somebody aims, but not for as long as a forgotten camera is open', async () => {
  await buka();
  await advance(2 * MINUTE_MS);
  expect(awakeTags.size).toBe(1);
  await advance(2 * MINUTE_MS);
  expect(awakeTags.size).toBe(0);
});

test('a photo whose camera was closed meanwhile never reaches the form', async () => {
  await buka();
  tekan('Jepret foto');
  await advance();
  tekan('Tutup kamera');
  tekan('Buka');

  const dibuang = jest.spyOn(files, 'remove');
  await advanceUntil(() => dibuang.mock.calls.some(([uri]) => uri.startsWith(editedFolder)));
  await advance(100);
  expect(kabar).toEqual(['tutup']);
  expect(screen.getByRole('button', { name: 'Jepret foto' })).toBeEnabled();
});

test.each([
  [500, 'front'],
  [1000, 'back'],
])('reopened after %d ms, it looks to the %s', async (jeda, facing) => {
  await buka();
  tekan('Ganti kamera depan/belakang');
  tekan('Tutup kamera');
  await advance(jeda);
  tekan('Buka');
  await advance(100);
  expect(lens.shown).toMatchObject({ facing });
});

test('a denied camera says so, and opens once the settings allow it', async () => {
  lens.permission = { granted: false, canAskAgain: true };
  lens.answer = { granted: false, canAskAgain: false };
  await buka();
  await tampil(/Akses kamera sudah ditolak/);

  lens.permission = DIIZINKAN;
  setAppState('background');
  setAppState('active');
  await advanceUntil(() => lens.shown);
});

test('without a camera the gallery still works: a failure is told, and several photos come in order', async () => {
  cameraFaults.add(/open/);
  await buka({ allowMultipleGallery: true, multipleGalleryLimit: 2 });
  await tampil('Kamera Tidak Tersedia');

  pickerFaults.add(/pick/, new Error('already open'));
  tekan('Pilih dari galeri');
  await tampil(/Galeri masih terbuka/);
  tekan('OK');

  pickerFaults.clear();
  for (const fileName of ['a.jpg', 'b.jpg', 'c.jpg']) {
    const asli = { uri: files.cache + fileName, width: 800, height: 600 };
    await files.writeBytes(asli.uri, createTestJpeg(asli));
    gallery.chosen.push({ ...asli, fileName, exif: null });
  }
  tekan('Pilih dari galeri');
  await fotoTiba();
  expect(kabar).toMatchObject(['tutup', { fileName: 'a.jpg', source: 'gallery' }, { fileName: 'b.jpg' }]);
  await tampil(/Foto ke-3 dan seterusnya tidak diambil/);
});

test('a meter locks when four readings agree, can be reset, and its value comes before the photo', async () => {
  const angka = ['230.1', '230.1', '229.8', '', '230.1', '231', '230.1', '228'];
  // Only the middle strip of each frame shows something.
  recogniser.read = ({ width }) => (width === 1200 ? (angka.shift() ?? '228') : '');
  await buka({ ocrKind: 'volt' });

  await tampil('229.8 V · 2/4');
  await tampil('Membaca angka…');
  await tampil('230.1 V · Stabil');
  await advance(5000);
  expect(angka).toEqual(['228']);

  tekan('Reset');
  await tampil('228 V · 1/4');
  tekan('Jepret foto');
  await fotoTiba();
  expect(kabar).toMatchObject([228, 'tutup', { source: 'camera' }]);
});

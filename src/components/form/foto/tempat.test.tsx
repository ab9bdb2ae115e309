import { act, fireEvent, screen } from '@testing-library/react-native';

import { setAppState } from '@/platform/app-state/index.node';
import { drawingFaults } from '@/platform/drawing/index.node';
import { files } from '@/platform/files';
import { gallery } from '@/platform/image-picker/index.node';
import { geolocation } from '@/platform/location';
import { locationFaults, receiver } from '@/platform/location/index.node';
import { createForm, type Form } from '@/shared/form/form';
import { newPhotoAt, waitsForStamp, type WithPhotos } from '@/shared/form/photos';
import { stempelFoto } from '@/shared/foto/stempel/stempel';
import { usePenampungLokasi } from '@/shared/lokasi/penampung';
import { advance, advanceUntil, stopClock } from '@/testing/clock';
import { createTestJpeg } from '@/testing/jpeg';
import { emptyPhone } from '@/testing/phone';
import { renderPiece } from '@/testing/render';

import { TITIK_KOSONG, titikForm, titikIkutFoto, type Titik } from '../titik/aturan';
import { useTitikDariFoto } from '../titik/use-titik-dari-foto';
import { LapisanFoto } from './LapisanFoto';
import { SlotFoto } from './SlotFoto';
// Loaded here, so that compiling it doesn't count against the first test's time.
import '@/components/camera/IsiKamera';

jest.mock('@/shared/foto/stempel/stempel', () => ({ stempelFoto: jest.fn() }));

/** Two trees of the same line, 1.7 km apart. */
const TEMPAT = { A: -3.3, B: -3.315 };
type Tempat = keyof typeof TEMPAT;
const MENIT = 60_000;

const namaTempat = (latitude: unknown) =>
  Object.entries(TEMPAT).find(([, lat]) => String(lat) === String(latitude))?.[0] ?? (latitude ? 'lain' : '-');

type Isian = Titik & WithPhotos;
let form: Form<Isian>;

function Layar() {
  const lokasi = usePenampungLokasi();
  useTitikDariFoto(form, { lokasi, fotoUtama: (isian) => newPhotoAt(isian, 'sebelum'), aturan: titikIkutFoto });
  return (
    <>
      <SlotFoto form={form} tempat="sebelum" label="Foto" />
      <LapisanFoto form={form} lokasi={lokasi} titik={titikForm} />
    </>
  );
}

const tekan = (name: RegExp) => fireEvent.press(screen.getByRole('button', { name }));

async function bukaKamera(): Promise<void> {
  tekan(/^(Tap untuk ambil foto|Ganti )/);
  await advanceUntil(() => screen.queryByRole('button', { name: 'Jepret foto' }));
  await advance(300);
}

async function fotoTiba(aksi: () => void): Promise<void> {
  const lama = newPhotoAt(form.read(), 'sebelum')?.key;
  aksi();
  await advanceUntil(() => newPhotoAt(form.read(), 'sebelum')?.key !== lama && !waitsForStamp(form.read()));
}

/** The shot is never held up: at most the officer is asked whether a photo without a sure place will do. */
async function jepret(): Promise<void> {
  await fotoTiba(() => {
    tekan(/Jepret foto/);
    if (screen.queryByRole('button', { name: 'Tetap Ambil' })) tekan(/Tetap Ambil/);
  });
}

async function potret(): Promise<void> {
  await bukaKamera();
  await jepret();
}

const pergi = (ke: Tempat) =>
  act(() => receiver.moveTo({ latitude: TEMPAT[ke], longitude: 114.5, accuracy: 5, timestamp: Date.now() }));
const matikanLokasi = () => (receiver.position = null);

async function dariGaleri(tempat: Tempat): Promise<void> {
  const uri = `${files.cache}galeri.jpg`;
  await files.writeBytes(uri, createTestJpeg({ width: 600, height: 800 }));
  const exif = { GPSLatitude: -TEMPAT[tempat], GPSLatitudeRef: 'S', GPSLongitude: 114.5, GPSLongitudeRef: 'E' };
  gallery.chosen = [{ uri, width: 600, height: 800, fileName: 'galeri.jpg', exif }];
  await bukaKamera();
  await fotoTiba(() => tekan(/Pilih dari galeri/));
}

beforeEach(async () => {
  await emptyPhone();
  stopClock();
  locationFaults.clear();
  // The shots of this camera have no pixels to brighten.
  drawingFaults.add(/draw/);
  jest.spyOn(geolocation, 'reverseGeocode').mockImplementation(({ latitude }) => {
    const kosong = { name: null, district: null, subregion: null, city: null, region: null };
    return Promise.resolve([{ ...kosong, street: `Jl. ${namaTempat(latitude)}` }]);
  });
  jest.mocked(stempelFoto).mockReset();
  jest
    .mocked(stempelFoto)
    .mockImplementation(({ photoUri }) => Promise.resolve({ status: 'distempel', uri: `${photoUri}-stempel.jpg` }));
  receiver.position = { latitude: TEMPAT.A, longitude: 114.5, accuracy: 5, timestamp: Date.now() };
  form = createForm<Isian>({ kind: 'new' }, { ...TITIK_KOSONG, photos: {} }, 'filling');
  renderPiece(<Layar />);
  await advance();
});

/** What is printed on the last photo, and where the report is. A gallery photo gets no stamp. */
test.each<[string, () => Promise<void>, { foto: string; laporan: string }]>([
  ['a photo from the camera', potret, { foto: 'Jl. A, A', laporan: 'A' }],
  ['one from the gallery', () => dariGaleri('B'), { foto: '-', laporan: 'B' }],
  [
    'one that is retaken at the next tree',
    async () => {
      await potret();
      pergi('B');
      await potret();
    },
    { foto: 'Jl. B, B', laporan: 'B' },
  ],
  [
    'one from the camera in place of one from the gallery',
    async () => {
      await dariGaleri('B');
      await potret();
    },
    { foto: 'Jl. A, A', laporan: 'A' },
  ],
  [
    'one after a walk with the camera open',
    async () => {
      await bukaKamera();
      await advance(2000);
      pergi('B');
      await jepret();
    },
    { foto: 'Jl. B, B', laporan: 'B' },
  ],
  [
    'one of somebody who has stood still for long, with the camera open',
    async () => {
      await bukaKamera();
      await advance(20 * MENIT);
      await jepret();
    },
    { foto: 'Jl. A, A', laporan: 'A' },
  ],
  [
    'one after the location was switched off while the form was open',
    async () => {
      matikanLokasi();
      await advance(20 * MENIT);
      await potret();
    },
    { foto: '-', laporan: '-' },
  ],
  [
    'one after it was switched off while the camera was open',
    async () => {
      await bukaKamera();
      matikanLokasi();
      await advance(MENIT);
      await jepret();
    },
    { foto: '-', laporan: '-' },
  ],
  [
    'one that is retaken after it was switched off, which leaves the report where it was',
    async () => {
      await potret();
      matikanLokasi();
      await advance(MENIT);
      await potret();
    },
    { foto: '-', laporan: 'A' },
  ],
  [
    'one under a roof, a few minutes after the last position',
    async () => {
      locationFaults.add(/^current/);
      await bukaKamera();
      await advance(4 * MENIT);
      await jepret();
    },
    { foto: 'Jl. A, A', laporan: 'A' },
  ],
  [
    'one after a pause on the way to a place without a position',
    async () => {
      act(() => setAppState('background'));
      await advance(MENIT);
      matikanLokasi();
      act(() => setAppState('active'));
      await potret();
    },
    { foto: '-', laporan: '-' },
  ],
  [
    'one for a report whose point was typed',
    async () => {
      act(() => form.change({ latitude: String(TEMPAT.B), longitude: '114.5', koordinatSource: 'MANUAL' }));
      await potret();
    },
    { foto: 'Jl. A, A', laporan: 'B' },
  ],
])('%s', async (_, cerita, harapan) => {
  await cerita();
  const stempel = jest.mocked(stempelFoto).mock.lastCall?.[0];
  const terakhir = newPhotoAt(form.read(), 'sebelum')!;
  const tercetak = stempel?.latitude && terakhir.source === 'camera';
  expect({
    foto: tercetak ? `${stempel.address}, ${namaTempat(stempel.latitude)}` : '-',
    laporan: namaTempat(form.read().latitude),
  }).toEqual(harapan);
});

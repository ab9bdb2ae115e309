import { act, fireEvent, screen } from '@testing-library/react-native';

import { pakaiBacaan, TITIK_KOSONG, titikDari, type Titik } from '@/components/form/titik/aturan';
import { setAppState } from '@/platform/app-state/index.node';
import { receiver } from '@/platform/location/index.node';
import { createForm, type Form } from '@/shared/form/form';
import { newPhoto, type WithPhotos } from '@/shared/form/photos';
import { advance, advanceUntil } from '@/testing/clock';
import { openMapAtRoughPlace, renderWithPlace, ROUGH_PLACE } from '@/testing/place';

import { BagianKoordinat } from './BagianKoordinat';

const POHON = titikDari({ latitude: -3.3, longitude: 114.5 }, 'MAP');

function tampilkan(titik: Partial<Titik & WithPhotos>) {
  const form = createForm<Titik>({ kind: 'new' }, { ...TITIK_KOSONG, ...titik }, 'filling');
  renderWithPlace((lokasi) => <BagianKoordinat form={form} lokasi={lokasi} />);
  return form;
}

test.each([
  ['leaves the point of the report alone', POHON, '-3.3'],
  ['is the point of a report that has none', {}, '-3.4'],
])('what the phone finds after "GPS Saat Ini" has failed %s', async (_, titik, latitude) => {
  const form = tampilkan(titik);
  await advance();
  fireEvent.press(screen.getByRole('button', { name: /^GPS Saat Ini/ }));
  await advanceUntil(() => screen.queryByText(/^GPS gagal/));
  act(() => setAppState('background'));
  await advance(60_000);
  act(() => setAppState('active'));
  act(() => receiver.moveTo({ latitude: -3.4, longitude: 114.5, accuracy: 5, timestamp: Date.now() }));
  await advance();
  expect(form.read().latitude).toBe(latitude);
});

test('"GPS Saat Ini" counts while the app looks for the position by itself, and its own answer is the last word', async () => {
  const form = tampilkan(POHON);
  const moveTo = (latitude: number) => (receiver.position = { latitude, longitude: 114.5, accuracy: 5, timestamp: 0 });
  receiver.measureMs = 3000;
  moveTo(-3.4);
  await advance(1000);
  fireEvent.press(screen.getByRole('button', { name: /^GPS Saat Ini\. Mencari/ }));
  expect(form.read().latitude).toBe('-3.3');
  await advance(2000);
  expect(form.read().latitude).toBe('-3.4');
  moveTo(-3.5);
  await advance(1000);
  expect(form.read().latitude).toBe('-3.5');
  act(() => receiver.moveTo({ ...receiver.position!, latitude: -3.6 }));
  await advance();
  expect(form.read().latitude).toBe('-3.5');
});

test('"GPS Saat Ini" counts while a stamp is read, also where the phone has yet to find its place', async () => {
  const form = tampilkan({ ocrStatus: { state: 'running', message: '' } });
  receiver.measureMs = 3000;
  await advance(1000);
  fireEvent.press(screen.getByRole('button', { name: /^GPS Saat Ini/ }));
  receiver.position = { latitude: -3.4, longitude: 114.5, accuracy: 8, timestamp: Date.now() };
  await advance(10_000);
  expect(form.read().latitude).toBe('-3.4');
});

const di = (latitude: number, accuracy: number) => ({ latitude, longitude: 114.5, accuracy, timestamp: Date.now() });
const pindah = (latitude: number, accuracy: number) => act(() => receiver.moveTo(di(latitude, accuracy)));

test.each<[string, string, (form: Form<Titik>) => unknown]>([
  [
    'the exact one follows, and no other',
    '-3.41',
    () => {
      pindah(-3.41, 8);
      pindah(-3.411, 8);
    },
  ],
  [
    'no other rough one does, nor later the exact one, which may be that of the next job',
    '-3.4',
    async () => {
      for (const latitude of [-3.404, -3.408]) {
        pindah(latitude, 700);
        await advance(31_000);
      }
      pindah(-3.41, 8);
    },
  ],
  ['none follows that lies further away than the rough one can be off', '-3.4', () => pindah(-3.42, 8)],
  [
    'none follows that is found after the phone was put away',
    '-3.4',
    async () => {
      act(() => setAppState('background'));
      await advance(10_000);
      act(() => setAppState('active'));
      pindah(-3.41, 8);
    },
  ],
  [
    'none follows once that was confirmed on the map',
    '-3.4',
    (form) => {
      act(() => form.change({ koordinatSource: 'MAP' }));
      pindah(-3.41, 8);
    },
  ],
  [
    'none follows while a stamp is read',
    '-3.4',
    (form) => {
      act(() => form.fill({ ocrStatus: { state: 'running', message: '' } }));
      pindah(-3.41, 8);
    },
  ],
])('where "GPS Saat Ini" has found a rough place, %s', async (_, latitude, kemudian) => {
  const form = tampilkan(POHON);
  receiver.measureMs = 0;
  await advance(1000);
  pindah(-3.4, 900);
  fireEvent.press(screen.getByRole('button', { name: /^GPS Saat Ini/ }));
  receiver.position = di(-3.4, 900);
  await advance(1000);
  expect(form.read().latitude).toBe('-3.4');
  await kemudian(form);
  expect(form.read().latitude).toBe(latitude);
  const diragukan = latitude === '-3.4' && form.read().koordinatSource === 'GPS';
  expect(screen.queryByText('Akurasi GPS ±900 m — periksa lagi titiknya.') !== null).toBe(diragukan);
});

test('why a save has failed still shows after the phone has found the place more exactly', async () => {
  receiver.measureMs = 3000;
  const form = tampilkan({});
  const moveTo = (latitude: number) => (receiver.position = { latitude, longitude: 114.5, accuracy: 5, timestamp: 0 });
  moveTo(-3.4);
  await advance(4000);
  fireEvent.press(screen.getByRole('button', { name: /^GPS Saat Ini/ }));
  expect(form.read().latitude).toBe('-3.4');
  form.setState({ error: 'Nomor tiang 00012 sudah dipakai' });
  moveTo(-3.4001);
  await advance(4000);
  expect([form.read().latitude, form.getState().error]).toEqual(['-3.4001', 'Nomor tiang 00012 sudah dipakai']);
});

test.each([
  ['goes to the exact place when that is known, for a report without a point', {}, [-3.41]],
  ['goes there also when the rough place is the report’s point', titikDari(ROUGH_PLACE, 'GPS'), [-3.41]],
  ['stays on a point that was picked', titikDari(ROUGH_PLACE, 'MAP'), []],
  ['stays on the point of a photo', titikDari({ latitude: -3.3, longitude: 114.5 }, 'GPS'), []],
])('a map that is opened while the phone knows its place only roughly %s', async (_, titik, tujuan) => {
  receiver.measureMs = 0;
  tampilkan(titik);
  expect(await openMapAtRoughPlace()).toEqual(tujuan);
});

test('a point that the camera knew only roughly is called a guess, though the phone knows its place by now', async () => {
  const titik = { ...ROUGH_PLACE, latitude: ROUGH_PLACE.latitude + 1e-7 };
  const foto = newPhoto({ uri: 'file:///a.jpg', width: 3, height: 4, source: 'camera', ...titik, accuracy: 900 });
  const form = tampilkan({ ...titikDari(titik, 'GPS'), photos: { sebelum: [foto] } });
  await advance(1000);
  act(() => receiver.moveTo({ latitude: -3.41, longitude: 114.5, accuracy: 5, timestamp: Date.now() }));
  const tebakan = 'Akurasi GPS ±900 m — periksa lagi titiknya.';
  expect(screen.getByText(tebakan)).toBeTruthy();
  act(() => form.change(pakaiBacaan({ ...ROUGH_PLACE, score: 9 })));
  expect(screen.getByText(tebakan)).toBeTruthy();
  fireEvent.press(screen.getByRole('button', { name: /^GPS Saat Ini/ }));
  await advance(1000);
  expect(screen.queryByText(tebakan)).toBeNull();
});

test('a point that a colleague has sent fills both fields when it is pasted into one', async () => {
  const form = tampilkan(POHON);
  await advance(1000);
  fireEvent.changeText(screen.getByLabelText('Latitude'), '-0.975200, 122.750300');
  expect(form.read()).toMatchObject({ latitude: '-0.975200', longitude: '122.750300', koordinatSource: 'MANUAL' });
});

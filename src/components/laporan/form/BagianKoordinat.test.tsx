import { act, fireEvent, screen } from '@testing-library/react-native';

import { TITIK_KOSONG, titikDari, type Titik } from '@/components/form/titik/aturan';
import { setAppState } from '@/platform/app-state/index.node';
import { receiver } from '@/platform/location/index.node';
import { createForm } from '@/shared/form/form';
import { advance, advanceUntil } from '@/testing/clock';
import { openMapAtRoughPlace, renderWithPlace, ROUGH_PLACE } from '@/testing/place';

import { BagianKoordinat } from './BagianKoordinat';

const POHON = titikDari({ latitude: -3.3, longitude: 114.5 }, 'MAP');

function tampilkan(titik: Partial<Titik>) {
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

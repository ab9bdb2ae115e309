import { act, fireEvent, screen } from '@testing-library/react-native';

import { SumberLokasi } from '@/components/form/SumberLokasi';
import { TITIK_KOSONG, titikDari, type Titik } from '@/components/form/titik/aturan';
import { setAppState } from '@/platform/app-state/index.node';
import { receiver } from '@/platform/location/index.node';
import { testMap } from '@/platform/map/index.node';
import { createForm } from '@/shared/form/form';
import { usePenampungLokasi } from '@/shared/lokasi/penampung';
import { advance, advanceUntil, stopClock } from '@/testing/clock';
import { renderPiece } from '@/testing/render';

import { BagianKoordinat } from './BagianKoordinat';
// The map fetches it when it opens. On a busy machine that would take longer than a test may.
import '@/components/lokasi/pemilih/PemilihKoordinat';

const KASAR = { latitude: -3.4, longitude: 114.5 };
const POHON = titikDari({ latitude: -3.3, longitude: 114.5 }, 'MAP');

function tampilkan(titik: Partial<Titik>) {
  stopClock();
  receiver.position = null;
  const form = createForm<Titik>({ kind: 'new' }, { ...TITIK_KOSONG, ...titik }, 'filling');
  function Layar() {
    const lokasi = usePenampungLokasi();
    return (
      <>
        <SumberLokasi penampung={lokasi} />
        <BagianKoordinat form={form} lokasi={lokasi} />
      </>
    );
  }
  renderPiece(<Layar />);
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
  ['goes there also when the rough place is the report’s point', titikDari(KASAR, 'GPS'), [-3.41]],
  ['stays on a point that was picked', titikDari(KASAR, 'MAP'), []],
  ['stays on the point of a photo', titikDari({ latitude: -3.3, longitude: 114.5 }, 'GPS'), []],
])('a map that is opened while the phone knows its place only roughly %s', async (_, titik, tujuan) => {
  receiver.measureMs = 0;
  tampilkan(titik);
  await advance(1000);
  act(() => receiver.moveTo({ ...KASAR, accuracy: 900, timestamp: Date.now() }));
  fireEvent.press(screen.getByRole('button', { name: /pilih di peta/i }));
  await advance(1000);
  act(() => testMap.drawn().onStyleLoaded?.());
  act(() => receiver.moveTo({ latitude: -3.41, longitude: 114.5, accuracy: 8, timestamp: Date.now() }));
  await advance(1000);
  expect(testMap.moves.slice(-1).map(({ center }) => center?.[1])).toEqual(tujuan);
});

import { act, fireEvent, screen } from '@testing-library/react-native';
import type { ComponentProps } from 'react';

import { receiver } from '@/platform/location/index.node';
import { testMap } from '@/platform/map/index.node';
import { setGarisJtm } from '@/shared/lokasi/garis-jtm';
import { advance, stopClock } from '@/testing/clock';
import { putAwayForAnHour } from '@/testing/put-away';
import { renderPiece } from '@/testing/render';

import { CoordPickerModal } from './CoordPickerModal';
// The modal fetches it when it opens. On a busy machine that would take longer than a test may.
import './PemilihKoordinat';

const kejadian: unknown[][] = [];
const catat =
  (nama: string) =>
  (...isi: unknown[]) =>
    void kejadian.push([nama, ...isi]);

beforeEach(() => {
  kejadian.length = 0;
  receiver.position = null;
});
afterEach(() => jest.useRealTimers());

async function buka(props: Partial<ComponentProps<typeof CoordPickerModal>>) {
  renderPiece(
    <CoordPickerModal
      visible
      onClose={catat('tutup')}
      onConfirm={catat('pakai')}
      initialLat={null}
      initialLng={null}
      {...props}
    />,
  );
  await screen.findByText('Pakai Titik Ini');
  act(() => testMap.drawn().onStyleLoaded?.());
}

/** The user drags the map until this place lies under the pin, at the closest zoom. */
function geser(lat: number, lng: number) {
  act(() => {
    testMap.drawn().onMoveStart?.();
    testMap.drawn().onGesture?.();
  });
  expect(screen.getByText('Pakai Titik Ini')).toBeDisabled();
  act(() => testMap.endMove({ center: [lng, lat], zoom: 17 }));
}

test('without a point there is nothing to take until the map was moved', async () => {
  await buka({});
  act(() => testMap.endMove({ center: [122.8, -1], zoom: 5 }));
  fireEvent.press(screen.getByText('Pakai Titik Ini'));
  expect(kejadian).toEqual([]);
  geser(-5.1, 119.5);
  fireEvent.press(screen.getByText('Pakai Titik Ini'));
  expect(kejadian).toEqual([['pakai', -5.1, 119.5], ['tutup']]);
});

test.each([
  ['without a point', {}, false],
  ['by "Ke lokasi saya"', { initialLat: -5.1, initialLng: 119.4 }, true],
])('%s the map goes to where the user stands, and again only after a rough position', async (_, titik, diketuk) => {
  const di = (latitude: number, accuracy: number) => ({ latitude, longitude: 119.5, accuracy, timestamp: Date.now() });
  stopClock();
  receiver.position = di(-5.2, 900);
  await buka(titik);
  await advance(1000);
  if (diketuk) fireEvent.press(screen.getByLabelText('Ke lokasi saya'));
  for (const latitude of [-5.21, -5.3]) act(() => receiver.moveTo(di(latitude, 8)));
  expect(testMap.moves.map(({ center }) => center)).toEqual([
    [119.5, -5.2],
    [119.5, -5.21],
  ]);
});

test('"Ke lokasi saya" never leads back to where the phone was put away', async () => {
  stopClock();
  receiver.position = { latitude: -5.2, longitude: 119.5, accuracy: 8, timestamp: Date.now() };
  await buka({ initialLat: -5.1, initialLng: 119.4 });
  await advance();
  await putAwayForAnHour();
  fireEvent.press(screen.getByLabelText('Ke lokasi saya'));
  await advance();
  expect(testMap.moves).toEqual([]);
  expect(screen.getByText('Lokasi belum didapat.')).toBeTruthy();
});

test('"Ke lokasi saya" counts while the phone looks for itself, and leads to the position that was asked for', async () => {
  stopClock();
  Object.assign(receiver, {
    position: { latitude: -5.2, longitude: 119.5, accuracy: 900, timestamp: 0 },
    measureMs: 3000,
  });
  await buka({ initialLat: -5.1, initialLng: 119.4 });
  await advance(1000);
  fireEvent.press(screen.getByLabelText('Ke lokasi saya'));
  await advance(2000);
  receiver.position = { latitude: -5.3, longitude: 119.5, accuracy: 8, timestamp: 0 };
  await advance(1000);
  receiver.measureMs = 0;
  expect(testMap.moves.map(({ center }) => center)).toEqual([
    [119.5, -5.2],
    [119.5, -5.3],
  ]);
});

test('who moves the map while the phone looks for itself keeps his place', async () => {
  stopClock();
  Object.assign(receiver, {
    position: { latitude: -5.2, longitude: 119.5, accuracy: 8, timestamp: 0 },
    measureMs: 3000,
  });
  await buka({});
  await advance(1000);
  geser(-5.1, 119.5);
  await advance(3000);
  receiver.measureMs = 0;
  expect(testMap.moves).toEqual([]);
});

test('the pin stays on its place when the phone finds itself only after it has failed to', async () => {
  stopClock();
  await buka({ initialLat: -5.1, initialLng: 119.4 });
  await advance();
  fireEvent.press(screen.getByLabelText('Ke lokasi saya'));
  await advance();
  expect(screen.getByText('Lokasi belum didapat.')).toBeTruthy();
  act(() => receiver.moveTo({ latitude: -5.2, longitude: 119.5, accuracy: 8, timestamp: Date.now() }));
  await advance();
  expect(testMap.moves).toEqual([]);
});

test.each([
  ['the form has a point', -5.1, 119.4, [119.4, -5.1]],
  ['what was typed is no place on Earth', 95, 200, [122.8, -1]],
])('%s: the map opens at %d, %d', async (_, initialLat, initialLng, center) => {
  await buka({ initialLat, initialLng });
  expect(testMap.drawn().initialView).toMatchObject({ center });
});

test('an asset near the pin can be taken with its own position', async () => {
  const gardu = { id: 'g1', lat: -5.1, lng: 119.4, label: 'BD-012', keterangan: 'Rappang' };
  await buka({ aset: { jenis: 'Gardu', warna: '#7C3AED', daftar: [gardu], onPilih: catat('pilih') } });
  geser(-5.1002, 119.4);
  expect(screen.queryByText('Pilih Gardu')).toBeNull();
  geser(-5.10005, 119.4);
  expect(screen.getByText('Gardu BD-012')).toBeTruthy();
  expect(screen.getByText('6 m dari pin · Rappang')).toBeTruthy();
  fireEvent.press(screen.getByText('Pilih Gardu'));
  expect(kejadian).toEqual([['pilih', 'g1'], ['pakai', -5.1, 119.4], ['tutup']]);
});

test.each([true, false])('with garisJtm %s the lines around the pin are drawn or left out', async (garisJtm) => {
  const segmen = { up3: null, ulp: null, penyulang: 'Rappang', zona: null, segmen: null };
  const garis = (id: string, lat: number) => ({
    ...segmen,
    id,
    coords: [[lat, 119.4] as const, [lat, 119.41] as const],
  });
  const jaringan = { lines: [garis('dekat', -5.1), garis('jauh', -5.3)], isLoading: false };
  setGarisJtm(jaringan);
  await buka({ initialLat: -5.1, initialLng: 119.4, garisJtm });
  const sumber = JSON.stringify(testMap.drawn().sources?.find(({ id }) => id === 'osm-garis'));
  expect([sumber.includes('dekat'), sumber.includes('jauh')]).toEqual([garisJtm, false]);
});

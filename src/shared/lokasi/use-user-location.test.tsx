import { act, renderHook } from '@testing-library/react-native';

import { setAppState } from '@/platform/app-state/index.node';
import { geolocation, locationFaults, receiver } from '@/platform/location/index.node';
import { haversineDistanceMeters } from '@/shared/geo/jarak';
import { advance } from '@/testing/clock';

import { useKameraAktif } from './kamera-aktif';
import { useUserLocation } from './use-user-location';

const SEMULA = { ...receiver };
const METER = 1 / haversineDistanceMeters({ latitude: 0, longitude: 0 }, { latitude: 1, longitude: 0 });

/** So many metres north of the equator, measured now. */
const posisi = (meter: number, accuracy: number | null = 20) => {
  return { latitude: meter * METER, longitude: 115, accuracy, timestamp: Date.now() };
};

const pindah = (meter: number, accuracy?: number | null) => act(() => receiver.moveTo(posisi(meter, accuracy)));

async function buka(opsi?: Parameters<typeof useUserLocation>[0]) {
  const layar = renderHook(() => useUserLocation(opsi));
  await advance();
  const meter = () => {
    const { location } = layar.result.current;
    return location && Math.round(location.latitude / METER);
  };
  return { ...layar, meter, kini: () => layar.result.current };
}

beforeEach(() => {
  jest.useFakeTimers();
  Object.assign(receiver, SEMULA, { position: posisi(0) });
  receiver.watches.clear();
  locationFaults.clear();
  useKameraAktif.setState({ jumlah: 0 });
  setAppState('active');
});

test.each([
  ['the app is in the background', () => setAppState('background'), () => setAppState('active')],
  ['a camera is open', useKameraAktif.getState().buka, useKameraAktif.getState().tutup],
])('follows the phone, but not while %s', async (_, mulai, selesai) => {
  const { meter, unmount } = await buka();
  pindah(10);
  expect([meter(), receiver.watches.size]).toEqual([10, 1]);

  act(mulai);
  expect([meter(), receiver.watches.size]).toEqual([10, 0]);
  receiver.position = posisi(500);
  act(selesai);
  await advance();
  // Back soon: only the watch starts again.
  expect([meter(), receiver.watches.size]).toEqual([10, 1]);

  act(mulai);
  await advance(60_000);
  receiver.position = posisi(900);
  act(selesai);
  await advance();
  expect([meter(), receiver.watches.size]).toEqual([900, 1]);

  unmount();
  expect(receiver.watches.size).toBe(0);
});

test.each([
  ['forgotten by a phone whose location was switched off', () => (receiver.position = null), null],
  ['kept under a roof', () => locationFaults.add(/^current/), 0],
])('the place from before a pause is %s', async (_, gangguan, harapan) => {
  const { meter } = await buka();
  act(() => setAppState('background'));
  await advance(60_001);
  gangguan();
  act(() => setAppState('active'));
  await advance();
  expect(meter()).toBe(harapan);
});

test('without a signal the satellites tell the place while the first estimate still looks for it', async () => {
  Object.assign(receiver, { measureMs: 30_000, delayMs: 1000, position: null });
  const { meter } = await buka();
  await advance(1000);
  expect(receiver.watches.size).toBe(1);
  act(useKameraAktif.getState().buka);
  act(useKameraAktif.getState().tutup);
  await advance(1000);
  pindah(10, 5);
  expect(meter()).toBe(10);

  receiver.position = posisi(300, 2000);
  await advance(28_000);
  expect(meter()).toBe(10);
  // The next watch isn't ready yet.
  pindah(20, 5);
  expect([meter(), receiver.watches.size]).toEqual([20, 1]);
});

test('a phone is watched anew after the first estimate, which may have found out that it lacks Google services', async () => {
  receiver.measureMs = 1000;
  await buka();
  const [semula] = receiver.watches;
  await advance(1000);
  expect([receiver.watches.size, receiver.watches.has(semula!)]).toEqual([1, false]);
});

test('without a signal the satellites are asked once for a screen that follows the phone only roughly', async () => {
  locationFaults.add(/^current balanced/);
  receiver.position = { ...posisi(7), timestamp: 0 };
  const { meter } = await buka({ accuracy: 'balanced' });
  expect(meter()).toBe(7);
});

test('nobody asks the satellites for a screen that was left before the first estimate has failed', async () => {
  locationFaults.add(/^current balanced/);
  const ukur = jest.spyOn(geolocation, 'current');
  const { unmount } = renderHook(() => useUserLocation());
  unmount();
  await advance();
  expect(ukur.mock.calls).toEqual([['balanced']]);
});

test('a watch that the phone has ready too late is removed', async () => {
  receiver.delayMs = 1000;
  const { unmount } = await buka();
  act(() => setAppState('background'));
  await advance(1000);
  expect(receiver.watches.size).toBe(0);

  act(() => setAppState('active'));
  await advance(500);
  act(useKameraAktif.getState().buka);
  act(useKameraAktif.getState().tutup);
  await advance(1000);
  expect(receiver.watches.size).toBe(1);

  act(() => setAppState('background'));
  act(() => setAppState('active'));
  unmount();
  await advance(1000);
  expect(receiver.watches.size).toBe(0);
});

test.each([
  ['a small move', 30, 27, 0],
  ['a small move, clearly more accurate', 30, 20, 30],
  ['a small move of unknown accuracy', 30, null, 0],
  ['a large move', 50.1, 90, 50],
])('with a least move of 50 m, %s', async (_, jarak, accuracy, expected) => {
  receiver.position = posisi(0, 30);
  const { meter, kini } = await buka({ minMoveMeters: 50 });
  pindah(jarak, accuracy);
  expect([meter(), kini().isLoading]).toEqual([expected, false]);
});

test.each([
  ['who stands still', 600_000, () => {}, [0, 0]],
  ['whose location was switched off', 60_000, () => (receiver.position = null), [0, null]],
  ['who is under a roof', 300_000, () => locationFaults.add(/^current/), [0, null]],
  ['who works with the camera', 60_000, useKameraAktif.getState().buka, [0, null]],
])('where only the present place counts, that of somebody %s holds for %d ms', async (_, ms, mulai, harapan) => {
  const { meter, unmount } = await buka({ hanyaKini: true });
  act(() => void mulai());
  await advance(ms - 1);
  const sebelum = meter();
  await advance(1);
  expect([sebelum, meter()]).toEqual(harapan);

  act(useKameraAktif.getState().tutup);
  locationFaults.clear();
  pindah(70);
  await advance();
  expect(meter()).toBe(70);
  unmount();
  expect(jest.getTimerCount()).toBe(0);
});

test.each([
  ['an hour behind', -3_600_000, null],
  ['right', 0, 0],
])('with a clock that is %s, a position of a moment ago is remembered: %s', async (_, ms, harapan) => {
  receiver.position = posisi(0);
  locationFaults.add(/^current/);
  jest.setSystemTime(Date.now() + ms);
  const { meter } = await buka();
  expect(meter()).toBe(harapan);
});

test('whoever asks for the position gets it, however small the move', async () => {
  const { meter, kini } = await buka({ minMoveMeters: 50 });
  receiver.position = posisi(1);
  await act(() => kini().refetch());
  expect(meter()).toBe(1);
});

test('without automatic watching, the phone is left alone until somebody asks', async () => {
  const { meter, kini, unmount } = await buka({ autoFetch: false });
  expect([meter(), receiver.timesAsked, receiver.watches.size]).toEqual([null, 0, 0]);
  await act(() => kini().refetch());
  pindah(10);
  expect(meter()).toBe(10);
  unmount();
  expect(receiver.watches.size).toBe(0);
});

test.each([true, false])('a late answer starts no watch behind another screen (automatic: %s)', async (autoFetch) => {
  const { kini, meter } = await buka({ autoFetch });
  receiver.measureMs = 3000;
  receiver.position = posisi(40);
  let mencari = Promise.resolve();
  act(() => void (mencari = kini().refetch()));
  await advance();
  act(() => setAppState('background'));
  await advance(3000);
  await act(() => mencari);
  expect([meter(), receiver.watches.size]).toEqual([40, 0]);

  act(() => setAppState('active'));
  await advance();
  expect(receiver.watches.size).toBe(1);
  act(() => setAppState('background'));
  expect(receiver.watches.size).toBe(0);
});

test('a refusal is shown, and the question comes back only when somebody wants the position', async () => {
  receiver.answer = 'denied';
  const { kini } = await buka();
  const ditolak = {
    location: null,
    permissionStatus: 'denied',
    isLoading: false,
    error: expect.stringMatching(/^Akses lokasi ditolak/) as string,
  };
  expect(kini()).toMatchObject(ditolak);

  // The question itself has covered the app.
  act(() => setAppState('background'));
  act(() => setAppState('active'));
  await advance();
  expect(kini()).toMatchObject(ditolak);
  expect([receiver.timesAsked, receiver.watches.size]).toEqual([1, 0]);

  receiver.answer = 'granted';
  await act(() => kini().refetch());
  expect(kini()).toMatchObject({ permissionStatus: 'granted', error: null, location: receiver.position });
  expect(receiver.timesAsked).toBe(2);
});

test('without a fix, what the phone knew a moment ago will do, but not where it was before that', async () => {
  locationFaults.add(/^current/, new Error('Lokasi mati.'));
  const dahulu = (meter: number, ms: number) => ({ ...posisi(meter), timestamp: Date.now() - ms });
  receiver.position = dahulu(5000, 61_000);
  const { meter, kini } = await buka();
  expect([meter(), kini().error, receiver.watches.size]).toEqual([null, null, 1]);
  await act(() => kini().refetch());
  expect(kini()).toMatchObject({ location: null, error: 'Lokasi mati.', isLoading: false });

  receiver.position = dahulu(7, 59_000);
  await act(() => kini().refetch());
  expect([meter(), kini().error]).toEqual([7, null]);
});

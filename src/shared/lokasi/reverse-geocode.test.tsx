import { act, renderHook } from '@testing-library/react-native';

import { setAppState } from '@/platform/app-state/index.node';
import { geolocation, locationFaults, receiver } from '@/platform/location/index.node';
import { useNetStore } from '@/shared/network/net';
import { advance } from '@/testing/clock';

import { alamatTitik, formatAddress, useReverseGeocode } from './reverse-geocode';

const TANPA = { street: null, name: null, district: null, subregion: null, city: null, region: null };

test.each([
  [{ street: 'Jl. Mawar', name: '12', district: 'Kuta', city: 'Badung', region: 'Bali' }, 'Jl. Mawar, Kuta, Badung'],
  [{ street: '', name: 'Pasar', subregion: 'Kuta', region: 'Bali' }, 'Pasar, Kuta, Bali'],
  [{ street: 'Kuta', district: 'Kuta', city: 'Badung' }, 'Kuta, Badung'],
  [{}, 'Lokasi tidak dikenal'],
])('%j reads %j', (bagian, expected) => {
  expect(formatAddress({ ...TANPA, ...bagian })).toBe(expected);
});

const METER = 1 / 110_574;

/** Points lie on one meridian, so many metres from the first. */
function buka(awal: number) {
  const layar = renderHook(({ meter }: { meter: number | null }) => useReverseGeocode(meter && meter * METER, 115), {
    initialProps: { meter: awal },
  });
  return {
    kini: () => layar.result.current,
    pindah: (meter: number | null) => layar.rerender({ meter }),
  };
}

beforeEach(() => {
  jest.useFakeTimers();
  locationFaults.clear();
  receiver.addresses = [{ ...TANPA, street: 'Jl. Mawar' }];
});

test('a moving point is looked up where it rests, and known at once when it comes back', async () => {
  locationFaults.add(/^reverseGeocode/, new Error('Tidak boleh ditanya.'));
  const { kini, pindah } = buka(10_000);
  for (const meter of [10_100, 10_200, 10_300]) {
    await advance(300);
    pindah(meter);
  }
  await advance(799);
  expect(kini()).toEqual({ address: null, isLoading: false, error: null });

  locationFaults.clear();
  await advance(1);
  expect(kini()).toEqual({ address: 'Jl. Mawar', isLoading: false, error: null });

  pindah(null);
  expect(kini().address).toBeNull();
  pindah(10_300);
  expect(kini().address).toBe('Jl. Mawar');
});

test('without signal the address of a place nearby stands in, but never that of one far away', async () => {
  const { kini, pindah } = buka(20_000);
  await advance(800);
  locationFaults.add(/^reverseGeocode/, new Error('Tidak ada sinyal.'));

  pindah(20_400);
  await advance(800);
  expect(kini()).toEqual({ address: 'Jl. Mawar', isLoading: false, error: null });

  pindah(25_000);
  await advance(800);
  expect(kini()).toEqual({ address: null, isLoading: false, error: 'Tidak ada sinyal.' });

  // Where there is no network at all the phone isn't asked: its photos and files would wait for the answer.
  locationFaults.clear();
  act(() => useNetStore.setState({ type: 'none' }));
  pindah(26_000);
  await advance(800);
  expect(kini().address).toBeNull();

  // It comes by itself when the network is back.
  act(() => useNetStore.setState(useNetStore.getInitialState()));
  await advance(800);
  expect(kini()).toEqual({ address: 'Jl. Mawar', isLoading: false, error: null });
});

test('while a new address is looked up the last one stays, but not when it is that of another place', async () => {
  const { kini, pindah } = buka(30_000);
  await advance(800);
  pindah(30_400);
  expect(kini().address).toBe('Jl. Mawar');
  pindah(35_000);
  expect(kini().address).toBeNull();
  await advance(800);
  expect(kini().address).toBe('Jl. Mawar');
});

test('a photo’s stamp takes the address of a place nearby when the app is left before there is an answer', async () => {
  const { pindah } = buka(40_000);
  await advance(800);
  pindah(null);
  jest.spyOn(geolocation, 'reverseGeocode').mockReturnValue(new Promise(() => {}));
  const alamat = alamatTitik({ latitude: 40_200 * METER, longitude: 115 });
  setAppState('background');
  expect(await alamat).toBe('Jl. Mawar');
  setAppState('active');
});

import { keyValueStore } from '@/platform/key-value/index.node';

import type * as AlamatTersimpan from './alamat-tersimpan';

const METER = 1 / 110_574;
const KUNCI = 'alamat-cache-v1';

/** The app, started anew. */
function mulaiUlang() {
  jest.resetModules();
  return jest.requireActual<typeof AlamatTersimpan>('./alamat-tersimpan');
}

const tersimpan = async () =>
  (JSON.parse((await keyValueStore.get(KUNCI))!) as { alamat: string }[]).map(({ alamat }) => alamat);

test('keeps the newest 500 addresses, each 50 m from newer ones, also over a restart', async () => {
  const { simpanAlamat } = mulaiUlang();
  await Promise.all([0, 60, 90].map((meter) => simpanAlamat(meter * METER, 115, `${meter} m`)));
  expect(await tersimpan()).toEqual(['90 m', '0 m']);

  const { simpanAlamat: simpanLagi, alamatTerdekat } = mulaiUlang();
  expect(await alamatTerdekat(40 * METER, 115)).toBe('0 m');
  for (let i = 1; i <= 499; i++) await simpanLagi(i * 1000 * METER, 115, `${i} km`);
  expect(await tersimpan()).toHaveLength(500);
  expect(await alamatTerdekat(0, 115)).toBe('90 m');
});

test.each([
  [500, '0 m'],
  [501, null],
])('%d m from the nearest address: %j', async (meter, expected) => {
  await keyValueStore.set(KUNCI, JSON.stringify([{ lat: 0, lng: 115, alamat: '0 m' }]));
  expect(await mulaiUlang().alamatTerdekat(0, 115 + meter / 111_320)).toBe(expected);
});

test.each(['{"lat":0}', '[{'])('a broken list counts as empty: %s', async (isi) => {
  await keyValueStore.set(KUNCI, isi);
  expect(await mulaiUlang().alamatTerdekat(0, 115)).toBeNull();
});

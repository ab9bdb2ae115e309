import { pikselDunia, tileMenutupi, tileUrl, USER_AGENT_TILE } from './tile';

const kotak = { latitude: -0.875, longitude: 122.75, zoomTampil: 16, lebar: 256, tinggi: 160 };

test.each([
  [0, 0, 0, [128, 128]],
  [-6.2, 106.8, 5, [6526.293, 4237.361]],
  [89, -180, 1, [0, 0]],
  [-89, 180, 1, [512, 512]],
])('latitude %d, longitude %d lies at its pixel of zoom %d', (latitude, longitude, zoom, [x, y]) => {
  const piksel = pikselDunia(latitude, longitude, zoom);
  expect(piksel.x).toBeCloseTo(x!, 2);
  expect(piksel.y).toBeCloseTo(y!, 2);
});

test.each([
  ['its own zoom', 16, 256],
  ['a lower zoom, enlarged', 15, 512],
  ['no higher zoom', 17, 256],
])('tiles of %s put the point in the middle of the box', (_what, zoomTile, ukuran) => {
  const tile = tileMenutupi({ ...kotak, zoomTile });
  const dunia = pikselDunia(kotak.latitude, kotak.longitude, tile[0]!.z, ukuran);
  expect(tile.length).toBeLessThanOrEqual(4);
  for (const satu of tile) {
    expect(satu).toMatchObject({ z: Math.min(zoomTile, 16), ukuran });
    expect(Math.abs(satu.kiri + dunia.x - satu.x * ukuran - 128)).toBeLessThanOrEqual(0.5);
    expect(Math.abs(satu.atas + dunia.y - satu.y * ukuran - 80)).toBeLessThanOrEqual(0.5);
  }
  // Nothing of the box stays open.
  expect(Math.min(...tile.map(({ kiri }) => kiri))).toBeLessThanOrEqual(0);
  expect(Math.max(...tile.map(({ kiri }) => kiri))).toBeGreaterThanOrEqual(256 - ukuran);
  expect(Math.max(...tile.map(({ atas }) => atas))).toBeGreaterThanOrEqual(160 - ukuran);
});

const letak = (isi: Partial<typeof kotak>) =>
  tileMenutupi({ ...kotak, ...isi }).map(({ x, y, kiri, atas }) => [x, y, kiri, atas]);

test('the map goes on to the east and to the west, and ends in the north', () => {
  expect(letak({ latitude: 0, longitude: 0, zoomTampil: 0, lebar: 600, tinggi: 256 })).toEqual([
    [0, 0, -84, 0],
    [0, 0, 172, 0],
    [0, 0, 428, 0],
  ]);
  expect(letak({ latitude: 89, longitude: -180, zoomTampil: 2, lebar: 256, tinggi: 200 })).toEqual([
    [3, 0, -128, 100],
    [0, 0, 128, 100],
  ]);
  expect(letak({ lebar: 0 })).toEqual([]);
});

test('the tile server learns which app asks for which tile', () => {
  expect(tileUrl(5, 25, 16)).toMatch(/^https?:\/\/[^/]+\/5\/25\/16\.png$/);
  expect(USER_AGENT_TILE).toMatch(/^Dorirur\/1\.0\.0 \(\+http\S+; contact: \S+@\S+\)$/);
});

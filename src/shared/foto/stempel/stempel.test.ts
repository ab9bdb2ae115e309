/*
 * Runs `stempelFoto` on generated photos and reads single pixels of the result to see what was
 * painted. The tile lookup is a Jest mock that answers with a plain tile unless a test says
 * otherwise. Photo, tile and dot differ in colour, so one pixel tells which of them lies there.
 */
import { drawingFaults, inspectPicture } from '@/platform/drawing/index.node';
import { files } from '@/platform/files';
import { resetPhotoLibrary, testLibrary } from '@/platform/photo-library/index.node';
import { tandaiHasilKamera } from '@/shared/foto/album/hasil-kamera';
import { setSimpanKeGaleri } from '@/shared/foto/album/preferensi';
import { resolveTile } from '@/shared/map/offline/tile-berkas';
import { setLogSink } from '@/shared/monitoring/log';
import { advance, stopClock } from '@/testing/clock';
import { createTestJpeg } from '@/testing/jpeg';
import { nearColor, plainPhoto } from '@/testing/pictures';
import { until } from '@/testing/until';

import { stempelFoto } from './stempel';

jest.mock('@/shared/map/offline/tile-berkas');

const HIJAU = '#208040';
const TILE = '#F0E0A0';
/**
 * The empty address leaves out its line. The text is then 146 high, and the map with its 220
 * decides the height of the panel.
 */
const posisi = { latitude: -3.3167, longitude: 114.5901, address: '' };
/** In a photo of 1200 × 1600 whose text is no higher than its map. */
const TENGAH_PETA = [154, 1444] as const;
/**
 * This lies 36 in from the map's corner at 44, 1334: past the rounding of 20 and far from the dot.
 */
const SUDUT_PETA = [80, 1370] as const;

let photoUri: string;
let tile: string;

beforeAll(async () => {
  photoUri = await plainPhoto('mentah.jpg', { width: 1200, height: 1600 }, HIJAU);
  tile = await plainPhoto('tile.jpg', { width: 256, height: 256 }, TILE);
});
beforeEach(() => {
  jest.useRealTimers();
  jest.mocked(resolveTile).mockReset().mockResolvedValue(tile);
  drawingFaults.clear();
});

test('the copy shows the photo, a map with the position in its middle, and light text', async () => {
  const hasil = await stempelFoto({ photoUri, ...posisi });
  const { colorAt } = await inspectPicture(hasil.uri);

  expect(hasil.status).toBe('distempel');
  expect([colorAt(600, 600), colorAt(...TENGAH_PETA), colorAt(...SUDUT_PETA)]).toEqual(
    [HIJAU, '#DC2626', TILE].map(nearColor),
  );
  // The line with the time spans 1371 to 1423 and starts at x 280. The photo's red is only 32, so
  // a value above 220 comes from the letters.
  const barisWaktu = Array.from({ length: 400 }, (_, x) => colorAt(280 + x, 1398)[0]!);
  expect(Math.max(...barisWaktu)).toBeGreaterThan(220);
});

test.each([
  [{ width: 2400, height: 1800 }, { width: 1600, height: 1200 }, [154, 1044]],
  [{ width: 800, height: 600 }, { width: 800, height: 600 }, [77, 522]],
] as const)('a photo of %j comes out as %j, with a stamp in proportion', async (asli, ukuran, [x, y]) => {
  const { uri } = await stempelFoto({ photoUri: await plainPhoto('lain.jpg', asli, HIJAU), ...posisi });
  const gambar = await inspectPicture(uri);
  expect(gambar).toMatchObject(ukuran);
  expect(gambar.colorAt(x, y)).toEqual(nearColor('#DC2626'));
});

// The cases fail at different places. A null tile and the pole make `ubinPeta` return null, a
// broken file is caught in `bukaPeta`, and an infinite longitude counts as no position in
// `cariUbin`.
test.each([
  ['one tile is missing', posisi, () => jest.mocked(resolveTile).mockResolvedValueOnce(null)],
  ['a tile is broken', posisi, () => jest.mocked(resolveTile).mockResolvedValueOnce(`${files.cache}hilang.png`)],
  ['the position is the pole', { latitude: -90, longitude: 0 }, () => {}],
  ['the longitude is infinite', { latitude: 0, longitude: Infinity }, () => {}],
])('the photo is stamped without a map when %s', async (_, tempat, siapkan) => {
  siapkan();
  const { status, uri } = await stempelFoto({ photoUri, ...tempat });
  expect(status).toBe('distempel');
  expect((await inspectPicture(uri)).colorAt(...SUDUT_PETA)).not.toEqual(nearColor(TILE));
});

// The lookup never settles, so only the time limit in `cariUbin` can end the wait. With a limit
// above 5000 the test would hang.
test('tiles that never come hold the stamp up for five seconds', async () => {
  jest.mocked(resolveTile).mockReturnValue(new Promise(() => {}));
  stopClock();
  const menunggu = stempelFoto({ photoUri, ...posisi });
  await advance(5000);
  expect((await menunggu).status).toBe('distempel');
});

// The warning logged between the two attempts makes the sink remove the fault, so the first
// attempt fails and the second succeeds.
test('a first failure is tried again', async () => {
  drawingFaults.add(/draw/);
  const pulihkan = setLogSink(() => drawingFaults.clear());
  expect((await stempelFoto({ photoUri })).status).toBe('distempel');
  pulihkan();
});

test('a photo that cannot be decoded goes on as it is, never as a black picture', async () => {
  const rusak = `${files.cache}rusak.jpg`;
  await files.writeBytes(rusak, createTestJpeg({ width: 1200, height: 1600 }));
  expect(await stempelFoto({ photoUri: rusak })).toEqual({ status: 'gagal', uri: rusak });
});

test('it is the stamped photo that reaches the album', async () => {
  resetPhotoLibrary();
  await setSimpanKeGaleri(true);
  tandaiHasilKamera(photoUri);
  const { uri } = await stempelFoto({ photoUri });
  // `stempelFoto` doesn't wait for the album, so the photo may arrive there after it has returned.
  await until(() => testLibrary.photos.length > 0);
  expect(testLibrary.photos[0]?.bytes).toEqual(await files.readBytes(uri));
});

import type { CameraMove, LngLat, ScreenPoint } from '@/platform/map/types';

import type { Tertutup } from '../jenis';
import { geserAgarTerlihat } from './geser';

/** On this map, a degree is a pixel. */
async function geser(
  at: LngLat,
  { gagal = false, tertutup }: { gagal?: boolean; tertutup?: Tertutup } = {},
): Promise<CameraMove[]> {
  const gerak: CameraMove[] = [];
  const map = {
    project: ([lng, lat]: LngLat) =>
      gagal ? Promise.reject(new Error('no map')) : Promise.resolve<ScreenPoint>([lng, lat]),
    unproject: ([x, y]: ScreenPoint) => Promise.resolve<LngLat>([x, y]),
    move: (satu: CameraMove) => Promise.resolve(void gerak.push(satu)),
    clusterZoom: () => Promise.resolve(0),
  };
  await geserAgarTerlihat({
    map,
    ukuranPeta: { lebar: 400, tinggi: 600 },
    tertutup,
    at,
    offsetY: -20,
    tinggi: 180,
  });
  return gerak;
}

test.each<[string, LngLat, LngLat]>([
  ['the top left corner', [10, 30], [200 - 113, 300 - 178]],
  ['the right edge', [390, 400], [200 + 113, 300]],
  ['the top edge', [200, 207], [200, 299]],
])('a card opened at %s moves the map until it is 8 away from the edge', async (_, at, center) => {
  expect(await geser(at)).toEqual([{ center, duration: 250, easing: 'ease' }]);
});

test('a card comes out from behind the buttons at the right', async () => {
  const tertutup = { tombol: { bawah: 0, kanan: 56 } };
  expect(await geser([285, 300], { tertutup })).toEqual([{ center: [200 + 64, 300], duration: 250, easing: 'ease' }]);
});

test('a card with room around it moves nothing, nor does one whose place the map can not tell', async () => {
  expect(await geser([200, 300])).toEqual([]);
  expect(await geser([200, 599])).toEqual([]);
  expect(await geser([10, 30], { gagal: true })).toEqual([]);
});

test.each<[string, LngLat, Tertutup, number]>([
  ['bars', [200, 250], { atas: 100 }, 300 - 58],
  ['a sheet', [200, 400], { bawah: 250 }, 300 + 38],
  ['a sheet with buttons above it', [200, 400], { bawah: 190, tombol: { bawah: 60, kanan: 0 } }, 300 + 38],
  ['a sheet, as far as a bar leaves room,', [200, 400], { atas: 190, bawah: 250 }, 300 + 2],
  ['a bar, although a sheet then covers its lower part,', [200, 300], { atas: 200, bawah: 300 }, 300 - 108],
])('a card comes out from behind %s', async (_, at, tertutup, y) => {
  expect(await geser(at, { tertutup })).toEqual([{ center: [200, y], duration: 250, easing: 'ease' }]);
});

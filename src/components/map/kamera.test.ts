/*
 * Drives the camera with a fake map that records each move and then fails it. The first group asks
 * for moves before the style has loaded and looks at what is left once it has. The others start
 * from a loaded style, or call the cluster and waiting functions directly. Commands take latitude
 * first and count zooms as the app does, while recorded moves have longitude first and a zoom one
 * lower.
 */
import type { CameraMove, MapHandle } from '@/platform/map/types';

import { buatKamera, type Kamera } from './kamera';

const AWAL = { lat: -8.4, lng: 115.2, zoom: 10 };

function siapkan() {
  const gerak: CameraMove[] = [];
  const kamera = buatKamera(AWAL);
  const map: Partial<MapHandle> = {
    move(satu) {
      gerak.push(satu);
      // Recorded before it fails, so the tests also show that a failed move never reaches the
      // caller.
      return Promise.reject(new Error('The map is gone.'));
    },
    // 25 lies beyond the largest zoom, so the cluster test sees the limit at work too.
    clusterZoom: (_, id) => (id === 7 ? Promise.resolve(25) : Promise.reject(new Error('No such cluster.'))),
  };
  kamera.pasang(map as MapHandle);
  return { kamera, gerak, ...kamera.perintah };
}

type Perintah = Kamera['perintah'];

describe('before the map shows anything', () => {
  test.each<[string, (peta: Perintah) => void, Partial<CameraMove>[]]>([
    [
      'a flight waits and takes over the zoom asked for later',
      (peta) => {
        peta.flyTo(-8.6, 115.1);
        peta.zoomKe(16);
      },
      [{ center: [115.1, -8.6], zoom: 15 }],
    ],
    ['so does a zoom alone', (peta) => peta.zoomKe(16), [{ zoom: 15, duration: 350 }]],
    [
      'a flight after it drops it, and another flight the first',
      (peta) => {
        peta.zoomKe(18);
        peta.flyTo(1, 2, 12);
        peta.flyTo(-8.6, 115.1);
      },
      [{ center: [115.1, -8.6], zoom: 14 }],
    ],
    [
      'everything else is lost',
      (peta) => {
        peta.resetView();
        peta.zoomIn();
        peta.zoomOut();
      },
      [],
    ],
  ])('%s', (_, minta, hasil) => {
    const { kamera, gerak } = siapkan();
    minta(kamera.perintah);
    expect(gerak).toEqual([]);
    kamera.gayaSiap();
    // The second call must not send the waiting move again.
    kamera.gayaSiap();
    expect(gerak).toHaveLength(hasil.length);
    expect(gerak).toMatchObject(hasil);
  });
});

test('a flight comes near enough, and stays nearer', () => {
  const { kamera, gerak, flyTo, resetView, zoomIn, zoomOut } = siapkan();
  kamera.gayaSiap();
  flyTo(-8.6, 115.1);
  expect(gerak.at(-1)).toEqual({ center: [115.1, -8.6], zoom: 14, duration: 600, easing: 'fly' });
  // Moves don't change the zoom the camera reckons with; only this report does. From here on it is
  // 17, nearer than the 14 a flight asks for at least, so the next flight keeps it and glides.
  kamera.catatZoom(17);
  flyTo(-8.6, 115.1);
  expect(gerak.at(-1)).toEqual({ center: [115.1, -8.6], zoom: 17, duration: 500, easing: 'ease' });
  flyTo(-8.6, 115.1, 30, { instant: true });
  expect(gerak.at(-1)).toMatchObject({ zoom: 18, duration: 0 });
  zoomIn(3);
  expect(gerak.at(-1)).toEqual({ zoom: 18, duration: 350, easing: 'ease' });
  // Counted from the reported 17, not from the 18 just asked for.
  zoomOut();
  expect(gerak.at(-1)).toMatchObject({ zoom: 16 });
  resetView();
  expect(gerak.at(-1)).toMatchObject({ center: [115.2, -8.4], zoom: 9 });

  const sebelum = gerak.length;
  flyTo(NaN, 115.1);
  expect(gerak).toHaveLength(sebelum);
});

test('a place can stand above the middle of the map', () => {
  const { kamera, gerak, flyTo } = siapkan();
  kamera.gayaSiap();
  // App zoom 17 is 16 for the map. The centre goes about 0.0013 degrees south, which leaves the
  // place 120 pixels above the middle.
  flyTo(0, 115.1, 17, { offsetY: 120 });
  // At the equator 512 · 2¹⁶ pixels go around the world, so 120 of them are so many degrees.
  expect(gerak[0]!.center![1]).toBeCloseTo((-120 * 360) / (512 * 2 ** 16), 8);
});

test('a cluster is zoomed into until it falls apart', async () => {
  const { kamera, gerak } = siapkan();
  await kamera.bukaKluster('osm-marker', 8, [115, -8]);
  expect(gerak).toEqual([]);
  await kamera.bukaKluster('osm-marker', 7, [115, -8]);
  expect(gerak).toEqual([{ center: [115, -8], zoom: 18, duration: 350, easing: 'ease' }]);
});

test('a popup that has grown or shrunk is measured only once the map’s shift for its old height has ended', async () => {
  jest.useFakeTimers();
  const { kamera } = siapkan();
  // The handle from `peta` notes the end of the move before it passes it on, so the wait lasts 250
  // ms although the fake map fails at once.
  void kamera.peta()?.move({ center: [115, -8], duration: 250, easing: 'ease' });
  const tiba = jest.fn();
  void kamera.tiba().then(tiba);
  await jest.advanceTimersByTimeAsync(240);
  expect(tiba).not.toHaveBeenCalled();
  await jest.advanceTimersByTimeAsync(20);
  expect(tiba).toHaveBeenCalled();
  jest.useRealTimers();
});

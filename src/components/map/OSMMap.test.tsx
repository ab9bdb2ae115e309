import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { createRef } from 'react';

import { testMap } from '@/platform/map/index.node';
import type { LngLat, MapFeature } from '@/platform/map/types';
import { advance, stopClock } from '@/testing/clock';

import { OSMMap } from './OSMMap';
import type { OSMMapHandle, OSMMapProps } from './props';

const MARKERS = [
  { id: 'a', kind: 'gardu', latitude: -8.5, longitude: 115.2, title: 'Gardu A' },
  { id: 'b', kind: 'wo', latitude: -8.6, longitude: 115.3, title: 'WO B' },
];
const LINES = [{ id: 'g', coords: [[-8.5, 115.2], [-8.6, 115.3]], title: 'Garis G' }] as const; // oxfmt-ignore

const fitur = (properties: object): MapFeature[] => [
  { type: 'Feature', properties: { ...properties }, geometry: { type: 'Point', coordinates: [115.2, -8.5] } },
];

function pasang(props: Partial<OSMMapProps> = {}) {
  const peta = createRef<OSMMapHandle>();
  const onSelectedChange = jest.fn();
  const gambar = (ubah: Partial<OSMMapProps>) => (
    <OSMMap ref={peta} markers={MARKERS} lines={LINES} onSelectedChange={onSelectedChange} {...props} {...ubah} />
  );
  const { rerender } = render(gambar({}));
  act(() => testMap.drawn().onStyleLoaded?.());
  return {
    peta,
    onSelectedChange,
    ubah: (baru: Partial<OSMMapProps>) => rerender(gambar(baru)),
    tekan: (sumber: string, properties: object) =>
      act(() => testMap.tap([115.25, -8.55], { [sumber]: fitur(properties) })),
    tekanPeta: (di: LngLat) => act(() => testMap.tap(di)),
  };
}

const dataSumber = (id: string) => testMap.drawn().sources!.find((sumber) => sumber.id === id)!.data;

test('a tap opens the popup of a marker and selects it, another one closes both', async () => {
  const { tekan, onSelectedChange } = pasang();
  await tekan('osm-marker', { id: 'a', k: 'g' });
  expect(screen.getByText('Gardu A')).toBeOnTheScreen();
  expect(dataSumber('osm-terpilih')).toContain('"id":"a"');
  await tekan('osm-terpilih', { id: 'a', k: 'g' });
  expect(screen.queryByText('Gardu A')).toBeNull();
  expect(onSelectedChange.mock.calls).toEqual([['a'], [null]]);
});

test('what the parent selects counts more than a tap, also when it selects the same again', async () => {
  const { tekan, ubah } = pasang();
  await tekan('osm-marker', { id: 'a', k: 'g' });
  ubah({ selectedId: 'b' });
  expect(screen.queryByText('Gardu A')).toBeNull();
  expect(dataSumber('osm-terpilih')).toContain('"id":"b"');
  ubah({ selectedId: null });
  expect(dataSumber('osm-terpilih')).toContain('[]');
});

test('the parent hears when the user turns to something else than what is selected', async () => {
  const onBeralih = jest.fn();
  const { tekan } = pasang({ selectedId: 'a', onBeralih });
  const kaliBeralih = async (sumber: string, properties: object) => {
    onBeralih.mockClear();
    await tekan(sumber, properties);
    return onBeralih.mock.calls.length;
  };
  expect(await kaliBeralih('osm-terpilih', { id: 'a', k: 'g' })).toBe(0);
  expect(await kaliBeralih('osm-marker', { id: 'b', k: 'w' })).toBe(1);
  expect(await kaliBeralih('osm-garis', { id: 'g' })).toBe(1);
});

test('a line opens its popup in place of the marker’s, and the others fade', async () => {
  const { tekan, onSelectedChange } = pasang();
  await tekan('osm-marker', { id: 'a', k: 'g' });
  await tekan('osm-garis', { id: 'g' });
  expect(screen.queryByText('Gardu A')).toBeNull();
  expect(screen.getByText('Garis G')).toBeOnTheScreen();
  expect(onSelectedChange).toHaveBeenLastCalledWith(null);
  const [garis] = testMap.drawn().sources!.find(({ id }) => id === 'osm-garis')!.layers;
  expect(garis?.paint).toMatchObject({ 'line-opacity': 0.35 });
});

test.each([true, false])(
  'of a small point on a line the point takes the tap, if it leads somewhere: %s',
  async (ada) => {
    const onTitikPress = jest.fn();
    pasang({ titik: [{ id: 't', lat: -8.5, lng: 115.2 }], ...(ada && { onTitikPress }) });
    const keduanya = { 'osm-garis': fitur({ id: 'g' }), 'osm-titik': fitur({ i: 0 }) };
    await act(() => testMap.tap([115.2, -8.5], keduanya));
    expect(onTitikPress).toHaveBeenCalledTimes(ada ? 1 : 0);
    expect(screen.queryByText('Garis G') === null).toBe(ada);
    await act(() => testMap.tap([115.2, -8.5], { ...keduanya, 'osm-marker': fitur({ id: 'a', k: 'g' }) }));
    expect(screen.getByText('Gardu A')).toBeOnTheScreen();
  },
);

test('what no source uses goes to the map, which closes the popup', async () => {
  const onMapPress = jest.fn();
  const onTitikPress = jest.fn();
  const { tekan, tekanPeta } = pasang({ onMapPress, onTitikPress, titik: [{ id: 't', lat: -8.5, lng: 115.2 }] });
  await tekan('osm-garis', { id: 'tak dikenal' });
  expect(onMapPress).toHaveBeenLastCalledWith(-8.55, 115.25);
  await tekan('osm-marker', { id: 'a', k: 'g' });
  await tekan('osm-titik', { i: 0 });
  expect(onTitikPress).toHaveBeenCalledWith('t');
  expect(screen.queryByText('Gardu A')).toBeNull();

  await tekan('osm-marker', { id: 'a', k: 'g' });
  await tekanPeta([190, -8]);
  expect(onMapPress.mock.calls).toEqual([[-8.55, 115.25], [-8, -170]]); // oxfmt-ignore
  expect(screen.queryByText('Gardu A')).toBeNull();
});

test('a popup waits for the flight to its marker, then leaves what covers the map; a flight elsewhere leaves it', async () => {
  jest.useFakeTimers();
  const { peta, tekan } = pasang({ tertutup: { atas: 100, bawah: 200 } });
  expect(testMap.drawn().attributionBottom).toBe(200);
  const ukuran = (width: number, height: number) => ({ nativeEvent: { layout: { width, height } } });
  testMap.hasScreen = true;
  fireEvent(screen.root, 'layout', ukuran(400, 700));
  await tekan('osm-marker', { id: 'a', k: 'g' });
  peta.current?.flyTo(-8.5, 115.2, 17);
  fireEvent(screen.getByText('Gardu A'), 'layout', ukuran(230, 180));
  await advance(599);
  expect(testMap.moves).toHaveLength(1);
  await advance(1);
  expect(testMap.moves).toHaveLength(2);

  peta.current?.flyTo(-8.5, 115.2, 17);
  await advance(600);
  expect(testMap.moves).toHaveLength(4);
  peta.current?.flyTo(-8.6, 115.3, 17);
  await advance(600);
  expect(testMap.moves).toHaveLength(5);
  jest.useRealTimers();
});

test('a popup takes no tap until the map has brought it to its place and it has lain there for a moment', async () => {
  stopClock();
  const onMarkerPress = jest.fn();
  const { peta, tekan } = pasang({ onMarkerPress });
  await tekan('osm-marker', { id: 'a', k: 'g' });
  const detail = screen.getByRole('button', { name: 'Buka detail →' });
  await advance(300);
  peta.current?.flyTo(-8.5, 115.2, 17);
  await advance(600 + 399);
  expect(detail).toBeDisabled();
  fireEvent.press(detail);
  expect(onMarkerPress).not.toHaveBeenCalled();
  await advance(1);
  fireEvent.press(detail);
  expect(onMarkerPress).toHaveBeenCalledTimes(1);
  jest.useRealTimers();
});

test('a cluster is zoomed into', async () => {
  const { tekan } = pasang();
  await tekan('osm-marker', { cluster: true, cluster_id: 3, point_count: 9 });
  expect(testMap.moves).toEqual([{ center: [115.2, -8.5], zoom: 12, duration: 350, easing: 'ease' }]);
});

test('many small points say when they hide', () => {
  const titik = Array.from({ length: 501 }, (_, i) => ({ id: `${i}`, lat: -8.5, lng: 115.2 }));
  const onTitikTersembunyiChange = jest.fn();
  const { ubah } = pasang({ titik, onTitikTersembunyiChange, zoom: 12 });
  const geser = (zoom: number) => act(() => testMap.endMove({ center: [115, -8], zoom }));
  expect(onTitikTersembunyiChange.mock.calls).toEqual([[true]]);
  geser(12.9);
  geser(13);
  expect(onTitikTersembunyiChange.mock.calls).toEqual([[true], [false]]);
  geser(10);
  ubah({ titik: titik.slice(1) });
  expect(onTitikTersembunyiChange.mock.calls).toEqual([[true], [false], [true], [false]]);
});

test('the user stands where the handle says, until the parent says something else', () => {
  const { peta, ubah } = pasang({ userLat: -8, userLng: 115 });
  expect(dataSumber('osm-pengguna')).toContain('[115,-8]');
  act(() => peta.current?.setUser(-8.1, 115.1));
  expect(dataSumber('osm-pengguna')).toContain('[115.1,-8.1]');
  ubah({ userLat: -8.2 });
  expect(dataSumber('osm-pengguna')).toContain('[115,-8.2]');
  act(() => peta.current?.clearUser());
  expect(dataSumber('osm-pengguna')).toContain('[]');
});

test('the centre is told to who asked for it from the beginning', () => {
  const onPusatChange = jest.fn();
  pasang({ onPusatChange });
  act(() => testMap.endMove({ center: [190, -8], zoom: 12 }));
  expect(onPusatChange).toHaveBeenCalledWith(-8, -170, 13);
});

test('a redraw with the same lists gives the renderer nothing new', () => {
  const { ubah } = pasang();
  const { sources, images } = testMap.drawn();
  ubah({ style: { opacity: 0.5 } });
  expect(testMap.drawn().sources).toBe(sources);
  expect(testMap.drawn().images).toBe(images);
});

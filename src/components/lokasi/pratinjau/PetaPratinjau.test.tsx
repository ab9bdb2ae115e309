import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native';

import { files } from '@/platform/files';
import { OFFLINE_TILES_DIR } from '@/shared/map/offline/tile-lokal';
import { tileMenutupi } from '@/shared/map/tile';
import { useNetStore } from '@/shared/network/net';
import { renderPiece } from '@/testing/render';

import { PetaPratinjau } from './PetaPratinjau';

const KOTAK = { lebar: 300, tinggi: 180, zoomTampil: 16 };
const fetchTile = jest.spyOn(globalThis, 'fetch');

/** Tiles are remembered as long as the app runs: each test has a place of its own. */
let longitude = 119;
beforeEach(async () => {
  fetchTile.mockReset().mockRejectedValue(new Error('tanpa jaringan'));
  await files.remove(OFFLINE_TILES_DIR);
  longitude += 1;
});

const menutupi = (zoomTile = 16, bujur = longitude) =>
  tileMenutupi({ ...KOTAK, latitude: -5, longitude: bujur, zoomTile });

const simpan = (tile: ReturnType<typeof menutupi>, alamat: (z: number, x: number, y: number) => string) =>
  Promise.all(tile.map(({ z, x, y }) => files.writeBytes(alamat(z, x, y), new Uint8Array([1]))));
const diBundel = (z: number, x: number, y: number) => `${OFFLINE_TILES_DIR}${z}/${x}/${y}.png`;
const diCache = (z: number, x: number, y: number) => `${files.documents}tile-cache/${z}_${x}_${y}.png`;

const tataLetak = () =>
  fireEvent(screen.getByRole('button'), 'layout', { nativeEvent: { layout: { width: KOTAK.lebar } } });

function tahanUnduhan(): () => void {
  let gagalkan = () => {};
  fetchTile.mockReturnValue(new Promise((_, reject) => (gagalkan = () => reject(new Error('putus')))));
  return () => gagalkan();
}

/** For what must not happen: long enough for the disk to answer. */
const sebentar = () => act(() => new Promise<void>((resolve) => setTimeout(resolve, 40)));
const tampil = (tile: string[]) => waitFor(() => expect(terlihat()).toEqual(tile), { interval: 5 });
const terlihat = () => screen.UNSAFE_queryAllByType('Image' as never).map(({ props }) => props.source.uri as string);
const alamat = (tile: ReturnType<typeof menutupi>, letak: typeof diBundel) => tile.map(({ z, x, y }) => letak(z, x, y));

test('draws from the offline map without asking the network, and at once the next time', async () => {
  await simpan(menutupi(), diBundel);
  const { unmount } = render(<PetaPratinjau latitude={-5} longitude={longitude} tinggi={KOTAK.tinggi} />);
  tataLetak();
  expect(terlihat()).toEqual([]);
  await tampil(alamat(menutupi(), diBundel));
  expect(fetchTile).not.toHaveBeenCalled();
  unmount();

  const info = jest.spyOn(files, 'info');
  render(<PetaPratinjau latitude={-5} longitude={longitude} tinggi={KOTAK.tinggi} />);
  tataLetak();
  expect(terlihat()).toEqual(alamat(menutupi(), diBundel));
  expect(info).not.toHaveBeenCalled();
});

test('an offline map that ends one zoom earlier stands in, enlarged, and stays when the downloads fail', async () => {
  await simpan(menutupi(15), diBundel);
  const gagalkan = tahanUnduhan();
  render(<PetaPratinjau latitude={-5} longitude={longitude} tinggi={KOTAK.tinggi} />);
  tataLetak();
  await tampil(alamat(menutupi(15), diBundel));
  expect(screen.UNSAFE_getAllByType('Image' as never)[0]?.props.style).toMatchObject({ width: 512, height: 512 });
  await waitFor(() => expect(fetchTile).toHaveBeenCalledTimes(menutupi().length), { interval: 5 });
  gagalkan();
  await sebentar();
  expect(terlihat()).toEqual(alamat(menutupi(15), diBundel));
  expect(screen.queryByText('Latar peta tidak tersedia')).toBeNull();
});

test('with one tile missing there is no map at all, but the pin and the button', async () => {
  await simpan(menutupi().slice(1), diCache);
  render(<PetaPratinjau latitude={-5} longitude={longitude} tinggi={KOTAK.tinggi} labelBuka="Pilih di Peta" />);
  tataLetak();
  expect(await screen.findByText('Latar peta tidak tersedia')).toBeTruthy();
  expect(terlihat()).toEqual([]);
  expect(screen.getByText('Pilih di Peta')).toBeTruthy();
  expect(screen.queryByText('© OpenStreetMap')).toBeNull();
});

test('a map that was missing without a signal comes by itself when that is back', async () => {
  useNetStore.setState({ type: 'none' });
  render(<PetaPratinjau latitude={-5} longitude={longitude} tinggi={KOTAK.tinggi} />);
  tataLetak();
  expect(await screen.findByText('Latar peta tidak tersedia')).toBeTruthy();
  fetchTile.mockImplementation(() => Promise.resolve(new Response(new Uint8Array([1]))));
  act(() => useNetStore.setState(useNetStore.getInitialState()));
  await tampil(alamat(menutupi(), diCache));
  expect(screen.queryByText('Latar peta tidak tersedia')).toBeNull();
});

test('what comes late for an earlier point changes nothing', async () => {
  const kemudian = longitude + 0.5;
  await simpan(menutupi().slice(1), diCache);
  await simpan(menutupi(16, kemudian), diCache);
  const gagalkan = tahanUnduhan();
  const { rerender } = render(<PetaPratinjau latitude={-5} longitude={longitude} tinggi={KOTAK.tinggi} />);
  tataLetak();
  await waitFor(() => expect(fetchTile).toHaveBeenCalled(), { interval: 5 });
  rerender(<PetaPratinjau latitude={-5} longitude={kemudian} tinggi={KOTAK.tinggi} />);
  await tampil(alamat(menutupi(16, kemudian), diCache));
  gagalkan();
  await sebentar();
  expect(terlihat()).toEqual(alamat(menutupi(16, kemudian), diCache));
});

test('a tap opens the full map, unless the form has something else in mind', async () => {
  const onBuka = jest.fn();
  const { rerender } = renderPiece(<PetaPratinjau latitude={-5} longitude={longitude} tinggi={112} onBuka={onBuka} />);
  fireEvent.press(screen.getByLabelText('Buka peta interaktif'));
  expect(onBuka).toHaveBeenCalledTimes(1);
  expect(screen.queryByText('Lokasi')).toBeNull();

  rerender(<PetaPratinjau latitude={-5} longitude={longitude} tinggi={112} />);
  fireEvent.press(screen.getByLabelText('Buka peta interaktif'));
  await sebentar();
  expect(screen.getByText('Lokasi')).toBeTruthy();
  expect(screen.getByText(`-5.000000, ${longitude}.000000`)).toBeTruthy();
  fireEvent.press(screen.getByLabelText('Tutup peta'));
  expect(screen.queryByText('Lokasi')).toBeNull();
});

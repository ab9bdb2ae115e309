import { fireEvent, render, screen } from '@testing-library/react-native';
import { useState } from 'react';
import { Linking } from 'react-native';

import { testMap } from '@/platform/map/index.node';
import { openCloseUpInGoogleMaps, openInGoogleMaps } from '@/shared/map/google-maps';
import type { MapType } from '@/shared/map/jenis-peta';
import { useDialogs } from '@/shared/ui/dialog/dialog';
import { SKALA_GELAP } from '@/shared/ui/skala-warna';
import { renderPiece } from '@/testing/render';

import { MapTypeToggle } from './MapTypeToggle';
import { PetaNative } from './PetaNative';

test('the map type is chosen in a sheet that closes by itself', () => {
  function Layar() {
    const [tipe, setTipe] = useState<MapType>('kanvas_gelap');
    return <MapTypeToggle value={tipe} onChange={setTipe} />;
  }
  renderPiece(<Layar />);
  fireEvent.press(screen.getByRole('button', { name: 'Jenis peta' }));
  expect(screen.getByRole('radio', { checked: true })).toHaveTextContent(/^Kanvas/);

  fireEvent.press(screen.getByText('Satelit'));
  expect(screen.queryByRole('radio')).toBeNull();
  fireEvent.press(screen.getByRole('button', { name: 'Jenis peta' }));
  expect(screen.getByRole('radio', { checked: true })).toHaveTextContent(/^Satelit/);
});

test('a plain map keeps its first view, and fits only bounds that are more than a point', () => {
  const { rerender } = render(<PetaNative mapType="standard" batasAwal={[115.2, -8.7, 115.2005, -8.6]} />);
  const tengah = { center: [expect.closeTo(115.20025), expect.closeTo(-8.65)], zoom: 16 };
  expect(testMap.drawn().initialView).toEqual(tengah);
  rerender(<PetaNative mapType="standard" batasAwal={[115, -9, 116, -8]} />);
  expect(testMap.drawn().initialView).toEqual(tengah);

  render(<PetaNative mapType="standard" batasAwal={[115, -9, 116, -8]} />);
  expect(testMap.drawn().initialView).toEqual({ bounds: [115, -9, 116, -8], padding: 22 });
  render(<PetaNative mapType="standard" pusatAwal={{ lat: -8.65, lng: 115.2 }} zoomAwal={16} />);
  expect(testMap.drawn().initialView).toEqual({ center: [115.2, -8.65], zoom: 15 });
});

test('where a tile isn’t there yet, a map is grey, not black', () => {
  render(<PetaNative mapType="standard" pusatAwal={{ lat: -8.65, lng: 115.2 }} zoomAwal={16} />);
  expect(testMap.drawn().mapStyle.layers[0]).toMatchObject({
    type: 'background',
    paint: { 'background-color': SKALA_GELAP.abu[200] },
  });
});

test('the tile server is told who asks, before there is a map', () => {
  const aturan = testMap.requestHeaders.get('ua-ubin-osm')!;
  expect(aturan.name).toBe('User-Agent');
  expect(aturan.value).toMatch(/^Dorirur\//);
});

test('a place opens in Google Maps, or people are told that it can’t', async () => {
  const buka = jest.spyOn(Linking, 'openURL').mockResolvedValueOnce(true).mockRejectedValueOnce(new Error('No app.'));
  await openInGoogleMaps(-0.5, 123.45);
  expect(new URL(buka.mock.calls[0]![0]).searchParams.get('query')).toBe('-0.500000,123.450000');
  expect(useDialogs.getState().waiting).toEqual([]);

  await openInGoogleMaps(-0.5, 123.45);
  expect(useDialogs.getState().waiting[0]?.title).toBe('Tidak bisa membuka peta');

  await openCloseUpInGoogleMaps(-3.5, 114.6);
  expect(buka).toHaveBeenLastCalledWith(expect.stringMatching(/\/maps\?q=-3.500000,114.600000&z=17$/));
});

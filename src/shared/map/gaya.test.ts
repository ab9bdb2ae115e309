import { existsSync } from 'node:fs';

import type { LngLatBounds } from '@/platform/map/types';

import { dasarGelap, FONT_PETA, gayaPetaNative, keZoomAplikasi, keZoomMl } from './gaya';
import { bacaMapType, type MapType } from './jenis-peta';

/** Layers from the bottom up: id, address, zooms, how bright the paint makes white, and bounds if it has any. */
function lapisan(...bahan: Parameters<typeof gayaPetaNative>) {
  const { sources, layers } = gayaPetaNative(...bahan);
  return layers.map((layer) => {
    const sumber = sources[layer.id] as { tiles: string[]; minzoom?: number; maxzoom: number; bounds?: LngLatBounds };
    const alamat = sumber.tiles[0]!.replace(/^https?:\/\/[^/]+(\/ArcGIS\/rest\/services)?/, '');
    const cat = (layer.paint ?? {}) as Record<string, number>;
    const zoom = sumber.minzoom ? `${sumber.minzoom}–${sumber.maxzoom}` : sumber.maxzoom;
    const tampak = cat['raster-brightness-max'] ?? cat['raster-contrast'] ?? 'asli';
    return [layer.id, alamat, zoom, tampak, ...(sumber.bounds ? [sumber.bounds] : [])];
  });
}

const BATAS: LngLatBounds = [122, -1, 123, 0];
const GRAY = 'MapServer/tile/{z}/{y}/{x}';

test.each<[string, Parameters<typeof gayaPetaNative>, unknown[][]]>([
  ['OpenStreetMap, muted by day', ['standard', false], [['osm', '/{z}/{x}/{y}.png', 19, 0.04]]],
  ['as it comes where drawing must stay cheap', ['standard', true, true], [['osm', '/{z}/{x}/{y}.png', 19, 'asli']]],
  [
    'the installed bundle between its coarse and its finer tiles, all inverted at night',
    ['standard', true, false, { localDir: 'file:///peta/', jangkauan: { zoom: 16, batas: BATAS } }],
    [
      ['osm-sekitar', 'file:///peta/{z}/{x}/{y}.png', 15, 0],
      ['osm', '/{z}/{x}/{y}.png', 16, 0],
      ['osm-offline', 'file:///peta/{z}/{x}/{y}.png', 16, 0, BATAS],
      ['osm-dekat', '/{z}/{x}/{y}.png', '17–19', 0],
    ],
  ],
  [
    'names over the satellite picture',
    ['hybrid', false],
    [
      ['esri-dasar', `/World_Imagery/${GRAY}`, 18, 'asli'],
      ['esri-label', `/Reference/World_Boundaries_and_Places/${GRAY}`, 18, 'asli'],
    ],
  ],
  ['the picture alone', ['satellite', false], [['esri-dasar', `/World_Imagery/${GRAY}`, 18, 'asli']]],
  [
    'a dark canvas at night',
    ['kanvas', true],
    [
      ['esri-dasar', `/Canvas/World_Dark_Gray_Base/${GRAY}`, 16, 'asli'],
      ['esri-label', `/Canvas/World_Dark_Gray_Reference/${GRAY}`, 16, 'asli'],
    ],
  ],
  [
    'a light one by day, whatever was stored',
    ['kanvas_gelap', false],
    [
      ['esri-dasar', `/Canvas/World_Light_Gray_Base/${GRAY}`, 16, 'asli'],
      ['esri-label', `/Canvas/World_Light_Gray_Reference/${GRAY}`, 16, 'asli'],
    ],
  ],
])('%s', (_, bahan, hasil) => expect(lapisan(...bahan)).toEqual(hasil));

test('the letters of the marks are a part of the phone’s app', () => {
  const { glyphs } = gayaPetaNative('standard', false);
  const berkas = glyphs!.replace('{fontstack}', FONT_PETA.join()).replace('{range}', '0-255');
  expect(berkas).toMatch(/^asset:/);
  expect(existsSync(berkas.replace('asset:/', 'public'))).toBe(true);
});

test('which maps are dark', () => {
  const gelap = (tema: boolean) =>
    (['standard', 'hybrid', 'kanvas', 'satellite', 'kanvas_gelap'] as MapType[]).filter((tipe) =>
      dasarGelap(tipe, tema),
    );
  expect(gelap(false)).toEqual(['hybrid', 'satellite']);
  expect(gelap(true)).toEqual(['standard', 'hybrid', 'kanvas', 'satellite', 'kanvas_gelap']);
});

test('the renderer counts zoom one lower', () => {
  expect(keZoomMl(19)).toBe(18);
  expect(keZoomAplikasi(keZoomMl(13.5))).toBe(13.5);
});

test.each([
  ['hybrid', 'hybrid'],
  ['satellite', 'hybrid'],
  ['kanvas_gelap', 'kanvas'],
  ['topo', 'standard'],
  ['', 'standard'],
  [null, 'standard'],
])('a stored map type of %j is read as %s', (tersimpan, hasil) => expect(bacaMapType(tersimpan)).toBe(hasil));

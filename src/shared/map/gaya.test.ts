import { dasarGelap, gayaPetaNative, keZoomAplikasi, keZoomMl } from './gaya';
import { bacaMapType, type MapType } from './jenis-peta';

/** Layers from the bottom up: id, address, highest zoom, and how bright the paint makes white. */
function lapisan(...bahan: Parameters<typeof gayaPetaNative>) {
  const { sources, layers } = gayaPetaNative(...bahan);
  return layers.map((layer) => {
    const sumber = sources[layer.id] as { tiles: string[]; maxzoom: number };
    const alamat = sumber.tiles[0]!.replace(/^https?:\/\/[^/]+(\/ArcGIS\/rest\/services)?/, '');
    const cat = (layer.paint ?? {}) as Record<string, number>;
    return [layer.id, alamat, sumber.maxzoom, cat['raster-brightness-max'] ?? cat['raster-contrast'] ?? 'asli'];
  });
}

const GRAY = 'MapServer/tile/{z}/{y}/{x}';

test.each<[string, Parameters<typeof gayaPetaNative>, unknown[][]]>([
  ['OpenStreetMap, muted by day', ['standard', false], [['osm', '/{z}/{x}/{y}.png', 19, 0.04]]],
  ['as it comes where drawing must stay cheap', ['standard', true, true], [['osm', '/{z}/{x}/{y}.png', 19, 'asli']]],
  [
    'the installed bundle over it, both inverted at night',
    ['standard', true, false, 'file:///documents/offline-tiles/'],
    [
      ['osm', '/{z}/{x}/{y}.png', 19, 0],
      ['osm-offline', 'file:///documents/offline-tiles/{z}/{x}/{y}.png', 19, 0],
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

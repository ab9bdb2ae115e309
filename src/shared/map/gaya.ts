import { sumberPeta } from '@/config/peta';
import type { MapStyle } from '@/platform/map/types';

import type { MapType } from './jenis-peta';
import { TEMPLAT_TILE_PETA } from './tile';

interface TileSource {
  url: string;
  attribution: string;
  /** Names over a picture. */
  overlay?: string;
  overlayAttribution?: string;
}

const esri = (layanan: string) => `${sumberPeta.esriUrl}/ArcGIS/rest/services/${layanan}/MapServer/tile/{z}/{y}/{x}`;

export const TILE_SOURCES: Readonly<Record<MapType, TileSource>> = {
  standard: { url: TEMPLAT_TILE_PETA, attribution: '© OpenStreetMap' },
  satellite: { url: esri('World_Imagery'), attribution: 'Tiles © Esri' },
  hybrid: {
    url: esri('World_Imagery'),
    overlay: esri('Reference/World_Boundaries_and_Places'),
    attribution: 'Tiles © Esri',
    overlayAttribution: 'Tiles © Esri',
  },
  kanvas: {
    url: esri('Canvas/World_Light_Gray_Base'),
    overlay: esri('Canvas/World_Light_Gray_Reference'),
    attribution: '© Esri, © OpenStreetMap',
  },
  kanvas_gelap: {
    url: esri('Canvas/World_Dark_Gray_Base'),
    overlay: esri('Canvas/World_Dark_Gray_Reference'),
    attribution: '© Esri, © OpenStreetMap',
  },
};

/** For texts that the app adds to a map. */
export const FONT_PETA = ['Open Sans Semibold'];

const CAT_TERANG = { 'raster-saturation': -0.7, 'raster-contrast': 0.04 };

/** Inverts the brightness, which turns the day map into a night map. */
const CAT_GELAP = {
  'raster-brightness-min': 0.92,
  'raster-brightness-max': 0,
  'raster-hue-rotate': 180,
  'raster-saturation': -0.7,
  'raster-contrast': -0.1,
};

/**
 * The app counts zoom as tiles do. The renderer's world is 512 pixels wide at its zoom 0 and a tile 256, so it is always
 * one behind.
 */
export const keZoomMl = (zoomAplikasi: number) => zoomAplikasi - 1;
export const keZoomAplikasi = (zoomMl: number) => zoomMl + 1;

export function tipePetaUntukTema(tipe: MapType, gelap: boolean): MapType {
  if (tipe !== 'kanvas' && tipe !== 'kanvas_gelap') return tipe;
  return gelap ? 'kanvas_gelap' : 'kanvas';
}

/** Whether what is drawn on the map lies on something dark. */
export function dasarGelap(tipe: MapType, gelap: boolean): boolean {
  const efektif = tipePetaUntukTema(tipe, gelap);
  return efektif === 'standard' ? gelap : efektif !== 'kanvas';
}

interface Lapisan {
  id: string;
  templat: string;
  cat?: typeof CAT_TERANG | typeof CAT_GELAP;
}

/** `folderOffline`, ending in "/", holds the tiles of the installed bundle. They cover the server's. */
export function gayaPetaNative(tipe: MapType, gelap: boolean, ringan = false, folderOffline?: string): MapStyle {
  const efektif = tipePetaUntukTema(tipe, gelap);
  const { url, overlay } = TILE_SOURCES[efektif];
  if (efektif !== 'standard') {
    const lapisan = [{ id: 'esri-dasar', templat: url }];
    if (overlay) lapisan.push({ id: 'esri-label', templat: overlay });
    return susunGaya(lapisan, efektif === 'kanvas' || efektif === 'kanvas_gelap' ? 16 : 18);
  }
  const cat = ringan ? undefined : gelap ? CAT_GELAP : CAT_TERANG;
  const lapisan = [{ id: 'osm', templat: url, cat }];
  if (folderOffline) lapisan.push({ id: 'osm-offline', templat: `${folderOffline}{z}/{x}/{y}.png`, cat });
  return susunGaya(lapisan, 19);
}

function susunGaya(lapisan: readonly Lapisan[], maxzoom: number): MapStyle {
  return {
    version: 8,
    glyphs: `${sumberPeta.webUrl}/vendor/glyphs/{fontstack}/{range}.pbf`,
    sources: Object.fromEntries(
      lapisan.map(({ id, templat }) => [id, { type: 'raster', tiles: [templat], tileSize: 256, maxzoom }]),
    ),
    layers: lapisan.map(({ id, cat }) => ({ id, type: 'raster', source: id, ...(cat && { paint: cat }) })),
  };
}

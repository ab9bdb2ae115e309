import { pageOrigin } from '@/config/page-origin';
import { sumberPeta } from '@/config/peta';
import type { LngLatBounds, MapStyle } from '@/platform/map/types';

import type { MapType } from './jenis-peta';
import type { OfflineMapMeta } from './offline/bundel';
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
/** A phone has the letters in the app itself, as there may be no signal (scripts/lib/map-font.cjs). */
const HURUF = `${pageOrigin ?? 'asset:/'}/vendor/glyphs/{fontstack}/{range}.pbf`;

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

/** By the names of their layers, from the bottom up. */
type Sumber = Readonly<Record<string, { tiles: string[]; minzoom?: number; maxzoom: number; bounds?: LngLatBounds }>>;

/** The highest zoom of OpenStreetMap's tiles. */
const ZOOM_OSM = 19;

/** The tiles of the installed bundle cover the server's. Its folder ends in "/". */
export function gayaPetaNative(
  tipe: MapType,
  gelap: boolean,
  ringan = false,
  offline?: Pick<OfflineMapMeta, 'localDir' | 'jangkauan'>,
): MapStyle {
  const efektif = tipePetaUntukTema(tipe, gelap);
  const { url, overlay } = TILE_SOURCES[efektif];
  if (efektif !== 'standard') {
    const maxzoom = efektif === 'kanvas' || efektif === 'kanvas_gelap' ? 16 : 18;
    return susunGaya({
      'esri-dasar': { tiles: [url], maxzoom },
      ...(overlay && { 'esri-label': { tiles: [overlay], maxzoom } }),
    });
  }
  const cat = ringan ? undefined : gelap ? CAT_GELAP : CAT_TERANG;
  if (!offline) return susunGaya({ osm: { tiles: [url], maxzoom: ZOOM_OSM } }, cat);
  // Where a tile is missing, the renderer enlarges a coarser one. So a bundle ends at its border, and the server's finer tiles lie
  // over it. These have a source of their own: without a signal, coarse ones of them would hide the bundle. The bundle's coarse tiles
  // reach beyond its border: they lie below everything, for people who are there without a signal.
  const { zoom, batas } = offline.jangkauan;
  const bundel = [`${offline.localDir}{z}/{x}/{y}.png`];
  const sumber: Sumber = {
    'osm-sekitar': { tiles: bundel, maxzoom: zoom - 1 },
    osm: { tiles: [url], maxzoom: zoom },
    'osm-offline': { tiles: bundel, maxzoom: zoom, bounds: batas },
    ...(zoom < ZOOM_OSM && { 'osm-dekat': { tiles: [url], minzoom: zoom + 1, maxzoom: ZOOM_OSM } }),
  };
  return susunGaya(sumber, cat);
}

function susunGaya(sumber: Sumber, cat?: typeof CAT_TERANG | typeof CAT_GELAP): MapStyle {
  return {
    version: 8,
    glyphs: HURUF,
    sources: Object.fromEntries(
      Object.entries(sumber).map(([id, satu]) => [id, { type: 'raster', tileSize: 256, ...satu }]),
    ),
    layers: Object.keys(sumber).map((id) => ({ id, type: 'raster', source: id, ...(cat && { paint: cat }) })),
  };
}

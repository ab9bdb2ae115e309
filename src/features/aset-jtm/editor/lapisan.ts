/*
 * Gives the map its style for the line editor, as lists of layers to be drawn over sources of
 * features. The look of a feature depends on number flags in its properties, such as those that
 * dataCalonTiang and dataTitikJalur write in peta.ts, and on the zoom. Small shared expressions
 * turn these into colours, sizes and a drawing order. Within a list, later layers lie over earlier
 * ones.
 */
import { JARAK_OFFSET_GARIS } from '@/components/map/garis-berimpit';
import type { MapExpression, MapLayer } from '@/platform/map/types';
import { FONT_PETA, keZoomMl } from '@/shared/map/gaya';
import { PUTIH } from '@/shared/ui/warna';

import { WARNA_JTM, WARNA_PETA } from '../warna';

/**
 * The flags are 0 or 1, but a `case` or a filter needs a boolean. A missing property counts as no.
 */
const ya = (sifat: string): MapExpression => ['==', ['get', sifat], 1];

const Z16 = keZoomMl(16);
/** From here on there is room for the number of every pole. */
const Z17 = keZoomMl(17);

const GESER: MapExpression = ['*', ['get', 'geser'], JARAK_OFFSET_GARIS];
const BULAT = { 'line-join': 'round', 'line-cap': 'round' } as const;

export const LAPISAN_LAIN: readonly MapLayer[] = [
  {
    id: 'editor-lain-garis',
    type: 'line',
    layout: BULAT,
    paint: { 'line-color': WARNA_PETA.lain, 'line-width': 2.5, 'line-opacity': 0.8, 'line-offset': GESER },
  },
];

export const LAPISAN_TIANG: readonly MapLayer[] = [
  {
    id: 'editor-tiang-bulat',
    type: 'circle',
    paint: {
      'circle-radius': ['step', ['zoom'], 3.2, Z16, 4.5, Z17, 6],
      'circle-color': ['case', ya('lain'), WARNA_PETA.lain, PUTIH],
      'circle-stroke-color': WARNA_PETA.tiang,
      'circle-stroke-width': ['step', ['zoom'], 1, Z16, 1.5],
    },
  },
];

export const LAPISAN_GARIS_JALUR: readonly MapLayer[] = [
  {
    id: 'editor-jalur-garis-utuh',
    type: 'line',
    layout: BULAT,
    paint: { 'line-color': WARNA_JTM, 'line-width': 4, 'line-opacity': 0.95, 'line-offset': GESER },
  },
];

/**
 * Gives 0 for a plain point, 1 for `sisip`, 2 for `sorot` and 3 for both; higher ones are drawn
 * over their neighbours.
 */
const URUTAN: MapExpression = ['+', ['*', ['get', 'sorot'], 2], ['get', 'sisip']];
/**
 * Must stay larger than the point with its stroke, which lies outside the radius: 10 + 2 = 12, or
 * 12 + 2.4 = 14.4 with `sorot`. The ring shows 1 beyond that, or 3 with `sisip`.
 */
const JARI_LINGKAR: MapExpression = ['+', ['case', ya('sorot'), 14.4, 12], ['case', ya('sisip'), 3, 1]];
const JARI_PENUH: MapExpression = ['case', ya('sorot'), 12, 10];
const TEPI_PENUH: MapExpression = ['case', ya('sorot'), 2.4, 2];

/** The ends and the marked points have their full size at every zoom. */
const kecilkan = (penuh: MapExpression, kecil: number): MapExpression => ['case', ya('selalu'), penuh, kecil];

const NOMOR = {
  type: 'symbol',
  layout: {
    'text-field': ['get', 'nomor'],
    'text-font': FONT_PETA,
    'text-size': ['case', ya('sorot'), 12, 10],
    'text-allow-overlap': true,
    'text-ignore-placement': true,
    'symbol-sort-key': URUTAN,
  },
  paint: { 'text-color': PUTIH },
} satisfies Partial<MapLayer>;

/**
 * `zoom` may only feed an outermost `step`, so the `case` on `selalu` sits inside each stop. The
 * numbers need two layers because `minzoom` holds for a whole layer; their filters are opposites,
 * so no number is drawn twice.
 */
export const LAPISAN_TITIK_JALUR: readonly MapLayer[] = [
  {
    id: 'editor-jalur-lingkar',
    type: 'circle',
    layout: { 'circle-sort-key': URUTAN },
    paint: {
      'circle-radius': ['step', ['zoom'], kecilkan(JARI_LINGKAR, 0), Z17, JARI_LINGKAR],
      'circle-color': ['case', ya('sisip'), WARNA_JTM, WARNA_PETA.lingkar],
    },
  },
  {
    id: 'editor-jalur-bulat',
    type: 'circle',
    layout: { 'circle-sort-key': URUTAN },
    paint: {
      'circle-radius': ['step', ['zoom'], kecilkan(JARI_PENUH, 3.8), Z16, kecilkan(JARI_PENUH, 5), Z17, JARI_PENUH],
      'circle-color': ['case', ya('sorot'), WARNA_PETA.tiang, ya('sambung'), WARNA_PETA.sambung, WARNA_JTM],
      'circle-stroke-color': PUTIH,
      'circle-stroke-width': ['step', ['zoom'], kecilkan(TEPI_PENUH, 1.5), Z17, TEPI_PENUH],
    },
  },
  { id: 'editor-jalur-nomor-selalu', filter: ya('selalu'), ...NOMOR },
  { id: 'editor-jalur-nomor', filter: ['!', ya('selalu')], minzoom: Z17, ...NOMOR },
];

export const LAPISAN_CALON: readonly MapLayer[] = [
  {
    id: 'editor-calon-bulat',
    type: 'circle',
    paint: {
      'circle-radius': 9,
      'circle-color': WARNA_PETA.calon,
      'circle-stroke-color': PUTIH,
      'circle-stroke-width': 2,
    },
  },
];

/*
 * Describes how points, lines, markers, the selected marker and the user's place are drawn, as
 * plain style data. Functions build the lists that depend on a size, a highlighted line or a
 * selected marker; the rest are constants. No layer names its source, so whoever adds them has to
 * pair the two. What differs between features is read from their properties, and sizes that follow
 * the zoom go through one helper. Within a list, later layers lie on top of earlier ones.
 */
import type { MapExpression, MapLayer } from '@/platform/map/types';
import { FONT_PETA, keZoomMl } from '@/shared/map/gaya';
import { PUTIH } from '@/shared/ui/warna';

import { JARAK_OFFSET_GARIS } from './garis-berimpit';
import { KLUSTER, SOROT, TEPI_PIN } from './warna';

/** How much larger the selected marker is drawn. */
export const BESAR_TERPILIH = 1.36;

/** Markers grow with the zoom. */
export const skalaMarker = (zoomAplikasi: number) => Math.min(1.5, Math.max(0.55, 0.55 + (zoomAplikasi - 10) * 0.12));

/** `skalaMarker` as a renderer expression: a linear interpolation between two zooms. */
function berskala(ukuran: number | MapExpression): MapExpression {
  // The zooms at which `skalaMarker` reaches its limits: 0.55 + 7.9167 · 0.12 = 1.5. Beyond them
  // the interpolation holds its end values, as the clamping there does. Change both together.
  const [awal, akhir] = [keZoomMl(10), keZoomMl(17.916666666666668)];
  // The size is multiplied inside the stops because a style accepts "zoom" only as the input of an
  // outermost interpolation or step. A radius of 5 thus runs from 2.75 to 7.5.
  return ['interpolate', ['linear'], ['zoom'], awal, ['*', 0.55, ukuran], akhir, ['*', 1.5, ukuran]];
}

const WARNA: MapExpression = ['get', 'w'];

/**
 * Without these the renderer would hide symbols that touch each other, and markers would come and
 * go with the zoom.
 */
const TANPA_TABRAKAN = {
  'icon-allow-overlap': true,
  'icon-ignore-placement': true,
  'text-allow-overlap': true,
  'text-ignore-placement': true,
};

/** `ukuran` is the radius. */
export function lapisanTitik(ukuran = 3.5, minzoom = 0): MapLayer[] {
  return [
    {
      id: 'osm-titik-bulat',
      type: 'circle',
      minzoom,
      paint: {
        'circle-radius': ukuran,
        'circle-color': WARNA,
        'circle-stroke-color': PUTIH,
        'circle-stroke-width': ukuran > 4 ? 2 : 1,
      },
    },
  ];
}

/** The others fade while one line is highlighted. */
export function lapisanGaris(sorot: string | undefined): MapLayer[] {
  const utuh: MapExpression = ['==', ['get', 'putus'], 0];
  const putus: MapExpression = ['==', ['get', 'putus'], 1];
  const disorot: MapExpression = ['==', ['get', 'id'], sorot ?? ''];
  // Every line layer needs this, or the halo and highlight would leave the line they belong to. An
  // offset of -0.5 steps is 2 pixels to the left of the line's direction.
  const geser = { 'line-offset': ['*', ['get', 'geser'], JARAK_OFFSET_GARIS] as MapExpression };
  // The highlighted line isn't filtered out here, so it fades as well, but the halo and highlight
  // cover it.
  const biasa = { ...geser, 'line-color': WARNA, 'line-width': 3, 'line-opacity': sorot === undefined ? 0.9 : 0.35 };
  const menonjol = { ...geser, 'line-color': SOROT, 'line-width': 6 };
  const bulat = { 'line-join': 'round', 'line-cap': 'round' } as const;
  // Dashes do without round caps, which would lengthen each dash at both ends and eat into the
  // gaps. Dash lengths count in line widths: 2 and 2.33 at width 3 give 6 and 7 pixels, as do 1
  // and 1.17 at width 6, so the highlighted dashes fall into the same rhythm.
  const sambunganBulat = { 'line-join': 'round' } as const;
  return [
    { id: 'osm-garis-utuh', type: 'line', filter: utuh, layout: bulat, paint: biasa },
    {
      id: 'osm-garis-putus',
      type: 'line',
      filter: putus,
      layout: sambunganBulat,
      paint: { ...biasa, 'line-dasharray': [2, 2.33] },
    },
    {
      id: 'osm-garis-halo',
      type: 'line',
      filter: disorot,
      layout: bulat,
      paint: { ...geser, 'line-color': PUTIH, 'line-width': 10, 'line-opacity': 0.95 },
    },
    { id: 'osm-garis-sorot-utuh', type: 'line', filter: ['all', disorot, utuh], layout: bulat, paint: menonjol },
    {
      id: 'osm-garis-sorot-putus',
      type: 'line',
      filter: ['all', disorot, putus],
      layout: sambunganBulat,
      paint: { ...menonjol, 'line-dasharray': [1, 1.17] },
    },
  ];
}

/** The selected marker has layers of its own, but still counts in clusters. */
export function lapisanMarker(terpilih: string | null): MapLayer[] {
  // Leaves out clusters, which alone have a `point_count`, and the selected marker, which would
  // vanish if `LAPISAN_TERPILIH` weren't drawn as well.
  const satuan = (k: string): MapExpression => [
    'all',
    ['!', ['has', 'point_count']],
    ['==', ['get', 'k'], k],
    ['!=', ['get', 'id'], terpilih ?? ''],
  ];
  const simbol = { 'icon-image': ['get', 'ik'] as MapExpression, 'icon-size': berskala(1), ...TANPA_TABRAKAN };
  // Both steps below switch at 10 and 100, so 9 is small, 10 to 99 medium and 100 large. Their
  // limits must stay equal, or a number gets the text colour of another size.
  const jumlah: MapExpression = ['get', 'point_count'];
  return [
    { id: 'osm-gardu', type: 'symbol', filter: satuan('g'), layout: simbol },
    {
      id: 'osm-pin',
      type: 'circle',
      filter: satuan('p'),
      paint: {
        'circle-radius': berskala(5),
        'circle-color': WARNA,
        'circle-stroke-color': TEPI_PIN,
        'circle-stroke-width': berskala(1),
      },
    },
    { id: 'osm-wo', type: 'symbol', filter: satuan('w'), layout: simbol },
    {
      id: 'osm-kluster',
      type: 'circle',
      filter: ['has', 'point_count'],
      paint: {
        'circle-radius': 16,
        'circle-color': ['step', jumlah, KLUSTER.kecil, 10, KLUSTER.sedang, 100, KLUSTER.besar],
        'circle-stroke-color': KLUSTER.tepi,
        'circle-stroke-width': 1.5,
      },
    },
    {
      id: 'osm-kluster-angka',
      type: 'symbol',
      filter: ['has', 'point_count'],
      layout: { 'text-field': ['to-string', jumlah], 'text-font': FONT_PETA, 'text-size': 11, ...TANPA_TABRAKAN },
      // White can't be read on the amber of the middle size.
      paint: { 'text-color': ['step', jumlah, PUTIH, 10, KLUSTER.angkaSedang, 100, PUTIH] },
    },
  ];
}

/**
 * Serves as a filter and, negated, as its opposite, so exactly one of the two layers below draws
 * the marker itself.
 */
const PIN: MapExpression = ['==', ['get', 'k'], 'p'];

/**
 * Nothing here filters by id, so the source must hold the selected marker alone. Before the zoom's
 * factor the ring has a radius of (6 + 6) · 1.36 = 16.32 around a pin and 20.4 around a symbol.
 */
export const LAPISAN_TERPILIH: readonly MapLayer[] = [
  {
    id: 'osm-terpilih-cincin',
    type: 'circle',
    paint: {
      'circle-radius': berskala(['*', ['+', ['case', PIN, 6, 9], 6], BESAR_TERPILIH]),
      'circle-color': WARNA,
      'circle-opacity': 0.2,
      'circle-stroke-color': WARNA,
      'circle-stroke-opacity': 0.6,
      'circle-stroke-width': 1.5,
    },
  },
  {
    id: 'osm-terpilih-pin',
    type: 'circle',
    filter: PIN,
    paint: {
      'circle-radius': berskala(5 * BESAR_TERPILIH),
      'circle-color': WARNA,
      'circle-stroke-color': TEPI_PIN,
      'circle-stroke-width': berskala(BESAR_TERPILIH),
    },
  },
  {
    id: 'osm-terpilih-ikon',
    type: 'symbol',
    filter: ['!', PIN],
    layout: { 'icon-image': ['get', 'ik'], 'icon-size': berskala(BESAR_TERPILIH), ...TANPA_TABRAKAN },
  },
];

/**
 * Needs an image registered as "pengguna". Its bottom edge is put 4 pixels below the position, and
 * its size doesn't follow the zoom.
 */
export const LAPISAN_PENGGUNA: readonly MapLayer[] = [
  {
    id: 'osm-pengguna-ikon',
    type: 'symbol',
    layout: { 'icon-image': 'pengguna', 'icon-anchor': 'bottom', 'icon-offset': [0, 4], ...TANPA_TABRAKAN },
  },
];

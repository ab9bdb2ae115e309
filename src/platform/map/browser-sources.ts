import type { FeatureCollection, GeoJSON } from 'geojson';
import type { GeoJSONSource, Map as LibraryMap, SourceSpecification, StyleSpecification } from 'maplibre-gl';

import type { MapLayer, MapSource } from './types';

type PaintName = Parameters<LibraryMap['setPaintProperty']>[1];
type LayoutName = Parameters<LibraryMap['setLayoutProperty']>[1];

/** Brings the map from the sources that it has to those that it should have. */
export function updateSources(map: LibraryMap, before: readonly MapSource[], after: readonly MapSource[]): void {
  for (const { id, layers } of before) {
    if (after.some((source) => source.id === id)) continue;
    for (const layer of layers) map.removeLayer(layer.id);
    map.removeSource(id);
  }
  after.forEach((source, index) => {
    const known = before.find(({ id }) => id === source.id);
    if (known === source) return;
    if (!known) {
      addSource(map, source, after.slice(index + 1));
      return;
    }
    if (known.data !== source.data) void map.getSource<GeoJSONSource>(source.id)?.setData(parse(source.data));
    source.layers.forEach((layer, place) => updateLayer(map, known.layers[place], layer));
  });
}

function addSource(map: LibraryMap, { id, data, cluster, layers }: MapSource, above: readonly MapSource[]): void {
  map.addSource(id, {
    type: 'geojson',
    data: parse(data),
    ...(cluster && { cluster: true, clusterRadius: cluster.radius, clusterMaxZoom: cluster.maxZoom }),
  });
  const next = above.flatMap((source) => source.layers).find((layer) => map.getLayer(layer.id));
  for (const layer of layers) map.addLayer({ ...layer, source: id }, next?.id);
}

/** The library leaves alone what is as before, except for zooms, which would make it prepare everything again. */
function updateLayer(map: LibraryMap, before: MapLayer | undefined, after: MapLayer): void {
  const { id, filter, minzoom, maxzoom, paint, layout } = after;
  if (minzoom !== before?.minzoom || maxzoom !== before?.maxzoom) {
    map.setLayerZoomRange(id, minzoom ?? 0, maxzoom ?? 24);
  }
  map.setFilter(id, filter);
  for (const [name, value] of Object.entries(paint ?? {})) map.setPaintProperty(id, name as PaintName, value);
  for (const [name, value] of Object.entries(layout ?? {})) map.setLayoutProperty(id, name as LayoutName, value);
}

/**
 * Before the library hands data to its worker, it copies each object in script, which takes longer than all the rest. It
 * leaves to the browser what looks like a built-in value, and the browser copies a list as a list whatever it looks like.
 */
function parse(data: string): GeoJSON {
  const collection = JSON.parse(data) as FeatureCollection;
  Object.setPrototypeOf(collection.features, Date.prototype);
  return collection;
}

/**
 * Runs an action once the map's style takes changes. Some new styles the library has to build from scratch, and until that
 * is done it refuses them. Returns the function that gives the action up.
 */
export function whenStyled(map: LibraryMap, action: () => void): () => void {
  const forget = () => void map.off('style.load', attempt);
  function attempt(): void {
    // Its type doesn't tell that there is none meanwhile.
    const style = map.getStyle() as StyleSpecification | undefined;
    if (!style) return;
    forget();
    action();
  }
  map.on('style.load', attempt);
  attempt();
  return forget;
}

/** Undoes what `parse` does: the library copies a new style in script, and fails at a list that doesn't look like one. */
function withPlainList(source: SourceSpecification): SourceSpecification {
  if (source.type !== 'geojson' || typeof source.data !== 'object' || !('features' in source.data)) return source;
  return { ...source, data: { ...source.data, features: Array.from(source.data.features) } };
}

/** Carries the app's sources and layers over into a new style. */
export function withSources(previous: StyleSpecification | undefined, next: StyleSpecification): StyleSpecification {
  if (!previous) return next;
  const sources = Object.entries(previous.sources).filter(([, { type }]) => type === 'geojson');
  const ids = new Set(sources.map(([id]) => id));
  const layers = previous.layers.filter((layer) => 'source' in layer && ids.has(layer.source));
  return {
    ...next,
    sources: { ...next.sources, ...Object.fromEntries(sources.map(([id, source]) => [id, withPlainList(source)])) },
    layers: [...next.layers, ...layers],
  };
}

import type { FeatureCollection } from 'geojson';
import type { Map as LibraryMap, StyleSpecification } from 'maplibre-gl';

import { updateSources, withSources } from './browser-sources';

test('a new style gets the markers as a plain list, since the library can’t copy it otherwise', () => {
  const style = (sources: StyleSpecification['sources']): StyleSpecification => ({ version: 8, sources, layers: [] });
  const shown = style({});
  const map = {
    addSource: (id: string, source: StyleSpecification['sources'][string]) => void (shown.sources[id] = source),
  };
  const data = JSON.stringify({ type: 'FeatureCollection', features: [{ type: 'Feature' }] });
  updateSources(map as unknown as LibraryMap, [], [{ id: 'marker', data, layers: [] }]);

  const { marker } = withSources(shown, style({})).sources;
  const { features } = (marker as { data: FeatureCollection }).data;
  expect(features.map(({ type }) => type)).toEqual(['Feature']);
});

import type { Map as LibraryMap } from 'maplibre-gl';

import { readFile } from '../files/index.web';
import { viewOnEarth } from './earth';
import { dispatchTap, type TapTargets } from './tap';
import type { CameraState, MapStyle, MapViewProps } from './types';

/** How the library comes to the app's own files, which a browser gives to nobody by their address. */
const OWN_FILE = 'app-file';

const wantsLessMotion = () => matchMedia('(prefers-reduced-motion: reduce)').matches;

/** Tiles fade in by themselves, and each step of that draws the whole map anew. */
export function withoutFades(style: MapStyle): MapStyle {
  if (!wantsLessMotion()) return style;
  const layers = style.layers.map((layer) =>
    layer.type === 'raster' ? { ...layer, paint: { ...layer.paint, 'raster-fade-duration': 0 } } : layer,
  );
  return { ...style, layers };
}

/** Rejects when the browser can't draw maps. `latest` gives what the component was last drawn with. */
export async function openMap(container: HTMLElement, latest: () => MapViewProps): Promise<LibraryMap> {
  const { addProtocol, Map, setWorkerCount, setWorkerUrl } = await import('maplibre-gl');
  setWorkerUrl('/@maplibre/worker.js');
  // Lines and markers are then prepared side by side.
  setWorkerCount(2);
  addProtocol(OWN_FILE, async ({ url }) => {
    const file = await readFile(url.replace(OWN_FILE, 'file')).catch(missingTile);
    return { data: await file.arrayBuffer() };
  });
  const { mapStyle, maxZoom } = latest();
  const initialView = viewOnEarth(latest().initialView);
  const map = new Map({
    container,
    style: withoutFades(mapStyle),
    // That of labels.
    ...(wantsLessMotion() && { fadeDuration: 0 }),
    maxZoom,
    ...('bounds' in initialView
      ? { bounds: initialView.bounds, fitBoundsOptions: { padding: initialView.padding } }
      : initialView),
    transformRequest: (url) => ({ url: url.replace(/^file:/, `${OWN_FILE}:`) }),
    attributionControl: false,
    boxZoom: false,
    dragRotate: false,
    pitchWithRotate: false,
    touchPitch: false,
  });
  map.touchZoomRotate.disableRotation();
  map.keyboard.disableRotation();

  // Mostly a tile that can't be had now; the library writes to the console what nobody listens to.
  map.on('error', () => {});
  map.on('movestart', ({ originalEvent }) => {
    latest().onMoveStart?.();
    // Only what a person does has one.
    if (originalEvent) latest().onGesture?.();
  });
  map.on('moveend', () => latest().onMoveEnd?.(cameraOf(map)));
  map.on('click', ({ lngLat, point }) => {
    const { sources = [], onPress } = latest();
    const find: TapTargets['find'] = (corners, layers) => map.queryRenderedFeatures(corners, { layers: [...layers] });
    void dispatchTap({ at: lngLat.toArray(), point: [point.x, point.y] }, { sources, find, onPress });
  });
  map.setMissingStyleImageResolver(async (name) => {
    const image = latest().images?.[name];
    if (!image) return;
    const { data } = await map.loadImage(image.uri);
    if (!map.hasImage(name)) map.addImage(name, data, { pixelRatio: image.scale });
  });

  describeOn(container, map);

  await map.once('style.load');
  return map;
}

/**
 * Ends a map whose screen has closed. Giving back what it was drawn with takes longer than showing the next screen, which
 * therefore comes first.
 */
export function closeMap(map: LibraryMap): void {
  // It would be drawn once more, because outside the page its size is another one.
  map._resizeObserver.disconnect();
  const end = () => map.remove();
  if (typeof requestIdleCallback === 'function') requestIdleCallback(end);
  else setTimeout(end, 0);
}

/** A canvas hides its content from a journey. So the page says where the map looks, and whether all of it is drawn. */
function describeOn({ dataset }: HTMLElement, map: LibraryMap): void {
  const noteBounds = () => (dataset.bounds = map.getBounds().toArray().join());
  noteBounds();
  map.on('moveend', noteBounds);
  map.on('movestart', () => (dataset.drawn = 'false'));
  map.on('dataloading', () => (dataset.drawn = 'false'));
  map.on('idle', () => (dataset.drawn = 'true'));
}

/**
 * With a network, a tile that isn't on the phone is clear, so that the server's shows through. Without one, the library
 * is told that there is none, and enlarges the one above it.
 */
function missingTile(): Blob {
  if (navigator.onLine) return new Blob();
  throw Object.assign(new Error('No such tile.'), { status: 404 });
}

export function cameraOf(map: LibraryMap): CameraState {
  return { center: map.getCenter().toArray(), zoom: map.getZoom() };
}

import {
  Camera,
  GeoJSONSource,
  Images,
  Layer,
  Map as LibraryMap,
  TransformRequestManager,
  type CameraRef,
  type GeoJSONSourceRef,
  type MapRef,
} from '@maplibre/maplibre-react-native';
import {
  createContext,
  memo,
  use,
  useCallback,
  useImperativeHandle,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
  type RefObject,
} from 'react';
import { StyleSheet, View } from 'react-native';

import { isOnEarth, leadsSomewhere, viewOnEarth } from './earth';
import { useMoves } from './moves';
import { dispatchTap, type TapTargets } from './tap';
import type {
  LngLat,
  MapAnnotationProps,
  MapImage,
  MapSource,
  MapViewProps,
  RequestHeader,
  ScreenPoint,
} from './types';

const NOTHING: readonly MapSource[] = [];
const ATTRIBUTION_MARGIN = 4;
/** Even a slow phone has drawn new data after this time. */
const SETTLED_AFTER_MS = 3000;

interface MountedSource {
  source: RefObject<GeoJSONSourceRef | null>;
  /** When it was last given data. */
  renewedAt: number;
}

/** Calls `place` with where something shows on the map: at once, and with each frame that the map draws. Returns what ends it. */
type Follow = (at: LngLat, place: (point: ScreenPoint) => void) => () => void;

const FollowMap = createContext<Follow>(() => () => {});

export function MapView({ ref, sources = NOTHING, images, interactive, onPress, ...props }: MapViewProps) {
  const { attributionBottom = 0 } = props;
  const map = useRef<MapRef>(null);
  const camera = useRef<CameraRef>(null);
  const [mountedSources] = useState(() => new Map<string, MountedSource>());
  const [initialView] = useState(() => toInitialView(viewOnEarth(props.initialView)));
  const libraryImages = useMemo(() => images && toLibraryImages(images), [images]);
  const moves = useMoves(map, props);

  useImperativeHandle(
    ref,
    () => ({
      move: async (move) => {
        if (leadsSomewhere(move)) await opened(camera.current).setStop(move);
      },
      project: (at) => opened(map.current).project(at),
      unproject: (point) => opened(map.current).unproject(point),
      clusterZoom: (sourceId, clusterId) => clusterZoom(opened(mountedSources.get(sourceId)), clusterId),
    }),
    [mountedSources],
  );

  const find: TapTargets['find'] = (corners, layers) =>
    opened(map.current).queryRenderedFeatures(corners, { layers: [...layers] });

  const [followers] = useState(() => new Set<() => void>());
  const follow = useCallback<Follow>(
    (at, place) => {
      const project = async () => opened(map.current).project(at);
      // Fails only when the map has gone meanwhile.
      const look = () => void project().then(place, () => {});
      look();
      followers.add(look);
      return () => void followers.delete(look);
    },
    [followers],
  );

  return (
    <View style={[styles.frame, props.style ?? styles.fill]}>
      <LibraryMap
        ref={map}
        mapStyle={props.mapStyle}
        dragPan={interactive}
        touchZoom={interactive}
        doubleTapZoom={interactive}
        doubleTapHoldZoom={interactive}
        touchRotate={false}
        touchPitch={false}
        attribution
        attributionPosition={{ bottom: attributionBottom + ATTRIBUTION_MARGIN, left: ATTRIBUTION_MARGIN }}
        logo={false}
        compass={false}
        onDidFinishLoadingStyle={props.onStyleLoaded}
        // Not `onRegionWillChange`: a finger that slips as it taps causes one too, and when the map then doesn't move, no end follows.
        onRegionIsChanging={({ nativeEvent }) => moves.changing(nativeEvent)}
        onRegionDidChange={({ nativeEvent }) => moves.atRest(nativeEvent)}
        onWillStartRenderingFrame={() => followers.forEach((look) => look())}
        onPress={({ nativeEvent: { lngLat, point } }) => {
          // Fails only when the map has gone meanwhile, and the tap with it.
          dispatchTap({ at: lngLat, point }, { sources, find, onPress }).catch(() => {});
        }}
      >
        <Camera ref={camera} initialViewState={initialView} maxZoom={props.maxZoom} />
        {libraryImages && <Images images={libraryImages} />}
        {sources.map((source, index) => (
          <Source
            key={source.id}
            {...source}
            mounted={mountedSources}
            belowId={sources[index - 1]?.layers.at(-1)?.id}
          />
        ))}
      </LibraryMap>
      {moves.hasFirstView && <FollowMap value={follow}>{props.children}</FollowMap>}
    </View>
  );
}

interface SourceProps extends MapSource {
  mounted: Map<string, MountedSource>;
  /** The uppermost layer below it. */
  belowId: string | undefined;
}

/** Only drawn anew when it changed: the renderer prepares each layer again that it's given again. */
const Source = memo(function Source({ id, data, cluster, layers, mounted, belowId }: SourceProps) {
  const source = useRef<GeoJSONSourceRef>(null);
  useLayoutEffect(() => {
    mounted.set(id, { source, renewedAt: performance.now() });
    return () => void mounted.delete(id);
  }, [mounted, id, data]);
  return (
    <GeoJSONSource
      id={id}
      ref={source}
      data={data}
      cluster={cluster !== undefined}
      clusterRadius={cluster?.radius}
      clusterMaxZoom={cluster?.maxZoom}
    >
      {layers.map((layer, index) => (
        // Each names the one below: after a change of style the library adds sources in any order.
        <Layer key={layer.id} {...layer} afterId={layers[index - 1]?.id ?? belowId} />
      ))}
    </GeoJSONSource>
  );
});

/** Stands over the library's map: in the library's own views (`Marker`) Android finds nothing that could be tapped. */
export function MapAnnotation({ at, anchor, offsetY = 0, passThrough, children }: MapAnnotationProps) {
  const follow = use(FollowMap);
  const [place, setPlace] = useState<ScreenPoint | null>(null);
  const [lng, lat] = at;
  useLayoutEffect(() => (isOnEarth([lng, lat]) ? follow([lng, lat], setPlace) : undefined), [follow, lng, lat]);

  if (!place || !isOnEarth(at)) return null;
  return (
    <View
      style={[
        styles.annotation,
        {
          pointerEvents: passThrough ? 'none' : 'auto',
          transform: [
            { translateX: place[0] },
            { translateY: place[1] + offsetY },
            { translateX: '-50%' },
            { translateY: anchor === 'bottom' ? '-100%' : '-50%' },
          ],
        },
      ]}
    >
      {children}
    </View>
  );
}

/** Adds a request header. A second call with the same id replaces the first. */
export function setRequestHeader(header: RequestHeader): void {
  TransformRequestManager.addHeader(header);
}

/**
 * A cluster of data that was just replaced can still be seen and tapped, but the renderer closes the app when it is asked
 * about one that it no longer has. Until the new data is drawn, the answer is therefore the next zoom, which is part of the
 * cluster's number.
 */
async function clusterZoom({ source, renewedAt }: MountedSource, clusterId: number): Promise<number> {
  if (performance.now() - renewedAt < SETTLED_AFTER_MS) return clusterId % 32;
  return opened(source.current).getClusterExpansionZoom(clusterId);
}

function opened<Part>(part: Part | null | undefined): Part {
  if (!part) throw new Error('The map is not there yet.');
  return part;
}

function toInitialView(view: MapViewProps['initialView']) {
  if (!('bounds' in view)) return view;
  const { bounds, padding } = view;
  return { bounds, padding: { top: padding, right: padding, bottom: padding, left: padding } };
}

function toLibraryImages(images: Readonly<Record<string, MapImage>>) {
  return Object.fromEntries(Object.entries(images).map(([name, image]) => [name, { source: image }]));
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  frame: { overflow: 'hidden' },
  annotation: { position: 'absolute', left: 0, top: 0 },
});

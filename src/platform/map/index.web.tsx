import type { GeoJSONSource, Map as LibraryMap } from 'maplibre-gl';
import {
  createContext,
  use,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { cameraOf, closeMap, openMap, withoutFades } from './browser-map';
import { updateSources, whenStyled, withSources } from './browser-sources';
import { isOnEarth, leadsSomewhere } from './earth';
import type { MapAnnotationProps, MapSource, MapViewProps, RequestHeader } from './types';

const NOTHING: readonly MapSource[] = [];

const OpenMap = createContext<LibraryMap | null>(null);

export function MapView({ ref, ...props }: MapViewProps) {
  const { mapStyle, sources = NOTHING, interactive } = props;
  const container = useRef<HTMLDivElement>(null);
  const [map, setMap] = useState<LibraryMap | null>(null);
  const [failed, setFailed] = useState(false);
  const shown = useRef(NOTHING);
  const latest = useEffectEvent(() => props);

  useEffect(() => {
    let isWanted = true;
    let opened: LibraryMap | null = null;
    openMap(container.current!, () => latest()).then(
      (created) => {
        if (!isWanted) return created.remove();
        opened = created;
        setMap(created);
      },
      () => isWanted && setFailed(true),
    );
    return () => {
      isWanted = false;
      if (opened) closeMap(opened);
    };
  }, []);

  useEffect(() => {
    map?.setStyle(withoutFades(mapStyle), { transformStyle: withSources });
  }, [map, mapStyle]);

  useEffect(() => {
    if (!map) return;
    return whenStyled(map, () => {
      updateSources(map, shown.current, sources);
      shown.current = sources;
    });
  }, [map, sources]);

  useEffect(() => {
    if (!map) return;
    for (const gesture of [map.dragPan, map.scrollZoom, map.touchZoomRotate, map.doubleClickZoom, map.keyboard]) {
      if (interactive) gesture.enable();
      else gesture.disable();
    }
  }, [map, interactive]);

  useImperativeHandle(ref, () => {
    const opened = () => {
      if (!map) throw new Error('The map is not there yet.');
      return map;
    };
    return {
      move({ easing, ...move }) {
        const camera = opened();
        if (!leadsSomewhere({ easing, ...move })) return Promise.resolve();
        if (easing === 'fly') camera.flyTo(move);
        else camera.easeTo(move);
        return Promise.resolve();
      },
      project(at) {
        const { x, y } = opened().project(at);
        return Promise.resolve([x, y]);
      },
      unproject: (point) => Promise.resolve(opened().unproject(point).toArray()),
      clusterZoom: (sourceId, clusterId) =>
        opened().getSource<GeoJSONSource>(sourceId)!.getClusterExpansionZoom(clusterId),
    };
  }, [map]);

  useEffect(() => {
    if (!map) return;
    latest().onMoveEnd?.(cameraOf(map));
    // The listener may move the map at once, so it is called only when the handle is ready.
    latest().onStyleLoaded?.();
  }, [map]);

  return (
    <View style={props.style ?? styles.fill}>
      <div ref={container} style={{ ...CANVAS_STYLE, touchAction: interactive ? 'none' : 'auto' }} />
      {failed ? (
        <Text style={styles.failed}>Peta tidak bisa ditampilkan di browser ini.</Text>
      ) : (
        <Text style={[styles.attribution, { bottom: (props.attributionBottom ?? 0) + 4 }]}>{props.attribution}</Text>
      )}
      <OpenMap value={map}>{props.children}</OpenMap>
    </View>
  );
}

export function MapAnnotation({ at, anchor, offsetY = 0, passThrough, children }: MapAnnotationProps) {
  const map = use(OpenMap);
  const view = useRef<HTMLDivElement>(null);
  const [lng, lat] = at;

  useLayoutEffect(() => {
    if (!map || !isOnEarth([lng, lat])) return;
    const place = () => {
      const { x, y } = map.project([lng, lat]);
      const up = anchor === 'bottom' ? '-100%' : '-50%';
      view.current!.style.transform = `translate(${x}px, ${y + offsetY}px) translate(-50%, ${up})`;
    };
    place();
    map.on('move', place);
    return () => void map.off('move', place);
  }, [map, lng, lat, anchor, offsetY]);

  return (
    map &&
    isOnEarth(at) && (
      <div ref={view} style={{ position: 'absolute', left: 0, top: 0, pointerEvents: passThrough ? 'none' : 'auto' }}>
        {children}
      </div>
    )
  );
}

/** A browser names itself and lets no page change that; other headers nobody needs yet. */
export function setRequestHeader(_header: RequestHeader): void {}

const CANVAS_STYLE = { position: 'absolute', inset: 0, overflow: 'hidden' } as const;

const styles = StyleSheet.create({
  fill: { flex: 1 },
  attribution: {
    position: 'absolute',
    left: 4,
    paddingHorizontal: 4,
    borderRadius: 4,
    fontSize: 10,
    color: '#FFFFFF',
    backgroundColor: 'rgba(17, 24, 39, 0.5)',
    pointerEvents: 'none',
  },
  failed: { margin: 'auto', padding: 24, textAlign: 'center', color: '#6B7280' },
});

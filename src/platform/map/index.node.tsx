import { useImperativeHandle, useLayoutEffect } from 'react';
import { View } from 'react-native';

import { dispatchTap } from './tap';
import type {
  CameraMove,
  CameraState,
  LngLat,
  MapAnnotationProps,
  MapFeature,
  MapViewProps,
  RequestHeader,
} from './types';

/** The map on the screen: what it was told, and what a test lets happen on it. It shows nothing. */
export const testMap = {
  props: null as MapViewProps | null,
  moves: [] as CameraMove[],
  /** Whether there is a screen, on which a degree is a pixel. */
  hasScreen: false,
  /** The answer for every cluster. */
  clusterZoom: 12,
  requestHeaders: new Map<string, RequestHeader>(),

  /** `found` has what stands near the tap, by source. */
  tap(at: LngLat, found: Readonly<Record<string, MapFeature[]>> = {}): Promise<void> {
    const { sources = [], onPress } = testMap.drawn();
    const sourceOf = (layer?: string) => sources.find(({ layers }) => layers.some(({ id }) => id === layer));
    const find = (_corners: unknown, [layer]: readonly string[]) => found[sourceOf(layer)?.id ?? ''] ?? [];
    return dispatchTap({ at, point: [0, 0] }, { sources, find, onPress });
  },
  endMove(camera: CameraState): void {
    testMap.drawn().onMoveEnd?.(camera);
  },
  drawn(): MapViewProps {
    if (!testMap.props) throw new Error('There is no map on the screen.');
    return testMap.props;
  },
};

function onScreen(point: [number, number]): Promise<[number, number]> {
  return testMap.hasScreen ? Promise.resolve(point) : Promise.reject(new Error('There is no screen.'));
}

export function MapView({ ref, ...props }: MapViewProps) {
  useImperativeHandle(ref, () => ({
    move(move) {
      testMap.moves.push(move);
      // Renderers report the app's own moves too.
      testMap.drawn().onMoveStart?.();
      return Promise.resolve();
    },
    project: (at) => onScreen(at),
    unproject: (point) => onScreen(point),
    clusterZoom: () => Promise.resolve(testMap.clusterZoom),
  }));
  useLayoutEffect(() => {
    testMap.props = props;
  });
  useLayoutEffect(() => {
    testMap.moves = [];
    return () => {
      testMap.hasScreen = false;
      testMap.props = null;
    };
  }, []);
  return <View style={props.style}>{props.children}</View>;
}

export const MapAnnotation = ({ children }: MapAnnotationProps) => children;

export function setRequestHeader(header: RequestHeader): void {
  testMap.requestHeaders.set(header.id, header);
}

import type { MapRef, ViewStateChangeEvent } from '@maplibre/maplibre-react-native';
import { useRef, useState, type RefObject } from 'react';

import type { CameraState, MapViewProps } from './types';

/** A map that has come to rest is looked at again after this time. */
const LOOK_AGAIN_MS = 300;

const isSameView = (one: CameraState, other: CameraState | null): boolean =>
  one.zoom === other?.zoom && one.center[0] === other.center[0] && one.center[1] === other.center[1];

/** Makes of what the phone's library tells about its camera what the app wants to hear. */
export function useMoves(
  map: RefObject<MapRef | null>,
  { onMoveStart, onGesture, onMoveEnd }: Pick<MapViewProps, 'onMoveStart' | 'onGesture' | 'onMoveEnd'>,
) {
  const view = useRef<CameraState | null>(null);
  // The renderer comes to the first view by a move too, and may tell of it only after its end.
  const movedBy = useRef<'nobody' | 'app' | 'user'>('app');
  const [hasFirstView, setHasFirstView] = useState(false);

  function changing(camera: ViewStateChangeEvent): void {
    if (isSameView(camera, view.current)) return;
    view.current = camera;
    // The library also takes the app's own moves for the user's, but calls only those animated.
    const by = camera.userInteraction && !camera.animated ? 'user' : 'app';
    const isGesture = by === 'user' && movedBy.current !== 'user';
    if (isGesture || movedBy.current === 'nobody') onMoveStart?.();
    if (isGesture) onGesture?.();
    movedBy.current = by;
  }

  function atRest(camera: CameraState): void {
    view.current = camera;
    movedBy.current = 'nobody';
    setHasFirstView(true);
    onMoveEnd?.(camera);
    setTimeout(() => void lookAgain(), LOOK_AGAIN_MS);
  }

  /** A finger that touches a map in flight ends the move for the library, which then says nothing of how far the map still flies. */
  async function lookAgain(): Promise<void> {
    try {
      const [center, zoom] = await Promise.all([map.current!.getCenter(), map.current!.getZoom()]);
      if (movedBy.current === 'nobody' && !isSameView({ center, zoom }, view.current)) atRest({ center, zoom });
    } catch {
      // The map has gone meanwhile.
    }
  }

  return { hasFirstView, changing, atRest };
}

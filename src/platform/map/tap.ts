import type { LngLat, MapFeature, MapSource, ScreenPoint } from './types';

type Corners = [topLeft: ScreenPoint, bottomRight: ScreenPoint];

interface Tap {
  at: LngLat;
  point: ScreenPoint;
}

export interface TapTargets {
  sources: readonly MapSource[];
  /** What the layers show between two corners, uppermost first. */
  find: (corners: Corners, layerIds: readonly string[]) => readonly MapFeature[] | Promise<readonly MapFeature[]>;
  onPress?: (at: LngLat) => void;
}

/** The sources in the order in which they are asked about a tap. */
function fromTop(sources: readonly MapSource[]): MapSource[] {
  const order: MapSource[] = [];
  sources.forEach((source, index) => order.splice(sources[index - 1]?.pressedFirst ? 1 : 0, 0, source));
  return order;
}

/** A tap belongs to the uppermost source that shows something near it, and to the map if that one doesn't use it. */
export async function dispatchTap({ at, point: [x, y] }: Tap, { sources, find, onPress }: TapTargets): Promise<void> {
  for (const source of fromTop(sources)) {
    if (!source.onPress) continue;
    const { layers, reach = 0 } = source;
    const layerIds = layers.map(({ id }) => id);
    const corners: Corners = [
      [x - reach, y - reach],
      [x + reach, y + reach],
    ];
    const features = await find(corners, layerIds);
    if (features.length === 0) continue;
    if (source.onPress(features, at)) return;
    break;
  }
  onPress?.(at);
}

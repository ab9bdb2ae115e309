import type { CameraMove, LngLat, MapViewProps } from './types';

// The phone's renderer throws for a latitude beyond 90, where nobody can catch it: the app would close.

/** Whether there is such a place on Earth. Records have others when somebody has swapped the two numbers. */
export const isOnEarth = ([longitude, latitude]: Readonly<LngLat>): boolean =>
  Math.abs(latitude) <= 90 && Math.abs(longitude) <= 180;

const EVERYWHERE = { center: [0, 0] as LngLat, zoom: 0 };

/** The view itself, or the whole Earth for one that lies elsewhere. */
export function viewOnEarth(view: MapViewProps['initialView']): MapViewProps['initialView'] {
  if (!('bounds' in view)) return isOnEarth(view.center) ? view : EVERYWHERE;
  const [west, south, east, north] = view.bounds;
  return isOnEarth([west, south]) && isOnEarth([east, north]) ? view : EVERYWHERE;
}

/** A move to nowhere leaves the map where it is. */
export const leadsSomewhere = ({ center }: CameraMove): boolean => !center || isOnEarth(center);

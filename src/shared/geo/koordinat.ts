/** Decimal degrees, positive to the north and to the east. */
export interface Koordinat {
  latitude: number;
  longitude: number;
}

/** The same point under the short names that the map's pickers and markers use. */
export interface Letak {
  lat: number;
  lng: number;
}

/** A point of a line. The map renderer's contract has them the other way round, as `LngLat`. */
export type LatLng = readonly [latitude: number, longitude: number];

const NOL_DERAJAT = 0.0001;

/** Whether a record can stand on the map: 0/0 is what a position that was never taken looks like. */
export function koordinatTerpakai(latitude: unknown, longitude: unknown): boolean {
  if (typeof latitude !== 'number' || typeof longitude !== 'number') return false;
  return Math.abs(latitude) <= 90 && Math.abs(longitude) <= 180 && (latitude !== 0 || longitude !== 0);
}

/** A record's point, or null if it can't stand on the map. */
export const titikTerpakai = (latitude: unknown, longitude: unknown): Koordinat | null =>
  koordinatTerpakai(latitude, longitude) ? ({ latitude, longitude } as Koordinat) : null;

/** A position so close to 0/0 that no receiver can have measured it here. */
export function titikNolSemu(latitude: number, longitude: number): boolean {
  return Math.abs(latitude) < NOL_DERAJAT && Math.abs(longitude) < NOL_DERAJAT;
}

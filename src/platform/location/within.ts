import type { DeviceLocation, RememberedLimits } from './types';

/** A remembered position if it is recent and accurate enough, else null. */
export function within(limits: RememberedLimits, position: DeviceLocation): DeviceLocation | null {
  const age = Date.now() - position.timestamp;
  const fits = age >= 0 && age <= limits.maxAgeMs && (position.accuracy ?? Infinity) <= limits.accuracyMeters;
  return fits ? position : null;
}

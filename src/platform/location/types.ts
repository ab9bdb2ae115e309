export interface DeviceLocation {
  /** Decimal degrees. */
  latitude: number;
  longitude: number;
  /** Metres around the point; null when the platform doesn't say. */
  accuracy: number | null;
  /** When it was measured, in epoch milliseconds. */
  timestamp: number;
}

/** High switches the satellite receiver on, navigation also uses the other sensors; balanced makes do with what costs little. */
export type Accuracy = 'balanced' | 'high' | 'navigation';

export interface RememberedLimits {
  maxAgeMs: number;
  accuracyMeters: number;
}

export interface WatchOptions {
  accuracy: Accuracy;
  /** The least time and movement between two positions. A browser decides both itself. */
  intervalMs: number;
  distanceMeters: number;
}

/** A postal address. Any part may be missing. */
export interface Address {
  street: string | null;
  name: string | null;
  district: string | null;
  subregion: string | null;
  city: string | null;
  region: string | null;
}

/** What rejects here has a message for the user, and the platform's own code as its name. */
export interface Geolocation {
  /** Where the user can take a refusal back, as the end of a sentence. */
  readonly permissionPlace: string;
  /** Returns the platform's own status. Only "granted" allows reading the position. */
  permission(): Promise<string>;
  /**
   * Asks the user, unless they have allowed it already. Who has allowed only the approximate position is asked once more
   * while the app runs.
   */
  askPermission(): Promise<string>;
  /** Whether the last answer allowed only the approximate position. A browser doesn't tell. */
  isApproximate(): boolean;
  /** Whether the phone's location is switched on. Under a roof it is, and the position may still not be found. */
  isOn(): Promise<boolean>;
  /**
   * Returns the cached position without using the GPS, or null when there is none within the limits. One whose time lies in
   * the future is of unknown age, and counts as none.
   */
  lastKnown(limits: RememberedLimits): Promise<DeviceLocation | null>;
  /**
   * Measures the position, for half a minute at most. Above balanced, it may ask the user to switch the location on, unless
   * it has to be silent.
   */
  current(accuracy: Accuracy, options?: { silent?: boolean }): Promise<DeviceLocation>;
  /** Resolves, once the platform has taken the wish, with the function that ends it. */
  watch(options: WatchOptions, listener: (location: DeviceLocation) => void): Promise<() => void>;
  /** The addresses near a point, best first. Needs a network; a browser has none to give. */
  reverseGeocode(point: { latitude: number; longitude: number }): Promise<Address[]>;
}

/** What the platform says of the phone and the installed app; null where it says nothing. */
export interface DeviceFacts {
  /** "android" with the API level, or "web". */
  system: string;
  brand: string | null;
  osVersion: string | null;
  modelName: string | null;
  deviceName: string | null;
  appVersion: string | null;
  buildNumber: string | null;
  /** Bytes. */
  totalMemory: number | null;
}

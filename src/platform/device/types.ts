/** What the platform says of the phone and the installed app; null where it says nothing. */
export interface DeviceFacts {
  osVersion: string | null;
  modelName: string | null;
  deviceName: string | null;
  appVersion: string | null;
  /** Bytes. */
  totalMemory: number | null;
}

/** The channel that replaces the app's scripts over the air. What fails rejects. */
export interface ScriptUpdates {
  /** False in a build that names no channel, and after a start that had to fall back to the scripts of the package. */
  isUsable: boolean;
  /** The channel looks for an update by itself at every start. */
  checksOnLoad: boolean;
  /** True when newer scripts exist, or when the last ones were withdrawn. */
  check(): Promise<boolean>;
  fetch(): Promise<void>;
  /** Starts the app again on the fetched scripts. */
  reload(): Promise<void>;
}

/** Whether fetched scripts wait for a reload. */
export type UseUpdatePending = () => boolean;

export interface Transfer {
  /** The bytes that the file holds already. Above 0 only the rest is asked for, and whatever arrives is appended. */
  offset: number;
  /** Both count from the start of the file. The total is not above the offset when the server doesn't tell it. */
  onProgress: (written: number, total: number) => void;
  signal: AbortSignal;
}

/** Fetches and installs an Android package. Without an installer, as in a browser, both calls reject. */
export interface Installer {
  isAvailable(): boolean;
  /**
   * Writes what a web address answers straight into one of the app's files, whatever its status, and returns that status.
   * Null when it was aborted. It rejects when the connection breaks, and what has arrived until then stays.
   */
  transfer(address: string, uri: string, transfer: Transfer): Promise<number | null>;
  /** Hands a package to the system's installer. Resolves when that returns, which it does only if it installed nothing. */
  open(uri: string): Promise<void>;
}

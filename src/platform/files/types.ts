/** The size and time of a file. For a folder both are 0. */
export interface FileInfo {
  /** Bytes. */
  size: number;
  /** Epoch milliseconds. */
  modifiedAt: number;
  isDirectory: boolean;
}

export interface DownloadOptions {
  headers?: Record<string, string>;
  /** Now and then, in bytes. The total is 0 or less when the server doesn't tell. */
  onProgress?: (written: number, total: number) => void;
  /** Aborted, it rejects and leaves no trace. */
  signal?: AbortSignal;
}

/**
 * The app's own files, by "file://" address under `documents` or `cache`; any other address is refused. Addresses of
 * folders end with "/". What fails rejects, unless said otherwise.
 */
export interface Files {
  /** Kept until the app is removed. */
  documents: string;
  /** The system may empty it. */
  cache: string;
  /** Null for an address where there is nothing. */
  info(uri: string): Promise<FileInfo | null>;
  /** The names in a folder; an empty list when there is no such folder. */
  list(folder: string): Promise<string[]>;
  readText(uri: string): Promise<string>;
  readBytes(uri: string): Promise<Uint8Array>;
  /** Returns fewer bytes than asked for at the end of the file. */
  readPart(uri: string, offset: number, length: number): Promise<Uint8Array>;
  readBase64(uri: string): Promise<string>;
  /** Writing makes missing folders and replaces the file as a whole: a reader sees the old content or the new. */
  writeText(uri: string, text: string): Promise<void>;
  writeBytes(uri: string, bytes: Uint8Array): Promise<void>;
  writeBase64(uri: string, base64: string): Promise<void>;
  /**
   * Writes what a web address answers, and returns the status of that answer. Only 200 leaves a file. Rejects without a
   * trace when the connection breaks, also in the middle.
   */
  download(address: string, uri: string, options?: DownloadOptions): Promise<number>;
  /** Copies a file, replacing what stands at the new address as a whole. */
  copy(from: string, to: string): Promise<void>;
  /** Moves a file, replacing what stands at the new address, or a folder to where there is nothing. */
  move(from: string, to: string): Promise<void>;
  /** Removes a file with what a killed app has left of writing it, or a folder with its content. A missing one is no error. */
  remove(uri: string): Promise<void>;
  /** Bytes that the app can still write. */
  freeSpace(): Promise<number>;
}

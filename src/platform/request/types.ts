export interface Outgoing {
  address: string;
  method: string;
  headers: Headers;
  body: string | FormData | undefined;
  signal: AbortSignal;
  /** The caller aborts `signal` after this time. A platform that may hold the caller's timer ends the request itself. */
  timeoutMs: number;
}

export interface Incoming {
  status: number;
  text: string;
  /** When it was sent, by the sender's clock, as the header has it. A browser may keep that of another server to itself. */
  date: string | null;
}

/**
 * Sends a request and reads the whole answer, whatever its status. Rejects when no whole answer comes. It sends no cookies,
 * because only the token may say who is signed in, and it goes on while the app is in the background.
 */
export type SendRequest = (request: Outgoing) => Promise<Incoming>;

export interface FileRequest {
  address: string;
  headers?: Readonly<Record<string, string>>;
  signal: AbortSignal;
  /** Is called whenever more of the answer has come. */
  onProgress: () => void;
}

export interface FileAnswer {
  status: number;
  mediaType: string | null;
  bytes: Uint8Array;
}

/** Fetches a file of any kind. Rejects when no whole answer comes, and sets no time limit: its caller sees whether more is coming. */
export type FetchFile = (request: FileRequest) => Promise<FileAnswer>;

export interface Outgoing {
  address: string;
  method: string;
  headers: Headers;
  body: string | FormData | undefined;
  signal: AbortSignal;
  /** The caller aborts `signal` after this time. A platform that may hold the caller's timer ends the request itself. */
  timeoutMs: number;
}

/**
 * Sends a request and reads the whole answer, whatever its status. Rejects when no whole answer comes. It sends no cookies,
 * because only the token may say who is signed in, and it goes on while the app is in the background.
 */
export type SendRequest = (request: Outgoing) => Promise<{ status: number; text: string }>;

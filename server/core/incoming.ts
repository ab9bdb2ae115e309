import { type IncomingHttpHeaders, type IncomingMessage } from 'node:http';

export const MAX_BODY_BYTES = 4 * 1024 * 1024;

/** One request, read to its end. */
export interface Incoming {
  method: string;
  /** Still percent-encoded, and known to be decodable. */
  path: string;
  query: URLSearchParams;
  headers: IncomingHttpHeaders;
  /** A body that is too large is cut off a little above the limit. */
  bytes: Buffer;
}

/** The address by which the sender reached this server. A tunnel in front of it speaks https, and says so. */
export const originOf = ({ headers }: Incoming) =>
  `${headers['x-forwarded-proto'] === 'https' ? 'https' : 'http'}://${headers.host}`;

/** Fails when the address makes no sense or the client goes away before it has sent everything. */
export async function readIncoming(request: IncomingMessage): Promise<Incoming> {
  const { method = 'GET', headers } = request;
  const { pathname, searchParams } = new URL(request.url ?? '/', 'http://server');
  decodeURIComponent(pathname);

  const chunks: Buffer[] = [];
  let size = 0;
  // Reads even a body that is too large to its end, because a client that is cut off never sees the answer.
  for await (const chunk of request as AsyncIterable<Buffer>) {
    if (size <= MAX_BODY_BYTES) chunks.push(chunk);
    size += chunk.length;
  }
  return { method, path: pathname, query: searchParams, headers, bytes: Buffer.concat(chunks) };
}

import { once } from 'node:events';
import { type IncomingMessage, type ServerResponse } from 'node:http';
import { setImmediate, setTimeout } from 'node:timers/promises';

import { answer, CROSS_ORIGIN_HEADERS, sender } from './api';
import { type Context } from './context';
import { answerAfter, type Failures, replacement } from './failures';
import { type Incoming, readIncoming } from './incoming';
import { json, type Lines, Refusal, type Reply } from './reply';
import { type Route } from './router';
import { type WebApp } from './web-app';

/** A stream that fails on demand breaks after so many lines, when the phone has a part of its data. */
const LINES_BEFORE_BREAK = 4;

interface Parts {
  context: Context;
  routes: readonly Route[];
  /** These paths are not written to the ledger and cannot be made to fail. */
  controls: readonly Route[];
  failures: Failures;
  webApp?: WebApp;
}

/** Answers one HTTP request. It never rejects. */
export async function serve(parts: Parts, request: IncomingMessage, response: ServerResponse): Promise<void> {
  // A browser silently resends what got no answer on a connection that was used before, which would hide a failure.
  response.shouldKeepAlive = false;
  try {
    await serveIncoming(parts, await readIncoming(request), response);
  } catch (failure) {
    if (!response.headersSent) return send(response, json(400, new Refusal(400, 'Permintaan tidak terbaca').body));
    if (!response.destroyed) parts.context.log(`An answer was cut off: ${String(failure)}`);
    response.destroy();
  }
}

async function serveIncoming(parts: Parts, incoming: Incoming, response: ServerResponse) {
  const { context, routes, controls, webApp } = parts;
  const { method, path } = incoming;
  const isOneOf = (list: readonly Route[]) => list.some(({ pattern }) => pattern.test(path));
  if (isOneOf(controls)) return send(response, await answer(context, controls, incoming));

  const isPage = ['GET', 'HEAD'].includes(method) && !`${path}/`.startsWith('/api/') && !isOneOf(routes);
  if (webApp && isPage) return send(response, await webApp(incoming));

  for (const [name, value] of Object.entries(CROSS_ORIGIN_HEADERS)) response.setHeader(name, value);
  response.setHeader('date', new Date(context.now()).toUTCString());
  if (method === 'OPTIONS') response.writeHead(204).end();
  else await serveApi(parts, incoming, response);
}

async function serveApi({ context, routes, failures }: Parts, incoming: Incoming, response: ServerResponse) {
  const { method, path, query, headers } = incoming;
  const entry = {
    at: context.now(),
    method,
    path,
    query: query.toString(),
    username: sender(context.state, incoming).user?.username ?? null,
    requestId: headers['x-request-id']?.toString() ?? null,
    status: null as number | null,
  };
  context.ledger.received.push(entry);

  const failure = failures.take(method, path);
  if (failure === 'no-answer') return;
  if (failure === 'drop-before') return void response.destroy();
  const reply = replacement(failure) ?? (await answer(context, routes, incoming));
  if (method !== 'GET') context.sync.changed(); // The log finds out whether anything really changed.
  if (failure === 'drop-after' || failure === 'gone-after') return breakOff(response, reply);
  if (typeof failure === 'object' && 'lateMs' in failure) await setTimeout(failure.lateMs, undefined, { ref: false });

  const sent = answerAfter(failure) ?? reply;
  entry.status = sent.status;
  await send(response, sent);
}

async function send(response: ServerResponse, { status, headers, body }: Reply) {
  if (typeof body === 'function') {
    await stream(response.writeHead(status, headers), body);
    response.end();
  } else {
    response.writeHead(status, { ...headers, 'content-length': Buffer.byteLength(body) }).end(body);
  }
}

/** Breaks the connection like a lost signal: before the answer, or in the middle of a stream. */
async function breakOff(response: ServerResponse, { status, headers, body }: Reply) {
  if (typeof body === 'function') {
    await stream(response.writeHead(status, headers), body, LINES_BEFORE_BREAK);
    await setImmediate(); // Lets the written lines leave before the connection breaks.
  }
  response.destroy();
}

/** Writes the lines one by one, and rejects when the client disconnects. */
async function stream(response: ServerResponse, lines: Lines, most = Infinity) {
  if (response.destroyed) return;
  const closed = new AbortController();
  response.once('close', () => closed.abort());
  let count = 0;
  for await (const line of lines(closed.signal)) {
    if (!response.write(line)) await once(response, 'drain', { signal: closed.signal });
    if (++count === most) return;
  }
}

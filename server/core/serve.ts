import { type IncomingMessage, type ServerResponse } from 'node:http';
import { answer, CROSS_ORIGIN_HEADERS, sender } from './api';
import { type Context } from './context';
import { type Failures, replacement } from './failures';
import { type Incoming, readIncoming } from './incoming';
import { json, Refusal, type Reply } from './reply';
import { type Route } from './router';
import { type WebApp } from './web-app';

interface Parts {
  context: Context;
  routes: readonly Route[];
  /** Never recorded and never failing on demand. */
  controls: readonly Route[];
  failures: Failures;
  webApp?: WebApp;
}

/** Never fails. */
export async function serve(parts: Parts, request: IncomingMessage, response: ServerResponse): Promise<void> {
  // A browser silently resends what got no answer on a connection that was used before, which would hide a failure.
  response.shouldKeepAlive = false;
  try {
    await serveIncoming(parts, await readIncoming(request), response);
  } catch {
    if (!response.headersSent) send(response, json(400, new Refusal(400, 'Permintaan tidak terbaca').body));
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
  if (method === 'OPTIONS') response.writeHead(204).end();
  else await serveApi(parts, incoming, response);
}

async function serveApi({ context, routes, failures }: Parts, incoming: Incoming, response: ServerResponse) {
  const { method, path, query, headers } = incoming;
  const entry = {
    at: context.now(),
    ...{ method, path, query: query.toString() },
    username: sender(context.state, incoming).user?.username ?? null,
    requestId: headers['x-request-id']?.toString() ?? null,
    status: null as number | null,
  };
  context.ledger.received.push(entry);

  const failure = failures.take(method, path);
  if (failure === 'no-answer') return;
  if (failure === 'drop-before') return void response.destroy();
  const reply = replacement(failure) ?? (await answer(context, routes, incoming));
  if (failure === 'drop-after') return void response.destroy();
  if (typeof failure === 'object' && 'lateMs' in failure) await wait(failure.lateMs);

  entry.status = reply.status;
  send(response, reply);
}

function send(response: ServerResponse, { status, headers, body }: Reply) {
  response.writeHead(status, { ...headers, 'content-length': Buffer.byteLength(body) }).end(body);
}

function wait(ms: number): Promise<void> {
  return new Promise((resolve) => void setTimeout(resolve, ms).unref());
}

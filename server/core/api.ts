import { type Account } from '../accounts/accounts';
import { catatKehadiran } from '../accounts/lingkup';
import { checkRole, checkShape } from './checks';
import { type Context } from './context';
import { type Incoming, MAX_BODY_BYTES } from './incoming';
import { json, Refusal, Reply, withWholePhotoAddresses } from './reply';
import { findRoute, type Route } from './router';
import { type State } from './state';

/** What the app puts on every request. "Origin" isn't among them: in a browser a page can't set it. */
const APP_HEADERS = [
  'x-app-source',
  'x-app-version',
  'x-app-platform',
  'x-app-os-version',
  'x-device-id',
  'x-device-model',
  'x-request-id',
  'x-client-timestamp',
];

/** Allows requests from a page on another address, such as the development server's. */
export const CROSS_ORIGIN_HEADERS = {
  'access-control-allow-origin': '*',
  'access-control-allow-methods': 'GET, POST, PUT, PATCH, DELETE',
  'access-control-allow-headers': ['authorization', 'content-type', 'accept', 'x-user-agent', ...APP_HEADERS].join(
    ', ',
  ),
  'access-control-max-age': '600',
};

/** Answers one request; every failure becomes an error answer too. */
export async function answer(context: Context, routes: readonly Route[], incoming: Incoming): Promise<Reply> {
  try {
    const result = await carryOut(context, routes, incoming);
    return result instanceof Reply ? result : withPhotoAddresses(json(200, result ?? {}), incoming);
  } catch (failure) {
    if (failure instanceof Refusal) return json(failure.status, failure.body);
    context.log(`${incoming.method} ${incoming.path} failed: ${String(failure)}`);
    return json(500, new Refusal(500, 'Kesalahan di server').body);
  }
}

function carryOut(context: Context, routes: readonly Route[], incoming: Incoming): unknown {
  const { method, path, query, headers, bytes } = incoming;
  const { demands, open, handle, params } = findRoute(routes, method, path);
  if (bytes.length > MAX_BODY_BYTES) throw new Refusal(413, 'Data yang dikirim terlalu besar');

  const missing = (demands.headers ?? APP_HEADERS).filter((name) => headers[name] === undefined);
  if (missing.length > 0) throw new Refusal(400, `Header kurang: ${missing.join(', ')}`);

  const { token, user } = sender(context.state, incoming);
  if (!open) {
    if (!user) throw new Refusal(401, 'Sesi tidak dikenal atau sudah berakhir');
    if (!user.isActive) throw new Refusal(403, 'account inactive');
    catatKehadiran(context.state, user);
    checkRole(user, demands.roles);
  }
  return handle({
    ...context,
    incoming,
    params,
    query: demands.query && checkShape(demands.query, Object.fromEntries(query)),
    body: demands.body && checkShape(demands.body, parseJson(incoming)),
    token,
    user: user as Account,
  });
}

function withPhotoAddresses({ status, headers, body }: Reply, incoming: Incoming): Reply {
  return new Reply(status, headers, withWholePhotoAddresses(body.toString(), incoming));
}

/** Finds the user that the token of a request belongs to. */
export function sender({ sessions, accounts }: State, { headers }: Incoming) {
  const token = headers.authorization?.replace(/^Bearer /, '') ?? '';
  return { token, user: accounts.get(sessions.get(token) ?? '') };
}

function parseJson({ headers, bytes }: Incoming): unknown {
  if (bytes.length === 0) return undefined;
  if (!headers['content-type']?.startsWith('application/json')) throw new Refusal(415, 'Data harus berupa JSON');
  try {
    return JSON.parse(bytes.toString('utf8'));
  } catch {
    throw new Refusal(400, 'JSON rusak');
  }
}

import type * as v from 'valibot';

import { type Account } from '../accounts/accounts';
import { type Role } from '../accounts/roles';
import { type Context } from './context';
import { type Incoming } from './incoming';
import { Refusal } from './reply';

type Schema<Output> = v.GenericSchema<unknown, Output>;

type ParameterNames<Path extends string> = Path extends `${string}:${infer Name}/${infer Rest}`
  ? Name | ParameterNames<Rest>
  : Path extends `${string}:${infer Name}`
    ? Name
    : never;

export interface Call<Path extends string, Query, Body> extends Context {
  /** The request itself, for a body that isn't JSON. */
  incoming: Incoming;
  params: Record<ParameterNames<Path>, string>;
  query: Query;
  body: Body;
}

/** The call of somebody who is signed in, with the token that was used. */
export interface UserCall<Path extends string, Query, Body> extends Call<Path, Query, Body> {
  user: Account;
  token: string;
}

interface Demands<Query, Body> {
  query?: Schema<Query>;
  body?: Schema<Body>;
  /** Who may call it; everybody who is signed in when left out. */
  roles?: readonly Role[];
  /** Headers that must be there; all of the app's when left out. */
  headers?: readonly string[];
  /** What of its body or answer nobody had told us. */
  guess?: string;
}

export interface Route {
  kind: 'route';
  method: string;
  path: string;
  pattern: RegExp;
  open: boolean;
  demands: Demands<unknown, unknown>;
  /** A plain value is sent as JSON with status 200. */
  handle: (call: UserCall<string, unknown, unknown>) => unknown;
}

function compile(signature: string, open: boolean, demands: unknown, handle: unknown): Route {
  const [method = '', path = ''] = signature.split(' ');
  const pattern = new RegExp(`^${path.replace(/:(\w+)/g, '(?<$1>[^/]+)')}$`);
  return { kind: 'route', method, path, pattern, open, demands, handle } as Route;
}

/** A path for signed-in users: `route('GET /api/temuan/:id', {}, ({ state, params }) => …)`. */
export function route<Path extends string, Query, Body>(
  signature: `${string} ${Path}`,
  demands: Demands<Query, Body>,
  handle: (call: UserCall<Path, Query, Body>) => unknown,
): Route {
  return compile(signature, false, demands, handle);
}

/** A path that needs no token. */
export function openRoute<Path extends string, Query, Body>(
  signature: `${string} ${Path}`,
  demands: Omit<Demands<Query, Body>, 'roles'>,
  handle: (call: Call<Path, Query, Body>) => unknown,
): Route {
  return compile(signature, true, demands, handle);
}

/** The same for two routes that answer the same requests, whatever they call their parameters. */
export const routeShape = ({ method, path }: Route) => `${method} ${path.replace(/:\w+/g, ':')}`;

/** Most specific first, segment by segment: fixed text, then text with a parameter in it, then a bare parameter. */
export function sortRoutes(routes: readonly Route[]): Route[] {
  const rank = (segment: string) => (segment.startsWith(':') ? 2 : Number(segment.includes(':')));
  const ranked = routes.map((entry) => ({ entry, ranks: entry.path.split('/').map(rank).join('') }));
  return ranked.sort((a, b) => a.ranks.localeCompare(b.ranks)).map(({ entry }) => entry);
}

/** The first of the sorted routes that fits. */
export function findRoute(routes: readonly Route[], method: string, path: string) {
  const here = routes.filter(({ pattern }) => pattern.test(path));
  if (here.length === 0) throw new Refusal(404, `Alamat ${path} tidak ada`);
  const found = here.find((candidate) => candidate.method === method);
  if (!found) throw new Refusal(405, `${method} tidak berlaku untuk ${path}`);
  const parts = Object.entries(found.pattern.exec(path)?.groups ?? {});
  const params = Object.fromEntries(parts.map(([name, value]) => [name, decodeURIComponent(value)]));
  return { ...found, params };
}

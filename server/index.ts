import { createServer } from 'node:http';
import { type AddressInfo } from 'node:net';
import { batchRoute } from './core/batch';
import { controlRoutes } from './core/controls';
import { createFailures, type FailureRule } from './core/failures';
import { type Ledger } from './core/ledger';
import { type MutationType } from './core/mutation';
import { type Route } from './core/router';
import { serve } from './core/serve';
import { createWebApp } from './core/web-app';
import { type DemoAccount, introduce } from './data/accounts';
import { createState, type State } from './data/state';
import { type Feature, features } from './features';
import { createSyncLog } from './sync/log';

export interface ServerOptions {
  /** Any free one when left out. */
  port?: number;
  host?: string;
  data?: 'kosong' | 'demo';
  /** How many substations the demo data has; 2,000 when left out. */
  jumlahGardu?: number;
  /** The folder of a browser build, to serve it on the same address. */
  webRoot?: string;
  now?: () => number;
  log?: (line: string) => void;
  /** Paths and changes beside the server's own. */
  extra?: Feature;
  /** Opens the paths under /__uji, which read the ledger and cause failures. */
  controls?: boolean;
}

export interface StandIn {
  url: string;
  accounts: DemoAccount[];
  ledger: Ledger;
  state: State;
  /** To be called after changing the state by hand, so that phones hear of it; after a request that happens by itself. */
  changed: () => void;
  /** Makes the next answers go wrong; returns a function that ends it early. */
  fail: (rule: FailureRule) => () => void;
  close: () => Promise<void>;
}

/** The company's server as the app sees it. Many can run at once. */
export async function startServer(options: ServerOptions = {}): Promise<StandIn> {
  const { port = 0, host = '127.0.0.1', data = 'kosong', webRoot, extra = [], controls = false } = options;
  const now = options.now ?? (() => Date.now());
  const state = createState(data, now(), options.jumlahGardu);
  const sync = createSyncLog(state, now);
  const ledger: Ledger = { received: [], applied: [], photos: [] };
  const failures = createFailures();
  const all = [...features, ...extra];
  const parts = {
    context: { state, ledger, sync, now, log: options.log ?? (() => {}) },
    routes: [...all.filter(isRoute), batchRoute(all.filter(isMutation))],
    controls: controls ? controlRoutes(failures) : [],
    failures,
    webApp: webRoot === undefined ? undefined : createWebApp(webRoot),
  };

  const server = createServer((request, response) => void serve(parts, request, response));
  await new Promise<void>((resolve, reject) => {
    server.once('error', (failure: NodeJS.ErrnoException) => reject(cannotListen(port, failure)));
    server.listen(port, host, resolve);
  });

  return {
    url: `http://${host}:${(server.address() as AddressInfo).port}`,
    accounts: [...state.accounts.values()].map(introduce),
    ledger,
    state,
    changed: sync.changed,
    fail: (rule) => failures.add(rule),
    close: () =>
      new Promise((resolve) => {
        server.close(() => resolve());
        server.closeAllConnections();
      }),
  };
}

const isRoute = (entry: Feature[number]): entry is Route => 'pattern' in entry;
const isMutation = (entry: Feature[number]): entry is MutationType => 'apply' in entry;

function cannotListen(port: number, { code, message }: NodeJS.ErrnoException): Error {
  return new Error(
    code === 'EADDRINUSE'
      ? `Port ${port} sudah dipakai program lain. Hentikan program itu atau pilih port lain.`
      : `Server tidak bisa memakai port ${port}: ${message}`,
  );
}

import { createServer } from 'node:http';
import { type AddressInfo } from 'node:net';

import { createAccounts, type DemoAccount, introduce } from './accounts/accounts';
import { controlRoutes } from './core/controls';
import { createFailures, type FailureRule } from './core/failures';
import { assemble, type Feature } from './core/feature';
import { type Ledger } from './core/ledger';
import { serve } from './core/serve';
import { byId, createState, records, type State } from './core/state';
import { createWebApp } from './core/web-app';
import { features } from './features';
import { createSyncLog } from './sync/log';

export interface ServerOptions {
  /** A free port is chosen when this is left out. */
  port?: number;
  host?: string;
  data?: 'kosong' | 'demo';
  /** How many substations the demo data has; 2,000 when left out. */
  jumlahGardu?: number;
  /** How many reports each module has in the demo data; 400 when left out. */
  jumlahLaporan?: number;
  /** How many findings the inspectors have recorded apart from patrols and inspections; 400 when left out. */
  jumlahTemuan?: number;
  /** How many work orders have led to no report; 100 when left out. */
  jumlahWorkOrder?: number;
  /** The folder of a browser build, to serve it on the same address. */
  webRoot?: string;
  now?: () => number;
  log?: (line: string) => void;
  /** Records, paths and changes beside the server's own. */
  extra?: Feature;
  /** Opens the paths under /__uji, which read the ledger and cause failures. */
  controls?: boolean;
}

export interface StandIn {
  url: string;
  accounts: DemoAccount[];
  ledger: Ledger;
  state: State;
  /** The server's clock. */
  now: () => number;
  /** Tells connected replicas that a test changed the state by hand. After a request this happens automatically. */
  changed: () => void;
  /** Makes the next answers go wrong; returns a function that ends it early. */
  fail: (rule: FailureRule) => () => void;
  close: () => Promise<void>;
}

const CORE_RECORDS: Feature = [
  records('accounts', () => byId(createAccounts())),
  records('sessions', () => new Map()),
  records('pernahDi', () => new Map()),
  records('attempts', () => new Map()),
  records('appliedMutations', () => new Map()),
];

/** Starts a stand-in for the company's server. Each has its own state, so many can run at once. */
export async function startServer(options: ServerOptions = {}): Promise<StandIn> {
  const { port = 0, host = '127.0.0.1', data = 'kosong', webRoot, extra = [], controls = false } = options;
  const now = options.now ?? (() => Date.now());
  const { jumlahGardu = 2000, jumlahLaporan = 400, jumlahTemuan = 400, jumlahWorkOrder = 100 } = options;
  const { members, routes, additions } = assemble([...CORE_RECORDS, ...features, ...extra]);
  const jumlah = { jumlahGardu, jumlahLaporan, jumlahTemuan, jumlahWorkOrder };
  const state = createState(members, { demo: data === 'demo', startedAt: now(), additions, ...jumlah });
  const sync = createSyncLog(state, now);
  const ledger: Ledger = { received: [], applied: [], photos: [] };
  const failures = createFailures();
  const parts = {
    context: { state, ledger, sync, additions, now, log: options.log ?? (() => {}) },
    routes,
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
    now,
    changed: sync.changed,
    fail: (rule) => failures.add(rule),
    close: () =>
      new Promise((resolve) => {
        server.close(() => resolve());
        server.closeAllConnections();
      }),
  };
}

function cannotListen(port: number, { code, message }: NodeJS.ErrnoException): Error {
  return new Error(
    code === 'EADDRINUSE'
      ? `Another program uses port ${port}. End that program, or take another port.`
      : `The server can't use port ${port}: ${message}`,
  );
}

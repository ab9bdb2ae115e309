import type { BrowserContext, Page } from 'playwright-core';

import type { ServerOptions, StandIn } from '../../../server';
import type { Role } from '../../../server/accounts/roles';

export interface Figure {
  what: string;
  value: number;
  /** Milliseconds when left out. */
  unit?: string;
  /** The most that it should be. */
  goal?: number;
}

export interface Run {
  server: StandIn;
  account: StandIn['accounts'][number];
  context: BrowserContext;
  page: Page;
  /** Waits until the page has loaded and drawn what it is going to. */
  settle: () => Promise<unknown>;
  report: (figure: Figure) => void;
}

/** One measurement on a new phone. Each file of e2e/bench/ exports a list of them as `benches`. */
export interface Bench {
  name: string;
  /** Who is signed in when the run begins, on the first screen. YANTEK when left out; with null it begins at the login. */
  role?: Role | null;
  /** How large the demo data is, such as `{ jumlahLaporan: 10_000 }`. */
  server?: ServerOptions;
  /** For what no screen shows: a folder with a page.tsx, named from the project's folder, instead of the app. */
  testPage?: string;
  run: (run: Run) => Promise<void>;
}

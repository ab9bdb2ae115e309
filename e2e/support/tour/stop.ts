import type { BrowserContext, Page } from 'playwright-core';

import type { StandIn } from '../../../server';
import type { Role } from '../../../server/accounts/roles';

export interface Scene {
  server: StandIn;
  /** Who is signed in; at the login, an officer who could. */
  account: StandIn['accounts'][number];
}

export interface Visit extends Scene {
  context: BrowserContext;
  page: Page;
}

/** One picture of the tour. Each file of e2e/tour/ exports a list of them as `stops`. */
export interface Stop {
  /** Names the picture, after the name of its file. */
  name: string;
  /** Demo data is the same on every server, so an address can be made from it. */
  address: string | ((scene: Scene) => string);
  /** YANTEK when left out. With null nobody is signed in. */
  role?: Role | null;
  /** What the person does once the screen stands, such as opening a sheet. */
  steps?: (visit: Visit) => Promise<unknown>;
  /** The signal is gone before the address is opened. To lose it afterwards, call `context.setOffline` in the steps. */
  offline?: boolean;
  /** What the phone takes for the present time. Such a stop has its own phone. */
  date?: Date;
  /** The screen is meant to be seen while it loads. Any other stop fails when it never comes to rest. */
  loading?: boolean;
  /** The picture shows all that the screen scrolls through. */
  long?: boolean;
  /**
   * Stops share a phone and a server. One whose steps store or send something is the last of its feature there, and only such
   * stops of others follow. So is one that looks for a missing record: its screen would ask the server for that during the
   * next stop. Without a signal, it gets a phone that has read nothing before.
   */
  alone?: boolean;
  /** Changes the server, or tells it to fail, before the address is opened. Such a stop has its own phone. */
  prepare?: (scene: Scene) => unknown;
  /** Errors on the console that belong to what the stop shows. */
  expectedErrors?: RegExp;
}

export interface PlannedStop extends Stop {
  /** The name of its file and its own. */
  title: string;
  role: Role | null;
}

export type Theme = 'dark' | 'light';

export interface Outcome {
  title: string;
  role: Role | null;
  /** The address that was opened, and those that the steps led to. */
  addresses: string[];
  pictures: string[];
  faults: string[];
  /** It only ran out of time, and may be tried once more. */
  mayTryAgain?: boolean;
  /** It has used up all patience, as others with the same fault would. */
  inVain?: boolean;
}

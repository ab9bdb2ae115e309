import { type SyncLog } from '../sync/log';
import { type Addition } from './hook';
import { type Ledger } from './ledger';
import { type State } from './state';

/** What every handler gets. */
export interface Context {
  state: State;
  ledger: Ledger;
  sync: SyncLog;
  /** Read through the hook that they were added to. */
  additions: readonly Addition[];
  now: () => number;
  log: (line: string) => void;
}

import { type State } from '../data/state';
import { type SyncLog } from '../sync/log';
import { type Ledger } from './ledger';

/** What every handler gets. */
export interface Context {
  state: State;
  ledger: Ledger;
  sync: SyncLog;
  now: () => number;
  log: (line: string) => void;
}

import { type State } from '../data/state';
import { type Ledger } from './ledger';

/** What every handler gets. */
export interface Context {
  state: State;
  ledger: Ledger;
  now: () => number;
  log: (line: string) => void;
}

import { type Account } from '../accounts/accounts';
import { type Addition } from './hook';

/**
 * Everything that a server knows. A feature declares its own members in its own folder, with
 * `declare module '../../core/state'`, and gives each one its first content with `records`.
 */
export interface State {
  accounts: Map<string, Account>;
  /** From token to account id. */
  sessions: Map<string, string>;
  /** By account id, all units in which a user has asked something. */
  pernahDi: Map<string, NonNullable<Account['pernahDi']>>;
  /** The times of attempts that are rate-limited, by what was tried and by whom. */
  attempts: Map<string, number[]>;
  /** The answers to applied changes, by the change's id. */
  appliedMutations: Map<string, object>;
}

/** What the first content of records is made from. */
export interface Seed {
  /** Reading another feature's records here makes them too, if that has not happened yet. */
  state: State;
  /** False for a server that starts empty. */
  demo: boolean;
  /** When the server started, in epoch milliseconds. No demo row is younger. */
  startedAt: number;
  jumlahGardu: number;
  /** For each report module. */
  jumlahLaporan: number;
  jumlahTemuan: number;
  jumlahWorkOrder: number;
  /** Demo rows that other features add are read through the hook that they were added to. */
  additions: readonly Addition[];
}

export interface Records {
  kind: 'records';
  name: string;
  create: (seed: Seed) => unknown;
}

/** One member of the state. `create` runs when the member is first read, so a test pays only for the rows it uses. */
export function records<Name extends keyof State>(name: Name, create: (seed: Seed) => State[Name]): Records {
  return { kind: 'records', name, create };
}

export function createState(members: readonly Records[], seed: Omit<Seed, 'state'>): State {
  const creators = new Map(members.map(({ name, create }) => [name as keyof State, create]));
  const state = lazyRecord([...creators.keys()], (name): unknown => creators.get(name)!({ ...seed, state })) as State;
  return state;
}

/** An object whose members are each made when they are first read. They can be assigned like any others. */
export function lazyRecord<Name extends string, Value>(names: readonly Name[], create: (name: Name) => Value) {
  const record = {} as Record<Name, Value>;
  for (const name of names) {
    const set = (value: Value) => Object.defineProperty(record, name, { value, writable: true })[name];
    Object.defineProperty(record, name, { get: () => set(create(name)), set, configurable: true, enumerable: true });
  }
  return record;
}

export function byId<Row extends { id: string }>(rows: readonly Row[]): Map<string, Row> {
  return new Map(rows.map((row) => [row.id, row]));
}

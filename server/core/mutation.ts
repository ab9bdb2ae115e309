import type * as v from 'valibot';

import { type Account } from '../accounts/accounts';
import { type Role } from '../accounts/roles';
import { type Context } from './context';

export interface Change<Payload> extends Context {
  user: Account;
  resourceType: string;
  /** A new record must keep this id, which the phone gave it. */
  resourceId: string;
  payload: Payload;
  /** When the user did it, in epoch milliseconds by the phone's clock. */
  clientActionAt: number;
}

export interface Applied {
  /** By group, from the phone's temporary ids of child records to the server's. */
  childIds?: Record<string, Record<string, string>>;
  warning?: string;
}

interface Demands<Payload = unknown> {
  payload: v.GenericSchema<unknown, Payload>;
  roles?: readonly Role[];
  /** What nobody has told us about the company's server, for docs/server.md. */
  guess?: string;
}

export interface MutationType {
  kind: 'mutation';
  type: string;
  demands: Demands;
  apply: (change: Change<unknown>) => Applied | void;
}

/**
 * A kind of change that the outbox delivers: `mutation('temuan.create', { payload: schema }, ({ state }) => …)`.
 * `apply` runs once per change. It checks first (and throws a Refusal), then changes the state, all without waiting,
 * so that nothing is ever half applied.
 */
export function mutation<Payload>(
  type: string,
  demands: Demands<Payload>,
  apply: (change: Change<Payload>) => Applied | void,
): MutationType {
  return { kind: 'mutation', type, demands, apply } as MutationType;
}

import * as v from 'valibot';

import { type Account } from '../accounts/accounts';
import { type Role } from '../accounts/roles';
import { Refusal } from './reply';

/** The checked value, or a refusal that names the first thing that doesn't fit. */
export function checkShape<Output>(schema: v.GenericSchema<unknown, Output>, value: unknown): Output {
  const { success, output, issues } = v.safeParse(schema, value);
  if (success) return output;
  const path = v.getDotPath(issues[0]);
  throw new Refusal(400, path ? `${path}: ${issues[0].message}` : issues[0].message);
}

export function checkRole({ role }: Account, roles: readonly Role[] | undefined) {
  if (roles && !roles.includes(role)) throw new Refusal(403, 'Peran Anda tidak boleh melakukan ini');
}

/** The record, or a refusal when there is none: `found(state.gardu.get(id), 'Gardu')`. */
export function found<T>(record: T | undefined, name: string): T {
  if (record === undefined) throw new Refusal(404, `${name} tidak ditemukan`);
  return record;
}

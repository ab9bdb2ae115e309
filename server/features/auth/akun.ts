import * as v from 'valibot';

import { type Account } from '../../accounts/accounts';
import { type State } from '../../core/state';

export const newPassword = v.pipe(v.string(), v.minLength(8, 'password minimal 8 karakter'));

/** Finds an account by e-mail address or user name, ignoring capitals and surrounding blanks. */
export function findAccount({ accounts }: State, identifier: string): Account | undefined {
  const wanted = identifier.trim().toLowerCase();
  return [...accounts.values()].find(({ email, username }) => email === wanted || username === wanted);
}

export function endSessions({ sessions }: State, { id }: Account, exceptToken?: string) {
  for (const [token, accountId] of sessions) {
    if (accountId === id && token !== exceptToken) sessions.delete(token);
  }
}

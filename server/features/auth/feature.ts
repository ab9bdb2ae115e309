import { randomBytes } from 'node:crypto';

import * as v from 'valibot';

import { type Account } from '../../accounts/accounts';
import { catatKehadiran } from '../../accounts/lingkup';
import { countAttempt, refuseTooMany } from '../../core/attempts';
import { type Feature } from '../../core/feature';
import { hashPassword, passwordFits } from '../../core/password';
import { Refusal } from '../../core/reply';
import { openRoute, route } from '../../core/router';
import { endSessions, findAccount, newPassword } from './akun';
import { forgotPassword } from './forgot-password';

const WRONG_PASSWORDS = { max: 10, withinMs: 60_000, window: '1 menit' };

export const auth: Feature = [
  ...forgotPassword,

  openRoute(
    'POST /api/auth/sign-in/email',
    { body: v.object({ email: v.string(), password: v.string() }) },
    ({ body, ...context }) => {
      const { state } = context;
      const account = findAccount(state, body.email);
      if (!account) throw new Refusal(401, 'Email atau password salah');

      const key = `sign-in ${account.username}`;
      refuseTooMany(context, key, WRONG_PASSWORDS);
      if (!passwordFits(body.password, account.password)) {
        countAttempt(context, key);
        throw new Refusal(401, 'Email atau password salah');
      }
      state.attempts.delete(key);
      if (!account.isActive) throw new Refusal(403, 'account inactive');

      const token = randomBytes(32).toString('base64url');
      state.sessions.set(token, account.id);
      // A phone may work without a signal right after this, and its user be moved before it asks anything else.
      catatKehadiran(state, account);
      return { token, user: profile(account) };
    },
  ),

  // The app sends this after it has signed out, from a separate client with only these headers.
  route('POST /api/auth/sign-out', { headers: ['x-app-source', 'x-device-id'] }, ({ state, token }) => {
    state.sessions.delete(token);
  }),

  route('GET /api/me', {}, ({ user }) => profile(user)),

  route(
    'POST /api/auth/change-password',
    { body: v.object({ currentPassword: v.string(), newPassword, revokeOtherSessions: v.boolean() }) },
    ({ state, user, token, body }) => {
      if (!passwordFits(body.currentPassword, user.password)) throw new Refusal(400, 'invalid password');
      user.password = hashPassword(body.newPassword);
      if (body.revokeOtherSessions) endSessions(state, user, token);
    },
  ),
];

/** The fields of an account that are sent to the app. */
function profile({ id, email, name, role, up3, ulp, subUlp, unitId, isActive, image }: Account) {
  return { id, email, name, role, up3, ulp, subUlp, unitId, isActive, image };
}

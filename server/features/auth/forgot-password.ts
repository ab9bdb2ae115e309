import * as v from 'valibot';

import { countAttempt, refuseTooMany } from '../../core/attempts';
import { found } from '../../core/checks';
import { type Feature } from '../../core/feature';
import { hashPassword } from '../../core/password';
import { Refusal } from '../../core/reply';
import { openRoute } from '../../core/router';
import { records, type State } from '../../core/state';
import { endSessions, findAccount, newPassword } from './akun';
import { codeFits, newCode, OTP_REQUESTS, type SentCode } from './otp';

declare module '../../core/state' {
  interface State {
    /** The codes that were sent, by user name. */
    otp: Map<string, SentCode>;
  }
}

export const forgotPassword: Feature = [
  records('otp', () => new Map()),

  openRoute(
    'POST /api/auth/wa/forgot-password/start-otp',
    { body: v.object({ identifier: v.string() }) },
    ({ body, ...context }) => {
      const { username, phone, phoneVerified } = findOwner(context.state, body.identifier);
      if (!phoneVerified) throw new Refusal(400, 'Nomor WhatsApp belum diverifikasi');

      const key = `otp ${username}`;
      refuseTooMany(context, key, OTP_REQUESTS);
      countAttempt(context, key);
      context.state.otp.set(username, newCode(context, username));
      return { maskedPhone: `${phone.slice(0, 4)}****${phone.slice(-4)}` };
    },
  ),

  openRoute(
    'POST /api/auth/wa/forgot-password/verify',
    { body: v.object({ identifier: v.string(), otp: v.string(), newPassword }) },
    ({ state, now, body }) => {
      const account = findOwner(state, body.identifier);
      if (!codeFits(state.otp.get(account.username), body.otp, now())) {
        throw new Refusal(400, 'OTP salah atau kadaluarsa');
      }
      state.otp.delete(account.username);
      account.password = hashPassword(body.newPassword);
      endSessions(state, account);
    },
  ),
];

/** Finds an account by e-mail address, user name or phone number. Crews share phones, and a number that several accounts have names none. */
function findOwner(state: State, identifier: string) {
  const digits = identifier.replace(/\D/g, '').replace(/^62/, '0');
  const named = findAccount(state, identifier);
  const owners = named ? [named] : [...state.accounts.values()].filter(({ phone }) => phone !== '' && phone === digits);
  if (owners.length > 1) throw new Refusal(422, 'Nomor WhatsApp ini dipakai beberapa akun. Ketik username Anda.');
  return found(owners[0], 'Akun');
}

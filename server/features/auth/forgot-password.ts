import { randomInt } from 'node:crypto';

import * as v from 'valibot';

import { countAttempt, refuseTooMany } from '../../core/attempts';
import { found } from '../../core/checks';
import { type Feature } from '../../core/feature';
import { hashPassword } from '../../core/password';
import { Refusal } from '../../core/reply';
import { openRoute } from '../../core/router';
import { records, type State } from '../../core/state';
import { endSessions, findAccount, newPassword } from './akun';

declare module '../../core/state' {
  interface State {
    /** The codes that were sent, by user name. */
    otp: Map<string, { code: string; expiresAt: number; wrongTries: number }>;
  }
}

const OTP_REQUESTS = { max: 5, withinMs: 3_600_000, window: '1 jam' };
const OTP_VALID_MS = 600_000;
const OTP_WRONG_TRIES = 5;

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
      const code = String(randomInt(1_000_000)).padStart(6, '0');
      context.state.otp.set(username, { code, expiresAt: context.now() + OTP_VALID_MS, wrongTries: 0 });
      context.log(`OTP WhatsApp untuk ${username}: ${code}`);
      return { maskedPhone: `${phone.slice(0, 4)}****${phone.slice(-4)}` };
    },
  ),

  openRoute(
    'POST /api/auth/wa/forgot-password/verify',
    { body: v.object({ identifier: v.string(), otp: v.string(), newPassword }) },
    ({ state, now, body }) => {
      const account = findOwner(state, body.identifier);
      const otp = state.otp.get(account.username);
      if (!otp || otp.expiresAt <= now() || otp.wrongTries >= OTP_WRONG_TRIES || otp.code !== body.otp.trim()) {
        if (otp) otp.wrongTries += 1;
        throw new Refusal(400, 'OTP salah atau kadaluarsa');
      }
      state.otp.delete(account.username);
      account.password = hashPassword(body.newPassword);
      endSessions(state, account);
    },
  ),
];

/** Finds an account by e-mail address, user name or phone number. */
function findOwner(state: State, identifier: string) {
  const digits = identifier.replace(/\D/g, '').replace(/^62/, '0');
  const account = findAccount(state, identifier) ?? [...state.accounts.values()].find(({ phone }) => phone === digits);
  return found(account, 'Akun');
}

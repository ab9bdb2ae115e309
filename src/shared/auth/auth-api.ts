import * as v from 'valibot';

import { apiClient } from '@/shared/api/client';
import { isMereMessage, UNKNOWN_ANSWER } from '@/shared/api/http';
import { log } from '@/shared/monitoring/log';

import { buangToken } from './cabut-sesi';
import { signInResponseSchema } from './schemas';

const SIGN_IN_TIMEOUT_MS = 10_000;

export class ResponsLoginTakDikenaliError extends Error {
  override readonly name = 'ResponsLoginTakDikenaliError';

  constructor() {
    super(UNKNOWN_ANSWER);
  }
}

/** The server signed the user in, but with an account record that this version can't read. */
export class AkunTakDikenaliError extends Error {
  override readonly name = 'AkunTakDikenaliError';
  readonly #token: string;

  constructor(token: string) {
    super('Versi aplikasi ini belum mengenali data akun Anda. Perbarui aplikasi.');
    this.#token = token;
  }

  /** The token, which is needed to revoke it. It is a getter, so that printing the error doesn't show it. */
  get token(): string {
    return this.#token;
  }
}

const tokenOnlySchema = v.pick(signInResponseSchema, ['token']);

/** What can't be read of it only leaves the number out: the code is on its way. */
const startOtpResponseSchema = v.fallback(v.looseObject({ maskedPhone: v.optional(v.string()) }), {});

/** Whether the server takes this password. The session that the question opens is given back. */
async function takesPassword(email: string, password: string): Promise<boolean> {
  const { token, user } = await authApi.login({ email, password });
  void buangToken(token, user.id);
  return true;
}

export const authApi = {
  async login({ email, password }: { email: string; password: string }) {
    const body = { email: email.trim(), password };
    const { data } = await apiClient.post('/api/auth/sign-in/email', body, { timeoutMs: SIGN_IN_TIMEOUT_MS });

    const answer = v.safeParse(signInResponseSchema, data);
    if (!answer.success) {
      const issued = v.safeParse(tokenOnlySchema, data);
      throw issued.success ? new AkunTakDikenaliError(issued.output.token) : new ResponsLoginTakDikenaliError();
    }
    const { token, user } = answer.output;
    log.info('login sukses', { userId: user.id, role: user.role });
    return { token, user };
  },

  async changePassword(input: {
    email: string;
    currentPassword: string;
    newPassword: string;
    revokeOtherSessions?: boolean;
  }): Promise<void> {
    const { email, currentPassword, newPassword, revokeOtherSessions = false } = input;
    const body = { currentPassword, newPassword, revokeOtherSessions };
    await apiClient.post('/api/auth/change-password', body, { isDone: () => takesPassword(email, newPassword) });
    log.info('password changed');
  },

  /** The identifier is an e-mail address, a user name or a phone number, as typed. */
  forgotPasswordWa: {
    /** An empty answer will do: whoever waits for the code in vain can ask for another. */
    async startOtp(identifier: string) {
      const body = { identifier: identifier.trim() };
      const { data } = await apiClient.post('/api/auth/wa/forgot-password/start-otp', body);
      log.info('forgot password OTP requested');
      return v.parse(startOtpResponseSchema, data);
    },

    async verifyAndReset(input: { identifier: string; otp: string; newPassword: string }): Promise<void> {
      const { identifier, otp, newPassword } = input;
      const body = { identifier: identifier.trim(), otp: otp.trim(), newPassword };
      // A text is the server's own way to say so, and not everything that names an account signs in: a phone number doesn't.
      const isDone = async (answer: unknown) => isMereMessage(answer) || takesPassword(identifier, newPassword);
      await apiClient.post('/api/auth/wa/forgot-password/verify', body, { isDone });
      log.info('forgot password reset via WA sukses');
    },
  },
};

import { randomInt } from 'node:crypto';

import { type Context } from '../../core/context';

/** A one-time code that was sent by WhatsApp. */
export interface SentCode {
  code: string;
  expiresAt: number;
  wrongTries: number;
}

export const OTP_REQUESTS = { max: 5, withinMs: 3_600_000, window: '1 jam' };
const OTP_VALID_MS = 600_000;
const OTP_WRONG_TRIES = 5;

/** The stand-in has no WhatsApp, so it prints the code. */
export function newCode({ now, log }: Context, username: string): SentCode {
  const code = String(randomInt(1_000_000)).padStart(6, '0');
  log(`WhatsApp code for ${username}: ${code}`);
  return { code, expiresAt: now() + OTP_VALID_MS, wrongTries: 0 };
}

/** Counts a try that fails. After a few of them the right code fails too. */
export function codeFits(sent: SentCode | undefined, typed: string, now: number): boolean {
  if (!sent) return false;
  const fits = sent.expiresAt > now && sent.wrongTries < OTP_WRONG_TRIES && sent.code === typed.trim();
  if (!fits) sent.wrongTries += 1;
  return fits;
}

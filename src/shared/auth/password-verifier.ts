import { crypto } from '@/platform/crypto';
import { log } from '@/shared/monitoring/log';
import { fromHex, toHex } from '@/shared/util/hex';

import { pbkdf2Sha256, timingSafeEqualHex, utf8Bytes } from './pbkdf2';

const SALT_BYTES = 16;
const PROBE_ITERATIONS = 2000;
const SLOW_PROBE_MS = 3000;
const TARGET_MS = 600;
const MIN_ITERATIONS = 20_000;
const MAX_ITERATIONS = 600_000;
const LEGACY_ROUNDS = 10_000;

/** What is kept of a password: enough to recognise it, at a price for everybody who guesses. */
export interface PasswordVerifier {
  /** Hexadecimal, as `hash`. */
  salt: string;
  iterations: number;
  hash: string;
}

export function iterationsFor(probeMs: number): number {
  if (probeMs >= SLOW_PROBE_MS) return MIN_ITERATIONS;
  const affordable = (TARGET_MS * PROBE_ITERATIONS) / Math.max(probeMs, 1);
  const rounded = Math.floor(affordable / 1000) * 1000;
  return Math.min(Math.max(rounded, MIN_ITERATIONS), MAX_ITERATIONS);
}

/** Both ways give the same bytes. The platform's own is about a hundred times faster. */
function derive(password: Uint8Array, salt: Uint8Array, iterations: number): Promise<Uint8Array> {
  return crypto.pbkdf2Sha256?.(password, salt, iterations) ?? pbkdf2Sha256(crypto.sha256, password, salt, iterations);
}

let calibrated: number | null = null;

/** As many iterations as this phone does in about 600 ms; measured once. */
async function calibrateIterations(): Promise<number> {
  if (calibrated !== null) return calibrated;
  const started = performance.now();
  await derive(utf8Bytes('kata-sandi-uji'), utf8Bytes('garam-uji'), PROBE_ITERATIONS);
  const probeMs = Math.round(performance.now() - started);
  calibrated = iterationsFor(probeMs);
  log.info('offline KDF calibrated', { probeIterations: PROBE_ITERATIONS, probeMs, iterations: calibrated });
  return calibrated;
}

async function hashPasswordV2(password: string, salt: string, iterations: number): Promise<string> {
  return toHex(await derive(utf8Bytes(password), fromHex(salt), iterations));
}

/** The password hash that earlier versions of the app stored. */
async function hashPasswordLegacy(password: string, salt: string): Promise<string> {
  let text = password + salt;
  for (let round = 0; round < LEGACY_ROUNDS; round++) text = toHex(await crypto.sha256(utf8Bytes(text)));
  return text;
}

export async function makeVerifier(password: string): Promise<PasswordVerifier> {
  const salt = toHex(crypto.randomBytes(SALT_BYTES));
  const iterations = await calibrateIterations();
  return { salt, iterations, hash: await hashPasswordV2(password, salt, iterations) };
}

export async function matchesVerifier(password: string, verifier: PasswordVerifier): Promise<boolean> {
  return timingSafeEqualHex(await hashPasswordV2(password, verifier.salt, verifier.iterations), verifier.hash);
}

export async function matchesLegacyVerifier(
  password: string,
  verifier: Pick<PasswordVerifier, 'salt' | 'hash'>,
): Promise<boolean> {
  return timingSafeEqualHex(await hashPasswordLegacy(password, verifier.salt), verifier.hash);
}

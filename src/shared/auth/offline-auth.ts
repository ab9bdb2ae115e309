import { createQueue } from '@/platform/queue';
import { failureText, log } from '@/shared/monitoring/log';
import { secureStore } from '@/shared/secure/storage';
import { DAY_MS } from '@/shared/util/durasi';
import { parseJson } from '@/shared/util/json';

import { makeVerifier, matchesLegacyVerifier, matchesVerifier, type PasswordVerifier } from './password-verifier';
import { type SessionUser } from './schemas';

const STORE_KEY = 'dorirur.auth.offline.multi';
const MAX_RECORDS = 10;
export const OFFLINE_CREDENTIAL_MAX_AGE_MS = 14 * DAY_MS;

export interface OfflineCredentialRecord extends PasswordVerifier {
  v: 2;
  kdf: 'pbkdf2-sha256';
  /** The identifier that was typed, trimmed and in lower case: an e-mail address or a user name. */
  email: string;
  user: SessionUser;
  /** Epoch milliseconds of the sign-in at the server. */
  updatedAt: number;
}

/** Written by earlier versions of the app; it has no age. */
interface LegacyRecord {
  v?: 1;
  salt: string;
  hash: string;
  user: SessionUser;
  updatedAt?: number;
}

type StoredRecord = OfflineCredentialRecord | LegacyRecord;

/** By identifier. A Map, since "constructor" and "__proto__" are user names like any other. */
type Records = Map<string, StoredRecord>;

export interface AkunTersimpan {
  id: string;
  name: string;
  email: string;
}

export class OfflineCredentialExpiredError extends Error {
  override readonly name = 'OfflineCredentialExpiredError';

  constructor() {
    super('Login offline sudah kedaluwarsa. Masuk sekali saat ada sinyal untuk memperbaruinya.');
  }
}

const keyOf = (identifier: string): string => identifier.trim().toLowerCase();

/** Rejects when they can't be read. Taken for missing, everybody's would be gone with the next change. */
async function readRecords(): Promise<Records> {
  const stored = parseJson((await secureStore.getSurely(STORE_KEY)) ?? 'null');
  return new Map(Object.entries((stored ?? {}) as Record<string, StoredRecord>));
}

function writeRecords(records: Records): Promise<void> {
  return secureStore.setJSON(STORE_KEY, Object.fromEntries(records));
}

/**
 * All records are one stored text, so changes take turns, deriving included: none overwrites another, and a removal
 * also removes what a slower call before it was still about to write.
 */
const inTurn = createQueue();

async function makeRecord(
  key: string,
  password: string | PasswordVerifier,
  user: SessionUser,
): Promise<OfflineCredentialRecord> {
  const verifier = typeof password === 'string' ? await makeVerifier(password) : password;
  return { v: 2, kdf: 'pbkdf2-sha256', email: key, ...verifier, user, updatedAt: Date.now() };
}

function evictOldest(records: Records): void {
  const evictedCount = records.size - MAX_RECORDS;
  if (evictedCount <= 0) return;
  const byAge = [...records].sort(([, a], [, b]) => (a.updatedAt ?? 0) - (b.updatedAt ?? 0));
  for (const [key] of byAge.slice(0, evictedCount)) records.delete(key);
  log.info('offline credential LRU evict', { evictedCount });
}

/**
 * The identifiers of each user whose password has turned out to be an old one. All of them open the phone again with his next. A
 * restart forgets them, and then only the one that he signs in with does.
 */
const waitingForPassword = new Map<string, readonly string[]>();

const identifiersOf = (records: Records, userId: string): string[] =>
  [...records].flatMap(([key, { user }]) => (user.id === userId ? key : []));

/**
 * After a sign-in at the server: lets the same identifier and password in without a signal, and the password with all others that
 * the phone knows of this user. A verifier that was made before saves the seconds that it takes.
 */
export function cacheCredential(
  identifier: string,
  password: string | PasswordVerifier,
  user: SessionUser,
): Promise<void> {
  return inTurn(async () => {
    const key = keyOf(identifier);
    const record = await makeRecord(key, password, user);
    const records = await readRecords();
    const others = [...identifiersOf(records, user.id), ...(waitingForPassword.get(user.id) ?? [])];
    for (const one of [key, ...others]) records.set(one, { ...record, email: one });
    evictOldest(records);
    await writeRecords(records);
    waitingForPassword.delete(user.id);
    log.info('offline credential cached', { iterations: record.iterations, totalCached: records.size });
  });
}

const matches = (password: string, record: StoredRecord): Promise<boolean> =>
  record.v === 2 ? matchesVerifier(password, record) : matchesLegacyVerifier(password, record);

const isExpired = (record: StoredRecord): boolean =>
  record.v === 2 && Date.now() - record.updatedAt > OFFLINE_CREDENTIAL_MAX_AGE_MS;

async function upgradeLegacy(key: string, password: string, legacy: LegacyRecord): Promise<void> {
  try {
    await inTurn(async () => {
      const records = await readRecords();
      const current = records.get(key);
      if (current?.hash !== legacy.hash) return; // Removed or replaced since.
      const record = await makeRecord(key, password, current.user);
      await writeRecords(records.set(key, record));
      log.info('offline credential upgraded v1 → v2', { iterations: record.iterations });
    });
  } catch (failure) {
    log.warn('offline credential upgrade gagal — tetap login', { error: failureText(failure) });
  }
}

/** Finds the record of what was typed. A user who has signed in by name may type the e-mail address too, as at the server. */
const findRecord = (records: Records, key: string): StoredRecord | undefined =>
  records.get(key) ?? [...records.values()].find(({ user }) => keyOf(user.email) === key);

/** The user whose last sign-in at the server used this password; null when there is none. */
export async function verifyOffline(identifier: string, password: string): Promise<SessionUser | null> {
  const key = keyOf(identifier);
  const records = await readRecords().catch((): Records => new Map());
  const record = findRecord(records, key);
  if (!record) {
    log.warn('offline login — email belum pernah online login di device ini', { cachedCount: records.size });
    return null;
  }

  if (!(await matches(password, record))) {
    log.warn('offline login — wrong password');
    return null;
  }
  // The age is checked after the password, so that only the owner learns that it has expired.
  if (record.v !== 2) {
    await upgradeLegacy(key, password, record);
  } else if (isExpired(record)) {
    const umurHari = Math.floor((Date.now() - record.updatedAt) / DAY_MS);
    log.warn('offline login — kredensial kedaluwarsa', { umurHari });
    throw new OfflineCredentialExpiredError();
  }
  log.info('offline login verified', { userId: record.user.id });
  return record.user;
}

export async function adaKredensialBerlaku(userId: string): Promise<boolean> {
  const records = [...(await readRecords()).values()];
  return records.some((record) => record.user.id === userId && !isExpired(record));
}

/** Removes a user's records, and answers with their identifiers. */
async function removeRecords(userId: string): Promise<string[]> {
  const records = await readRecords();
  const known = identifiersOf(records, userId);
  for (const key of known) records.delete(key);
  if (known.length > 0) await writeRecords(records);
  return known;
}

export function clearOfflineCredentialForUser(userId: string): Promise<void> {
  return inTurn(async () => {
    await removeRecords(userId);
    waitingForPassword.delete(userId);
  });
}

/** The user's password no longer holds, and must not go on opening the phone. The next one will, with each of his identifiers. */
export function forgetOldPassword(userId: string): Promise<void> {
  return inTurn(async () => {
    const known = await removeRecords(userId);
    if (known.length > 0) waitingForPassword.set(userId, known);
  });
}

/**
 * What this user signs in with at the server. A user name that was typed on this phone comes before the e-mail address, which may
 * have been corrected since.
 */
export async function signInNameOf({ id, email }: SessionUser): Promise<string> {
  const records = await readRecords().catch((): Records => new Map());
  const known = [...identifiersOf(records, id), ...(waitingForPassword.get(id) ?? [])];
  return known.find((identifier) => !identifier.includes('@')) ?? email;
}

/**
 * A password that the server rejects must not go on opening the phone, whichever of the user's identifiers it was typed
 * with. A mistyped one opens nothing, so nothing goes.
 */
export async function clearRejectedCredential(identifier: string, password: string): Promise<void> {
  const records = await readRecords();
  const owner = findRecord(records, keyOf(identifier))?.user.id;
  const own = [...records.values()].filter((record) => record.user.id === owner && !isExpired(record));
  // The user's identifiers share one verifier, and a cheap phone works on each for seconds.
  for (const record of new Map(own.map((one) => [one.hash, one])).values()) {
    if (await matches(password, record)) return forgetOldPassword(record.user.id);
  }
}

/**
 * After a password was reset: the old one must not go on opening the phone. The phone doesn't know an account's user name
 * unless it was typed at a sign-in, so the first half of the e-mail address counts as that name too.
 */
export async function clearOfflineCredentialForIdentifier(identifier: string): Promise<void> {
  const key = keyOf(identifier);
  const records = await inTurn(readRecords);
  const named =
    findRecord(records, key) ?? [...records.values()].find(({ user }) => keyOf(user.email).startsWith(`${key}@`));
  if (named) await forgetOldPassword(named.user.id);
}

/**
 * Takes over a changed role, unit or e-mail address, which then opens the phone too. The age stays: only a sign-in at the
 * server renews it.
 */
export function perbaruiUserKredensialOffline(user: SessionUser): Promise<void> {
  return inTurn(async () => {
    const records = await readRecords();
    const own = [...records].filter(([, record]) => record.user.id === user.id);
    const address = keyOf(user.email);
    for (const [key, record] of own) {
      const changed = { ...record, user: { ...record.user, ...user } };
      records.set(key, changed);
      if (changed.v === 2 && keyOf(record.user.email) !== address) records.set(address, { ...changed, email: address });
    }
    if (own.length > 0) await writeRecords(records);
  });
}

/** Who may have worked on this phone: each user once, however many identifiers they used. */
export async function daftarAkunTersimpan(): Promise<AkunTersimpan[]> {
  const accounts = new Map<string, AkunTersimpan>();
  for (const { user } of (await readRecords()).values()) {
    if (!accounts.has(user.id)) accounts.set(user.id, { id: user.id, name: user.name, email: user.email });
  }
  return [...accounts.values()];
}

import { secureStore } from '@/shared/secure/storage';
import { DAY_MS, HOUR_MS } from '@/shared/util/durasi';
import { parseJson } from '@/shared/util/json';

const KEY = 'dorirur.housekeeping.clock';
const keyOf = (userId: string) => (userId ? `${KEY}.${userId}` : KEY);
/** A phone that lies in a drawer over a weekend is no reason to keep anything longer. */
const LEAP_MS = 3 * DAY_MS;
const UNSEEN_MS = 7 * DAY_MS;
/** Nobody needs more tries to put the date right. After as many leaps, somebody is there who opens the app once a week. */
const TRIES = 4;

/** Two times that the phone's clock has shown, at least an hour apart. */
interface Seen {
  before: number;
  last: number;
  /** The last time that it has leapt ahead by days, and how many leaps that takes together. */
  leap?: { from: number; to: number; tries?: number };
}

/** What the clock has shown while this user was signed in. Without one, while anybody was. Null when it can't be read. */
async function read(userId: string): Promise<Seen | null> {
  const key = keyOf(userId);
  const stored = await secureStore.getSurely(key).catch(() => undefined);
  if (stored === undefined) return null;
  const own = parseJson(stored ?? 'null') as Seen | null | undefined;
  if (own || !userId) return own ?? { before: 0, last: 0 };
  const common = await read('');
  if (common) await secureStore.setJSON(key, common).catch(() => {});
  return common;
}

/** The time by which the user can have seen what is on the phone: for a week after a leap it goes on from before that. */
function cautiousTime(now: number, { leap }: Seen): number {
  const since = leap ? Math.max(0, now - leap.to) : Infinity;
  return leap && since < UNSEEN_MS ? leap.from + since : now;
}

/** Nothing has ended by this time. */
const BEFORE_ALL = 0;

/**
 * The time for whoever deletes what has ended. It is the present one only as far as the clock has shown it for an hour, also in
 * an earlier run of the app: a date that stands a month ahead for a moment would otherwise cost all that was saved.
 */
export async function purgeTime(now = Date.now(), userId = ''): Promise<number> {
  const seen = await read(userId);
  if (!seen) return BEFORE_ALL;
  if (Math.abs(now - seen.last) < HOUR_MS) return Math.min(now, seen.before);
  // Who puts the date right by hand may miss, and corrects it once more. That adds to the leap, or takes some of it back.
  const isSet = seen.last > 0 && (now < seen.last || now - seen.last > LEAP_MS);
  const cautious = cautiousTime(seen.last, seen);
  const tries = cautious < seen.last ? (seen.leap?.tries ?? 1) : 0;
  const from = tries < TRIES ? cautious : seen.last;
  const leap = !isSet ? seen.leap : now - from > LEAP_MS ? { from, to: now, tries: (tries % TRIES) + 1 } : undefined;
  // Until it can be written, nothing more is deleted than before.
  await secureStore.setJSON(keyOf(userId), { before: seen.last, last: now, leap }).catch(() => {});
  return Math.min(now, seen.last);
}

/**
 * The same for what the user has yet to see, such as a refused change, or can't have again without a signal. For a week after the
 * clock has leapt ahead, this time goes on from where it was: the date may be wrong, or have been wrong until then. For a user who
 * comes back to a phone that colleagues have used meanwhile, it has leapt too.
 */
export async function patientPurgeTime(userId = '', now = Date.now()): Promise<number> {
  const time = await purgeTime(now, userId);
  const seen = await read(userId);
  return seen ? Math.min(time, cautiousTime(now, seen)) : BEFORE_ALL;
}

import { secureStore } from '@/shared/secure/storage';
import { DAY_MS, HOUR_MS } from '@/shared/util/durasi';

const KEY = 'dorirur.housekeeping.clock';
/** A phone that lies in a drawer over a weekend is no reason to keep anything longer. */
const LEAP_MS = 3 * DAY_MS;
const UNSEEN_MS = 7 * DAY_MS;

/** Two times that the phone's clock has shown, at least an hour apart. */
interface Seen {
  before: number;
  last: number;
  /** The last time that it has leapt ahead by days. */
  leap?: { from: number; to: number };
}

const read = async (): Promise<Seen> => (await secureStore.getJSON<Seen>(KEY)) ?? { before: 0, last: 0 };

/**
 * The time for whoever deletes what has ended. It is the present one only as far as the clock has shown it for an hour, also in
 * an earlier run of the app: a date that stands a month ahead for a moment would otherwise cost all that was saved.
 */
export async function purgeTime(now = Date.now()): Promise<number> {
  const seen = await read();
  if (Math.abs(now - seen.last) < HOUR_MS) return Math.min(now, seen.before);
  const hasLeapt = seen.last > 0 && now - seen.last > LEAP_MS;
  const leap = hasLeapt ? { from: seen.last, to: now } : seen.leap;
  // Until it can be written, nothing more is deleted than before.
  await secureStore.setJSON(KEY, { before: seen.last, last: now, leap }).catch(() => {});
  return Math.min(now, seen.last);
}

/**
 * The same for what the user has yet to see, such as a refused change, or can't have again without a signal. For a week after the
 * clock has leapt ahead, this time goes on from where it was: the date may be wrong, or have been wrong until then.
 */
export async function patientPurgeTime(now = Date.now()): Promise<number> {
  const time = await purgeTime(now);
  const { leap } = await read();
  if (!leap || now < leap.to || now - leap.to >= UNSEEN_MS) return time;
  return Math.min(time, leap.from + now - leap.to);
}

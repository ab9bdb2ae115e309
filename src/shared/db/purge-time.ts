import { secureStore } from '@/shared/secure/storage';
import { HOUR_MS } from '@/shared/util/durasi';

const KEY = 'dorirur.housekeeping.clock';

/** Two times that the phone's clock has shown, at least an hour apart. */
interface Seen {
  before: number;
  last: number;
}

/**
 * The time for whoever deletes what has ended. It is the present one only as far as the clock has shown it for an hour, also in
 * an earlier run of the app: a date that stands a month ahead for a moment would otherwise cost all that was saved.
 */
export async function purgeTime(now = Date.now()): Promise<number> {
  const seen = (await secureStore.getJSON<Seen>(KEY)) ?? { before: 0, last: 0 };
  if (Math.abs(now - seen.last) < HOUR_MS) return Math.min(now, seen.before);
  // Until it can be written, nothing more is deleted than before.
  await secureStore.setJSON(KEY, { before: seen.last, last: now }).catch(() => {});
  return Math.min(now, seen.last);
}

import { type Account } from '../accounts/accounts';
import { type CountedBucket, type SyncLog } from './log';

/**
 * Limits how much a phone must download again when the connection breaks in the middle of a line. Its client also takes a
 * line apart anew for each chunk of it that arrives, so long ones cost it seconds.
 */
const OPERATIONS_PER_LINE = 100;
const SIGN_OF_LIFE_MS = 20_000;
/** The default priority, with which a phone shows no bucket before all have arrived. */
const PRIORITY = 3;

interface Subscriber {
  /** The user's current account, or undefined once it is inactive or gone. */
  user: () => Account | undefined;
  /** The last operation that the phone has already, by bucket. */
  after: Map<string, number>;
  tokenSecondsLeft: () => number;
}

/** Sends a checkpoint and the operations that the phone lacks, again after each change, until the token expires. */
export async function* syncLines(log: SyncLog, subscriber: Subscriber, closed: AbortSignal): AsyncGenerator<string> {
  const { user, after, tokenSecondsLeft } = subscriber;
  let told = '';
  for (;;) {
    yield line({ token_expires_in: Math.max(0, tokenSecondsLeft()) });
    const account = tokenSecondsLeft() > 0 ? user() : undefined;
    if (!account) return;

    const { buckets, lastNumber, lastWrite } = log.checkpointFor(account);
    const checkpoint = {
      write_checkpoint: String(lastWrite),
      buckets: buckets.map(({ name, checksum, count }) => ({ bucket: name, checksum, count, priority: PRIORITY })),
    };
    if (JSON.stringify(checkpoint) === told) {
      await log.nextChange(SIGN_OF_LIFE_MS, closed);
      continue;
    }
    told = JSON.stringify(checkpoint);
    const last_op_id = String(lastNumber);
    yield line({ checkpoint: { last_op_id, ...checkpoint } });
    for (const bucket of buckets) yield* dataLines(bucket, after);
    yield line({ checkpoint_complete: { last_op_id } });
    forgetOthers(after, buckets);
  }
}

/** The operations of a bucket that the phone does not have yet. */
function* dataLines({ name, operations, count }: CountedBucket, after: Map<string, number>) {
  let last = after.get(name) ?? 0;
  const missing = operations.slice(0, count).filter(({ number }) => number > last);
  for (let start = 0; start < missing.length; start += OPERATIONS_PER_LINE) {
    const part = missing.slice(start, start + OPERATIONS_PER_LINE);
    const next = part.at(-1)!.number;
    yield line({
      data: {
        bucket: name,
        after: String(last),
        next_after: String(next),
        has_more: start + part.length < missing.length,
        data: part.map(({ number, table, id, data, checksum }) => ({
          op_id: String(number),
          op: data === null ? 'REMOVE' : 'PUT',
          object_type: table,
          object_id: id,
          checksum,
          data,
        })),
      },
    });
    last = next;
    after.set(name, last);
  }
}

/** A phone drops the buckets that a checkpoint no longer names, so it would need them from the beginning again. */
function forgetOthers(after: Map<string, number>, buckets: readonly CountedBucket[]) {
  const named = new Set(buckets.map(({ name }) => name));
  for (const name of after.keys()) if (!named.has(name)) after.delete(name);
}

const line = (value: object) => `${JSON.stringify(value)}\n`;

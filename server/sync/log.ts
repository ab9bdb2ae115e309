import { EventEmitter, once } from 'node:events';
import { setTimeout } from 'node:timers/promises';
import { crc32 } from 'node:zlib';

import { type Account } from '../accounts/accounts';
import { dalamLingkup } from '../accounts/lingkup';
import { type State } from '../core/state';
import { readRows, type Row, type Scope, toData } from './rows';

/** The new content of a row, or its removal. On a phone the last operation on a row counts. */
interface Operation extends Pick<Row, 'table' | 'id'> {
  number: number;
  /** Null when the row is gone. */
  data: string | null;
  checksum: number;
}

/** The rows that go to the same phones, as the list of all operations on them. */
interface Bucket {
  name: string;
  scope: Scope;
  operations: Operation[];
  /** The sum of its operations' checksums, in 32 bits. */
  checksum: number;
}

/** A bucket at one checkpoint. Operations after `count` were added later. */
export interface CountedBucket extends Bucket {
  count: number;
}

/** Reports and their photos come many at a time, and each comparison reads all rows. */
const TOGETHER_MS = 150;

export type SyncLog = ReturnType<typeof createSyncLog>;

/**
 * The ordered log of changes to the replica's tables. It finds them by comparing rows, so that features need not
 * report their changes.
 */
export function createSyncLog(state: State, now: () => number) {
  const buckets = new Map<string, Bucket>();
  const changes = new EventEmitter().setMaxListeners(0);
  /** `record`: the record as JSON, which is read faster than the columns that are made of it. */
  let rows = new Map<string, { bucket: Bucket; last: Operation; record: string }>();
  let lastNumber = 0;
  let lastWrite = now();
  let isStale = true;

  function append(bucket: Bucket, { table, id, data }: Pick<Operation, 'table' | 'id' | 'data'>) {
    const operation = { number: ++lastNumber, table, id, data, checksum: crc32(data ?? id) };
    bucket.operations.push(operation);
    bucket.checksum = (bucket.checksum + operation.checksum) % 2 ** 32;
    return operation;
  }

  function compare() {
    const before = rows;
    rows = new Map();
    for (const row of readRows(state)) {
      const bucket = bucketOf(buckets, row.scope);
      const key = `${bucket.name} ${row.table} ${row.id}`;
      const known = before.get(key);
      before.delete(key);
      const record = JSON.stringify(row.record);
      if (known?.record === record) {
        rows.set(key, known);
        continue;
      }
      const data = toData(row.record);
      const last = known?.last.data === data ? known.last : append(bucket, { ...row, data });
      rows.set(key, { bucket, last, record });
    }
    for (const { bucket, last } of before.values()) append(bucket, { ...last, data: null });
  }

  /** To be called after the state was changed. */
  function changed() {
    isStale = true;
    changes.emit('change');
  }

  return {
    changed,

    /** Settles soon after the next change, or after a while; rejects when the signal ends it. */
    async nextChange(withinMs: number, signal: AbortSignal): Promise<void> {
      const settled = new AbortController();
      const ended = { signal: AbortSignal.any([signal, settled.signal]) };
      await Promise.race([once(changes, 'change', ended), setTimeout(withinMs, undefined, ended)]);
      settled.abort();
      await setTimeout(TOGETHER_MS, undefined, { signal });
    },

    /** What a user's phone should hold as of now. */
    checkpointFor(user: Account) {
      if (isStale) compare();
      isStale = false;
      const own = [...buckets.values()].filter(({ scope }) => isFor(user, scope));
      return {
        lastNumber,
        lastWrite,
        buckets: own.map((bucket): CountedBucket => ({ ...bucket, count: bucket.operations.length })),
      };
    },

    /** Returns a new write checkpoint and sends it out, because a phone that has written waits for it. */
    confirmWrites(): number {
      lastWrite = Math.max(lastWrite + 1, now());
      changed();
      return lastWrite;
    },
  };
}

function bucketOf(buckets: Map<string, Bucket>, scope: Scope): Bucket {
  const name = bucketName(scope);
  const bucket = buckets.get(name) ?? { name, scope, operations: [], checksum: 0 };
  buckets.set(name, bucket);
  return bucket;
}

function bucketName({ up3, ulp }: Scope): string {
  if (ulp !== undefined) return `by_ulp["${up3}","${ulp}"]`;
  return up3 === undefined ? 'global[]' : `by_up3["${up3}"]`;
}

/** What belongs to a UP3 goes to all of its ULPs. */
function isFor(user: Account, scope: Scope): boolean {
  return dalamLingkup(scope.ulp === undefined ? { ...user, ulp: 'ALL' } : user, scope);
}

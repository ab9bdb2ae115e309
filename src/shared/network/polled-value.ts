import { useState } from 'react';

import { samaDangkal } from '@/shared/util/pembanding';

import { usePolling, type UsePollingOptions } from './polling';

interface Source<Value> {
  /** Names what is read. A value that was read under another key isn't shown, and an empty key reads nothing. */
  key: string;
  initial: Value;
  /** Gets the value that is shown now, so that it can reuse the parts that haven't changed. */
  read: (current: Value) => Promise<Value>;
  equal: (current: Value, next: Value) => boolean;
}

/**
 * Reads a value again and again, less often while it doesn't change. The value keeps its identity until it changes, and a
 * failed read leaves it as it is.
 */
export function usePolledValue<Value>(
  { key, initial, read, equal }: Source<Value>,
  baseMs: number,
  pace: UsePollingOptions,
): Value {
  const [last, setLast] = useState({ key, value: initial });
  const value = last.key === key ? last.value : initial;

  async function refresh(): Promise<boolean> {
    const next = await read(value);
    if (equal(value, next)) return false;
    setLast({ key, value: next });
    return true;
  }
  usePolling(() => refresh().catch(() => false), baseMs, { enabled: key !== '', ...pace });
  return value;
}

/** Whether both maps hold the identical values under the same keys. */
export function sameMap<Value>(a: ReadonlyMap<string, Value>, b: ReadonlyMap<string, Value>): boolean {
  return a.size === b.size && [...a].every(([key, value]) => b.get(key) === value);
}

/** The next map, with the current map's own entry wherever that is still equal. A list then redraws only what changed. */
export function reuseEntries<Value extends object>(
  current: ReadonlyMap<string, Value>,
  next: ReadonlyMap<string, Value>,
): ReadonlyMap<string, Value> {
  return new Map(
    [...next].map(([key, value]) => {
      const known = current.get(key);
      return [key, known && samaDangkal(known, value) ? known : value];
    }),
  );
}

/** A key for a list of ids, whatever their order. */
export const listKey = (ids: readonly string[]) => [...ids].sort().join('|');

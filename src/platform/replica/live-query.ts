import type { CommonPowerSyncDatabase } from '@powersync/common';

import type { SqlValue } from '../database/types';
import type { LiveQuery } from './types';

const quote = (name: string, mark: string) => mark + name.replaceAll(mark, mark + mark) + mark;

/** SQLite writes a floating number into JSON with 15 digits. A whole one of 16, such as an asset number, needs them all. */
function jsonValue(column: string): string {
  return `CASE WHEN typeof(${column}) = 'real' AND ${column} = CAST(${column} AS INTEGER)
    THEN CAST(${column} AS INTEGER) ELSE ${column} END`;
}

/** A statement that gives all rows of another one as a single text, with a line of JSON for each. */
export function asJsonLines(sql: string, columnNames: readonly string[]): string {
  const fields = columnNames.flatMap((name) => [quote(name, "'"), jsonValue(quote(name, '"'))]).join();
  return `SELECT group_concat(json_object(${fields}), char(10)) AS lines FROM (${sql})`;
}

/** As one text: handed over value by value, thousands of rows take longer than it took to find them. */
function readLines(client: CommonPowerSyncDatabase, sql: string, params: SqlValue[]): Promise<string[]> {
  return client.readLock(async (context) => {
    const { columnNames } = await context.executeRaw(`SELECT * FROM (${sql}) LIMIT 0`, params);
    const { lines } = await context.get<{ lines: string | null }>(asJsonLines(sql, columnNames), params);
    return lines?.split('\n') ?? [];
  });
}

interface Watcher {
  onRows: (rows: readonly string[]) => void;
  onFailure: (failure: unknown) => void;
  signal: AbortSignal;
}

export function watch(client: CommonPowerSyncDatabase, query: LiveQuery, watcher: Watcher): void {
  const { sql, params = [], tables } = query;
  const live = client
    .customQuery<string>({
      compile: () => ({ sql, parameters: params }),
      execute: () => readLines(client, sql, [...params]),
    })
    .watch({ reportFetching: false, triggerOnTables: [...tables] });
  live.registerListener({
    onData: watcher.onRows,
    // The library calls this with null when a failure is over.
    onError(failure: Error | null) {
      if (failure) watcher.onFailure(failure);
    },
  });
  watcher.signal.addEventListener('abort', () => void live.close());
}

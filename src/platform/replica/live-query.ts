import type { CommonPowerSyncDatabase } from '@powersync/common';

import type { SqlValue } from '../database/types';
import type { LiveQuery } from './types';

const quote = (name: string, mark: string) => mark + name.replaceAll(mark, mark + mark) + mark;

/** SQLite writes a floating number into JSON with 15 digits. A whole one of 16, such as an asset number, needs them all. */
function jsonValue(column: string): string {
  return `CASE WHEN typeof(${column}) = 'real' AND ${column} = CAST(${column} AS INTEGER)
    THEN CAST(${column} AS INTEGER) ELSE ${column} END`;
}

/** A statement that gives all rows of another one as a single JSON text, under `rows`. */
export function asJsonText(sql: string, columnNames: readonly string[]): string {
  const fields = columnNames.flatMap((name) => [quote(name, "'"), jsonValue(quote(name, '"'))]).join();
  return `SELECT json_group_array(json_object(${fields})) AS rows FROM (${sql})`;
}

/** As one text: handed over value by value, thousands of rows take longer than it took to find them. */
function readRows<Row>(client: CommonPowerSyncDatabase, sql: string, params: SqlValue[]): Promise<Row[]> {
  return client.readLock(async (context) => {
    const { columnNames } = await context.executeRaw(`SELECT * FROM (${sql}) LIMIT 0`, params);
    const { rows } = await context.get<{ rows: string }>(asJsonText(sql, columnNames), params);
    return JSON.parse(rows) as Row[];
  });
}

interface Watcher<Row> {
  onRows: (rows: Row[]) => void;
  onFailure: (failure: unknown) => void;
  signal: AbortSignal;
}

export function watch<Row>(client: CommonPowerSyncDatabase, query: LiveQuery, watcher: Watcher<Row>): void {
  const { sql, params = [], tables } = query;
  const live = client
    .customQuery<Row>({
      compile: () => ({ sql, parameters: params }),
      execute: () => readRows(client, sql, [...params]),
    })
    .watch({ reportFetching: false, triggerOnTables: [...tables] });
  live.registerListener({
    onData: (rows) => watcher.onRows(rows as Row[]),
    // The library calls this with null when a failure is over.
    onError(failure: Error | null) {
      if (failure) watcher.onFailure(failure);
    },
  });
  watcher.signal.addEventListener('abort', () => void live.close());
}

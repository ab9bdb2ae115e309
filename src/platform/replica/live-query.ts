import type { CommonPowerSyncDatabase } from '@powersync/common';

import type { SqlValue } from '../database/types';
import type { LiveQuery } from './types';

const quote = (name: string, mark: string) => mark + name.replaceAll(mark, mark + mark) + mark;

/** As one text: handed over value by value, thousands of rows take longer than it took to find them. */
function readRows<Row>(client: CommonPowerSyncDatabase, sql: string, params: SqlValue[]): Promise<Row[]> {
  return client.readLock(async (context) => {
    const { columnNames } = await context.executeRaw(`SELECT * FROM (${sql}) LIMIT 0`, params);
    const fields = columnNames.flatMap((name) => [quote(name, "'"), quote(name, '"')]).join();
    const { rows } = await context.get<{ rows: string }>(
      `SELECT json_group_array(json_object(${fields})) AS rows FROM (${sql})`,
      params,
    );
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

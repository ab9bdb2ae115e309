import type Sqlite from 'better-sqlite3';

import type { SqlValue } from '../database/types';
import { NOT_OPEN } from './status';
import { createTables, openFile } from './test-file';
import type { Replica, ReplicaOptions, ReplicaStatus } from './types';

export { replicaFiles } from './test-file';

/** A plain SQLite file with the same tables. The test plays the sync service: `getPowerSync() as TestReplica`. */
export interface TestReplica extends Replica {
  /** Adds or replaces rows. */
  put(table: string, rows: readonly Record<string, SqlValue>[]): void;
  setStatus(changes: Partial<ReplicaStatus>): void;
  /** As if somebody had changed a row of each of these tables in the replica itself. */
  writeLocally(tables: readonly string[]): void;
}

export const openReplica = ({ name, schema, getEncryptionKey }: ReplicaOptions): TestReplica => {
  const live = new Set<{ reads: (table: string) => boolean; run: () => void }>();
  const listeners = new Set<(status: ReplicaStatus) => void>();
  let status = NOT_OPEN;
  let pending: readonly string[] = [];
  let db: Sqlite.Database | null = null;

  function opened(): Sqlite.Database {
    // A wiped phone has closed it.
    if (!db?.open) {
      db = openFile({ name, encryptionKey: getEncryptionKey() });
      createTables(db, schema);
    }
    return db;
  }
  const changed = (table: string) => live.forEach(({ reads, run }) => reads(table) && run());

  const replica: TestReplica = {
    async ready() {
      await Promise.resolve(opened());
    },
    async connect(connector) {
      replica.setStatus({ connecting: true, connected: false });
      try {
        await connector.fetchCredentials();
        replica.setStatus({ connecting: false, connected: true, downloadError: null });
      } catch (failure) {
        replica.setStatus({ connecting: false, downloadError: failure as Error });
      }
    },
    disconnect: () => Promise.resolve(replica.setStatus({ connected: false, connecting: false })),
    async disconnectAndClear() {
      await replica.disconnect();
      for (const table of Object.keys(schema)) opened().exec(`DELETE FROM ${table}`);
      replica.setStatus(NOT_OPEN);
      Object.keys(schema).forEach(changed);
    },
    async refreshSchema() {
      await replica.disconnect();
      createTables(opened(), schema);
    },
    async all<Row>(sql: string, params: readonly SqlValue[] = []) {
      await Promise.resolve();
      return opened()
        .prepare<SqlValue[]>(sql)
        .all(...params) as Row[];
    },
    watch({ sql, params, tables }, onRows, onFailure) {
      const entry = {
        reads: (table: string) => tables.includes(table),
        run: () =>
          void replica.all(sql, params).then(
            (rows) => live.has(entry) && onRows(rows.map((row) => JSON.stringify(row))),
            (failure) => live.has(entry) && onFailure(failure),
          ),
      };
      live.add(entry);
      entry.run();
      return () => void live.delete(entry);
    },
    get status() {
      return status;
    },
    onStatus(listener) {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
    countPendingWrites: () => Promise.resolve(pending.length),
    nextPendingWrites: () => {
      const complete = () => Promise.resolve(void (pending = []));
      return Promise.resolve(pending.length > 0 ? { tables: pending, complete } : null);
    },

    put(table, rows) {
      const add = (row: Record<string, SqlValue>) => {
        const columns = Object.keys(row).map((column) => `"${column}"`);
        const places = columns.map(() => '?');
        const sql = `INSERT OR REPLACE INTO ${table} (${columns.join(', ')}) VALUES (${places.join(', ')})`;
        opened()
          .prepare(sql)
          .run(...Object.values(row));
      };
      // A whole register would take a minute if each row were written to the disk by itself.
      opened().transaction(() => rows.forEach(add))();
      changed(table);
    },
    setStatus(changes) {
      status = { ...status, ...changes };
      listeners.forEach((listener) => listener(status));
    },
    writeLocally: (tables) => void (pending = tables),
  };
  return replica;
};

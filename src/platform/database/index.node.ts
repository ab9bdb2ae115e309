import { mkdirSync } from 'node:fs';
import path from 'node:path';

import Sqlite from 'better-sqlite3';

import { testPhone } from '@/platform/test-phone';

import { createFaults } from '../test-faults';
import type { Answer } from './engine';
import { createMendableDatabase } from './mending';
import type { Database, OpenDatabase, SqlValue } from './types';

/** Matched against the statement's text. */
export const databaseFaults = createFaults();

function execute(db: Sqlite.Database, sql: string, params: readonly SqlValue[]): Answer {
  const statement = db.prepare<SqlValue[]>(sql);
  if (statement.reader) {
    const rows = statement.all(...params);
    return { rows, changes: statement.readonly ? 0 : rows.length, insertId: 0 };
  }
  const { changes, lastInsertRowid } = statement.run(...params);
  return { rows: [], changes, insertId: Number(lastInsertRowid) };
}

const openIn =
  (place: string): OpenDatabase =>
  (name, mending) =>
    createMendableDatabase(name, mending, (file) => {
      const folder = path.join(testPhone.folder, place);
      mkdirSync(folder, { recursive: true });
      // Otherwise the driver reads less of a damaged file than a phone does.
      const db = new Sqlite(path.join(folder, file)).unsafeMode();
      testPhone.databases.add(db);
      return {
        async execute(sql, params) {
          await databaseFaults.check(sql);
          try {
            return execute(db, sql, params);
          } catch (failure) {
            // The driver's own errors belong to the first test file of the process: no `instanceof Error` elsewhere.
            throw new Error((failure as Error).message);
          }
        },
        close: () => Promise.resolve(void db.close()),
      };
    });

export const openDatabase = openIn('documents/SQLite');
export const openAndroidDatabase: (name: string) => Database = openIn('databases');

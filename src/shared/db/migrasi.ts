import type { Database } from '@/platform/database/types';
import { failureText, log } from '@/shared/monitoring/log';

import { DROPPED_TABLES, EXPECTED_COLS } from './skema';

async function addColumns(db: Database, table: string, expected: Readonly<Record<string, string>>): Promise<void> {
  const existing = await db.all<{ name: string }>(`PRAGMA table_info(${table})`);
  const names = new Set(existing.map(({ name }) => name));
  for (const [col, type] of Object.entries(expected)) {
    if (names.has(col)) continue;
    await db.run(`ALTER TABLE ${table} ADD COLUMN ${col} ${type}`);
    log.info('SQLite ALTER TABLE add column', { table, col });
  }
}

/** Tries every table. True when none failed. */
async function forEachTable(
  tables: readonly string[],
  label: string,
  step: (table: string) => Promise<unknown>,
): Promise<boolean> {
  let complete = true;
  for (const table of tables) {
    try {
      await step(table);
    } catch (failure) {
      complete = false;
      log.warn(`${label} skip`, { table, error: failureText(failure) });
    }
  }
  return complete;
}

export function migrateAddColumns(db: Database): Promise<boolean> {
  return forEachTable(Object.keys(EXPECTED_COLS), 'migrateAddColumns', (table) =>
    addColumns(db, table, EXPECTED_COLS[table] ?? {}),
  );
}

/** No report can be stored while one of these lacks a column. */
const TABLES_OF_SAVES = ['foto_upload_queue', 'mutation_queue', 'offline_downloads'];

/** Adds what a failed migration has left out of the tables that every save needs. Rejects when that fails again. */
export async function requireColumnsOfSaves(db: Database): Promise<void> {
  for (const table of TABLES_OF_SAVES) await addColumns(db, table, EXPECTED_COLS[table] ?? {});
}

export function migrateDropTables(db: Database): Promise<boolean> {
  return forEachTable(DROPPED_TABLES, 'migrateDropTables', (table) => db.run(`DROP TABLE IF EXISTS ${table}`));
}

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

/**
 * Earlier versions also wrote waiting changes into the offline copies, and noted how these were before each change. The oldest note
 * of a record is put back, or a change that is refused later would stay in the copy for good. The copy behind a change that was given
 * up is newer than its note.
 */
const END_OF_COPIES_BEFORE = [
  `UPDATE offline_downloads SET data = note.data
   FROM (
     SELECT json_extract(copy.value, '$.id') AS id, json_extract(copy.value, '$.data') AS data, user_id, MIN(change.rowid)
     FROM copies_before JOIN mutation_queue AS change ON change.id = mutation_id, json_each(copies) AS copy
     WHERE status NOT IN ('sync_scheduled', 'failed_permanent', 'dropped')
     GROUP BY 1, user_id) AS note
   WHERE offline_downloads.id = note.id AND offline_downloads.user_id = note.user_id`,
  // They write to the table whenever a change is delivered.
  'DROP TRIGGER IF EXISTS copies_before_accepted',
  'DROP TRIGGER IF EXISTS copies_before_deleted',
  'DROP TABLE copies_before',
];

/** Takes the waiting changes out of the offline copies. False when that failed. */
export function migrateCopies(db: Database): Promise<boolean> {
  return forEachTable(['copies_before'], 'migrateCopies', async (table) => {
    if (!(await db.first('SELECT 1 FROM sqlite_master WHERE name = ?', [table]))) return;
    await db.transaction(async (tx) => {
      for (const statement of END_OF_COPIES_BEFORE) await tx.run(statement);
    });
  });
}

import { openDatabase } from '@/platform/database';
import type { Database } from '@/platform/database/types';
import { log } from '@/shared/monitoring/log';

import { catatKerusakan, HANYA_DI_HP } from './kerusakan';
import { migrateAddColumns, migrateCopies, migrateDropTables, requireColumnsOfSaves } from './migrasi';
import { DDL, SCHEMA_VERSION, TRIGGERS } from './skema';

export const DB_NAME = 'dorirur.db';

let connection: Database | null = null;
let preparation: { db: Database; done: Promise<void> } | null = null;

/** The one connection of the app. Its tables exist once `initDatabase` has run. */
export function getDb(): Database {
  return (connection ??= openDatabase(DB_NAME, {
    prepare: prepareSchema,
    needed: HANYA_DI_HP,
    onMended: catatKerusakan,
  }));
}

/**
 * The next `getDb` opens a new connection, which needs `initDatabase` again.
 * @public The app itself doesn't call it.
 */
export async function resetDbConnection(): Promise<void> {
  const previous = connection;
  connection = null;
  await previous?.close().catch(() => {});
}

/** Creates or migrates the tables, and returns a word for the log. */
async function prepareSchema(db: Database): Promise<'terkini' | number> {
  await db.run('PRAGMA journal_mode = WAL;');
  await db.run('PRAGMA synchronous = NORMAL;');
  await db.run('PRAGMA foreign_keys = ON;');
  const stored = await db.first<{ user_version: number }>('PRAGMA user_version;');
  if (stored?.user_version === SCHEMA_VERSION) return 'terkini';

  for (const statement of DDL) await db.run(statement);
  const columnsAdded = await migrateAddColumns(db);
  // On a full phone the user has to hear of it, and the next try must not wait for a restart.
  if (!columnsAdded) await requireColumnsOfSaves(db);
  for (const statement of TRIGGERS) await db.run(statement);
  const tablesDropped = await migrateDropTables(db);
  const copiesMigrated = await migrateCopies(db);
  // Without the new version, the next start tries everything again.
  if (columnsAdded && tablesDropped && copiesMigrated) await db.run(`PRAGMA user_version = ${SCHEMA_VERSION}`);
  return SCHEMA_VERSION;
}

async function prepare(db: Database): Promise<void> {
  try {
    const skema = await prepareSchema(db);
    log.info('SQLite database initialized', { dbName: DB_NAME, skema });
  } catch (failure) {
    preparation = null;
    log.error('Gagal init database', failure);
    throw failure;
  }
}

/** Resolves when the tables are there. Once per connection: further calls share the first, until one has failed. */
export function initDatabase(): Promise<void> {
  const db = getDb();
  if (preparation?.db !== db) preparation = { db, done: prepare(db) };
  return preparation.done;
}

/**
 * Writes what was committed to the disk itself. With `synchronous = NORMAL`, SQLite leaves its latest commits to the system, which
 * may write them half a minute later: a battery that dies before that takes them along. Never fails.
 */
export async function flushDatabase(): Promise<void> {
  await getDb()
    .run('PRAGMA wal_checkpoint')
    .catch(() => {});
}

/**
 * For a row that was there a moment ago, and isn't found by its id. It may be gone by now. But a flipped bit in an index also hides a
 * row, without SQLite noticing, and then it would never be sent. Never fails.
 */
export async function renewIndexes(table: string): Promise<void> {
  await getDb()
    .run(`REINDEX ${table}`)
    .catch(() => {});
}

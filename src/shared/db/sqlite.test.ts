import { databaseFaults } from '@/platform/database/index.node';
import { wipeTestPhone } from '@/platform/test-phone';
import { setLogSink, type LogEntry } from '@/shared/monitoring/log';

import { DDL, EXPECTED_COLS, SCHEMA_VERSION } from './skema';
import { getDb, initDatabase, resetDbConnection } from './sqlite';

const TABLE_COUNT = DDL.filter((statement) => statement.startsWith('CREATE TABLE')).length;

let entries: LogEntry[] = [];

beforeEach(async () => {
  await resetDbConnection();
  wipeTestPhone();
  entries = [];
  setLogSink((entry) => entries.push(entry));
});

afterEach(() => databaseFaults.clear());

const logged = (message: string) => entries.filter((entry) => entry.message === message).map(({ context }) => context);
const columnsOf = async (table: string) =>
  (await getDb().all<{ name: string }>(`PRAGMA table_info(${table})`)).map(({ name }) => name);
const version = async () => (await getDb().first<{ user_version: number }>('PRAGMA user_version'))?.user_version;

async function tables(): Promise<string[]> {
  const rows = await getDb().all<{ name: string }>(
    "SELECT name FROM sqlite_master WHERE type = 'table' AND name NOT LIKE 'sqlite_%' ORDER BY rowid",
  );
  return rows.map(({ name }) => name);
}

test('a fresh install gets all tables, with the columns that came later, once for all who ask', async () => {
  void initDatabase();
  await initDatabase();
  expect(await tables()).toHaveLength(TABLE_COUNT);
  for (const [table, columns] of Object.entries(EXPECTED_COLS)) {
    expect(await columnsOf(table)).toEqual(expect.arrayContaining(Object.keys(columns)));
  }
  expect(logged('SQLite database initialized')).toEqual([{ dbName: 'dorirur.db', skema: SCHEMA_VERSION }]);
  expect(await getDb().first('PRAGMA journal_mode')).toEqual({ journal_mode: 'wal' });
  expect(await getDb().first('PRAGMA foreign_keys')).toEqual({ foreign_keys: 1 });
  expect(await version()).toBe(SCHEMA_VERSION);
});

test('an older file keeps its rows, gains the new columns and loses the old tables', async () => {
  const db = getDb();
  await db.run(`CREATE TABLE mutation_queue (
    id TEXT PRIMARY KEY NOT NULL, user_id TEXT, resource_type TEXT, resource_id TEXT, status TEXT, next_retry_at INTEGER
  )`);
  await db.run("INSERT INTO mutation_queue (id, user_id) VALUES ('m1', 'u1')");
  await db.run('CREATE TABLE sync_queue (id TEXT)');
  await db.run('PRAGMA user_version = 2');

  await initDatabase();
  expect(await db.all('SELECT id, user_id, conflict_attempts FROM mutation_queue')).toEqual([
    { id: 'm1', user_id: 'u1', conflict_attempts: 0 },
  ]);
  expect(await tables()).not.toContain('sync_queue');
  expect(await version()).toBe(SCHEMA_VERSION);
});

test('a migration that fails in one table goes on with the others and is tried again at the next start', async () => {
  await getDb().run(`CREATE TABLE gardu_local (
    id TEXT, kode_gardu TEXT, ssot_number REAL, up3 TEXT, ulp TEXT, sub_ulp TEXT, zona TEXT
  )`);
  databaseFaults.add(/ADD COLUMN fasa/, new Error('disk penuh'));
  databaseFaults.add(/DROP TABLE IF EXISTS audit_buffer/, new Error('terkunci'));
  await initDatabase();
  expect(await columnsOf('gardu_local')).toEqual([
    'id',
    'kode_gardu',
    'ssot_number',
    'up3',
    'ulp',
    'sub_ulp',
    'zona',
    'segmen',
  ]);
  expect(await columnsOf('foto_upload_queue')).toContain('retain_until');
  expect(await getDb().all("SELECT 1 FROM sqlite_master WHERE name = 'foto_edit_diterima'")).toHaveLength(1);
  expect(logged('migrateAddColumns skip')).toEqual([{ table: 'gardu_local', error: 'Error: disk penuh' }]);
  expect(logged('migrateDropTables skip')).toEqual([{ table: 'audit_buffer', error: 'Error: terkunci' }]);
  expect(await version()).toBe(0);

  databaseFaults.clear();
  await resetDbConnection();
  await initDatabase();
  expect(await columnsOf('gardu_local')).toContain('arah_sequence');
  expect(await version()).toBe(SCHEMA_VERSION);
});

test('an update that a full phone stops at the queues is no finished one, and goes on once there is room', async () => {
  databaseFaults.add(/ALTER TABLE mutation_queue ADD COLUMN seen/, new Error('disk penuh'));
  await expect(initDatabase()).rejects.toThrow('disk penuh');

  databaseFaults.clear();
  await initDatabase();
  expect(await columnsOf('mutation_queue')).toEqual(expect.arrayContaining(['seen', 'draft']));
  expect(await version()).toBe(SCHEMA_VERSION);
});

test('a current file is left as it is, and looked at once', async () => {
  await initDatabase();
  await getDb().run('DROP TABLE foto_cache_urls');
  await resetDbConnection();
  await initDatabase();
  expect(await tables()).not.toContain('foto_cache_urls');
  expect(logged('SQLite database initialized')[1]).toEqual({ dbName: 'dorirur.db', skema: 'terkini' });

  databaseFaults.add(/./);
  await initDatabase();
});

test('a failed set-up reaches the caller and is tried again at the next call', async () => {
  databaseFaults.add(/CREATE TABLE IF NOT EXISTS sync_activity/, new Error('disk penuh'));
  await expect(initDatabase()).rejects.toThrow('disk penuh');
  expect(entries.at(-1)).toMatchObject({
    level: 'error',
    message: 'Gagal init database',
    failure: 'Error: disk penuh',
  });
  databaseFaults.clear();
  await initDatabase();
  expect(await tables()).toHaveLength(TABLE_COUNT);
});

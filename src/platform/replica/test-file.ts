import { mkdirSync, rmSync } from 'node:fs';
import path from 'node:path';

import Sqlite from 'better-sqlite3';

import { testPhone } from '@/platform/test-phone';

import type { ReplicaFile, ReplicaFiles, ReplicaSchema } from './types';

export const pathOf = (name: string) => path.join(testPhone.folder, 'documents/replica', name);

/** Tests have no SQLCipher. Instead a file remembers the beginning of the key that it was made with. */
function checkKey(db: Sqlite.Database, key: string | null): void {
  const mark = key ? parseInt(key.slice(0, 7), 16) : 0;
  if (db.pragma('page_count', { simple: true }) === 0) db.pragma(`application_id = ${mark}`);
  else if (db.pragma('application_id', { simple: true }) !== mark) throw new Error('file is not a database');
}

export function openFile({ name, encryptionKey }: ReplicaFile): Sqlite.Database {
  const file = pathOf(name);
  mkdirSync(path.dirname(file), { recursive: true });
  const db = new Sqlite(file);
  testPhone.databases.add(db);
  try {
    checkKey(db, encryptionKey);
    return db;
  } catch (failure) {
    db.close();
    // The driver's own errors belong to the first test file of the process: no `instanceof Error` elsewhere.
    throw new Error((failure as Error).message);
  }
}

/** The same tables as on the phone, where they are views of what was sent. */
export function createTables(db: Sqlite.Database, schema: ReplicaSchema): void {
  for (const [table, { columns, indexes = {} }] of Object.entries(schema)) {
    const definitions = Object.entries(columns).map(([column, type]) => `"${column}" ${type}`);
    db.exec(`CREATE TABLE IF NOT EXISTS ${table} (${['id text PRIMARY KEY NOT NULL', ...definitions].join(', ')})`);
    for (const [index, names] of Object.entries(indexes)) {
      db.exec(`CREATE INDEX IF NOT EXISTS ${table}_${index} ON ${table} (${names.join(', ')})`);
    }
  }
}

export const replicaFiles: ReplicaFiles = {
  canEncrypt: () => true,
  test: (file) => void openFile(file).close(),
  remove: ({ name }) => rmSync(pathOf(name), { force: true }),
};

import { mkdirSync, readdirSync, rmSync } from 'node:fs';
import path from 'node:path';

import Sqlite from 'better-sqlite3';

import { ROOT } from '../../support/paths';
import { inBackground, type Native } from './fake';

/** The replica's extension of SQLite: the phone's own, built for this computer. */
function syncExtension(): string {
  const folder = path.join(ROOT, 'node_modules/@powersync/node/lib');
  const processor = process.arch === 'arm64' ? 'aarch64' : process.arch;
  const system = { darwin: 'macos', win32: 'dll' }[process.platform as string] ?? 'linux';
  return path.join(
    folder,
    readdirSync(folder).find((name) => name.includes(`_${processor}.${system}`))!,
  );
}

/** As the phone's library does: a whole number is an integer only if it fits into 32 bits. */
function bound(value: unknown): unknown {
  if (typeof value === 'boolean') return BigInt(value);
  if (typeof value === 'number') return (value | 0) === value ? BigInt(value) : value;
  if (ArrayBuffer.isView(value)) return Buffer.from(value.buffer, value.byteOffset, value.byteLength);
  return typeof value === 'object' && value ? Buffer.from(value as ArrayBuffer) : (value ?? null);
}

interface OpenOptions {
  name: string;
  location?: string;
  readOnly?: boolean;
}

/** The native side of op-sqlite, on real files. It takes a key, but encrypts nothing. */
export function opSqlite({ engine, device }: Native): object {
  function open({ name, location = `${device.home}/databases`, readOnly = false }: OpenOptions) {
    mkdirSync(location, { recursive: true });
    const file = path.join(location, name);
    const db = new Sqlite(file, { readonly: readOnly }).unsafeMode();
    try {
      // A journey kills the app, never the computer, so it needn't wait for the disk.
      db.pragma('synchronous = OFF');
    } catch {
      // A phone opens a damaged file too, and fails when it reads from it.
    }
    engine.atExit(() => db.close());

    function execute(sql: string, params: unknown[] = [], { raw = false } = {}) {
      const statement = db.prepare(sql);
      const values = Array.from(params, bound);
      if (!statement.reader) {
        const { changes, lastInsertRowid } = statement.run(values);
        return { rowsAffected: changes, insertId: Number(lastInsertRowid), rows: [], rawRows: [], columnNames: [] };
      }
      const columnNames = statement.columns().map((column) => column.name);
      const rows = statement.raw(raw).all(values);
      const rowsAffected = statement.readonly ? 0 : db.prepare('SELECT changes()').pluck().get();
      return { rowsAffected, columnNames, [raw ? 'rawRows' : 'rows']: rows };
    }

    return {
      execute: inBackground(execute),
      executeSync: execute,
      executeRaw: inBackground((sql: string, params?: unknown[]) => execute(sql, params, { raw: true })),
      // The types of better-sqlite3 don't know the second argument.
      loadExtension: (_name: string, entry: string) =>
        void (db.loadExtension as (file: string, entry: string) => unknown).call(db, syncExtension(), entry),
      close: () => void db.close(),
      delete() {
        db.close();
        rmSync(file);
      },
    };
  }
  return { open, isSQLCipher: () => true };
}

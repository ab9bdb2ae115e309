import { files } from '../files';
import { createDatabase } from './connection';
import type { Engine } from './engine';
import type { Database, Mending } from './types';

/**
 * What SQLite says when the content of a file makes no sense, and when worn flash can't read a page of it. On a full disk and with a locked
 * file it has other words, and the file may be whole. "Malformed JSON" is about a single value.
 */
const DAMAGED = /disk image is malformed|malformed database schema|file is not a database/;
/** A damaged row may also be one that its table doesn't allow. */
const NOT_COPIED = new RegExp(`${DAMAGED.source}|constraint failed`);

/** What a statement answers, or null when it comes upon damage. */
async function ifReadable<Answer>(work: Promise<Answer>, damage = DAMAGED): Promise<Answer | null> {
  try {
    return await work;
  } catch (failure) {
    if (damage.test(String(failure))) return null;
    throw failure;
  }
}

/** A table ends after so many failed reads in a row: what follows is most likely gone too. */
const PATIENCE = 5000;

/** Copies ranges of rows, and halves what fails, until only the unreadable rows are left out. */
async function copyRanges(db: Database, sql: string): Promise<void> {
  let failures = 0;
  async function copy(first: number, last: number): Promise<void> {
    if (failures > PATIENCE) return;
    const copied = await ifReadable(db.run(sql, [first, last, last - first + 1]), NOT_COPIED);
    if (copied?.changes) failures = 0;
    if (copied) return;
    failures += 1;
    if (first === last) return;
    const middle = Math.floor((first + last) / 2);
    await copy(first, middle);
    await copy(middle + 1, last);
  }
  // They double in length, since nobody can say which row is the last one.
  for (let first = 1; first < 2 ** 31; first *= 2) await copy(first, 2 * first - 1);
}

/** Copies the rows of a table that can still be read. Returns whether that was all of them. */
async function copyTable(db: Database, table: string): Promise<boolean> {
  const shared = await db.all<{ name: string }>(
    "SELECT name FROM pragma_table_info(?, 'main') INTERSECT SELECT name FROM pragma_table_info(?, 'damaged')",
    [table, table],
  );
  if (shared.length === 0) return false;
  const columns = ['rowid', ...shared.map(({ name }) => name)].join();
  // A damaged index may have let a newer row with the same key in.
  const sql = `INSERT OR REPLACE INTO main.${table} (${columns}) SELECT ${columns} FROM damaged.${table}`;
  if (await ifReadable(db.run(sql), NOT_COPIED)) return true;
  // Without the limit, SQLite would go on to the next page after the last row, which may be the unreadable one. A page of another table
  // ends a range early, and what lies behind it is only found backwards.
  for (const order of ['ASC', 'DESC'])
    await copyRanges(db, `${sql} WHERE rowid BETWEEN ? AND ? ORDER BY rowid ${order} LIMIT ?`);
  return false;
}

/** Copies what can still be read of a damaged file into a new one. Returns whether the needed tables are whole. */
async function rescue(db: Database, damaged: string, needed: readonly string[]): Promise<boolean> {
  const tables = await db.all<{ name: string }>(
    "SELECT name FROM sqlite_master WHERE type = 'table' AND name NOT LIKE 'sqlite_%'",
  );
  // A row may refer to an unreadable one.
  await db.run('PRAGMA foreign_keys = OFF');
  // Otherwise SQLite reads nothing of a file that was cut short.
  await db.run('PRAGMA writable_schema = ON');
  // Without its first page, nothing can be found in it.
  if (!(await ifReadable(db.run('ATTACH DATABASE ? AS damaged', [damaged.replace('file://', '')])))) return false;
  let isWhole = true;
  for (const { name } of tables) if (!(await copyTable(db, name)) && needed.includes(name)) isWhole = false;
  // The rows are as the version of the app has left them that wrote them.
  const version = await db.first<{ user_version: number }>('PRAGMA damaged.user_version');
  await db.run(`PRAGMA main.user_version = ${version!.user_version}`);
  return isWhole;
}

/** An engine that replaces its file when it comes upon damage, and then runs the statement again. */
function createMendingEngine(name: string, open: (name: string) => Engine, mending: Mending): Engine {
  const file = `${files.documents}SQLite/${name}`;
  const newFile = `${file}.new`;
  let engine: Engine | null = null;
  let hasTried = false;
  let isInTransaction = false;

  /** A new file is whole once the damaged one is gone, and then takes its place. Otherwise the app was killed as it filled it. */
  async function settleNewFile(): Promise<void> {
    if (!(await files.info(newFile))) return;
    const isWhole = !(await files.info(file));
    // SQLite would write what it finds in a log into whatever file stands beside it.
    for (const log of ['-wal', '-journal']) await files.remove((isWhole ? file : newFile) + log);
    await (isWhole ? files.move(newFile, file) : files.remove(newFile));
  }

  /** The damaged file stays in its place until all that can still be read is in the new one, on the disk itself. */
  async function replaceFile(): Promise<void> {
    const db = createDatabase(() => open(`${name}.new`));
    let isWhole: boolean;
    try {
      await mending.prepare(db);
      isWhole = await rescue(db, file, mending.needed);
      await mending.onMended?.(db, { isWhole });
      await db.run('PRAGMA main.wal_checkpoint(TRUNCATE)');
    } finally {
      await db.close();
    }
    if ((await files.info(`${newFile}-wal`))?.size) throw new Error('Some of the new database is only in its log.');
    // What couldn't be read may be work that nobody else has.
    await (isWhole ? files.remove(file) : files.move(file, `${file}.damaged`));
    await settleNewFile();
  }

  async function openFile(): Promise<Engine> {
    await settleNewFile();
    return open(name);
  }

  const execute: Engine['execute'] = async (sql, params) => {
    engine ??= await openFile();
    const answering = engine.execute(sql, params);
    // Once in each run of the app: on a phone that breaks its files again and again, nothing else would have its turn.
    const answer = await (hasTried ? answering : ifReadable(answering));
    if (answer) {
      if (/^(BEGIN|COMMIT|ROLLBACK)/.test(sql)) isInTransaction = sql.startsWith('BEGIN');
      return answer;
    }
    // The new file needs as much room as the damaged one, and so does its log. Until then, the rest of the file can be used.
    const { size } = (await files.info(file))!;
    if ((await files.freeSpace()) < 3 * size) throw new Error('database or disk is full');
    hasTried = true;
    const wasInTransaction = isInTransaction;
    isInTransaction = false;
    await engine.close().catch(() => {});
    engine = null;
    await replaceFile();
    await mending.prepare(createDatabase(() => mendingEngine));
    if (!wasInTransaction) return execute(sql, params);
    throw new Error('Penyimpanan di HP ini rusak dan baru saja diperbaiki. Coba sekali lagi.');
  };
  const mendingEngine: Engine = { execute, close: async () => engine?.close() };
  return mendingEngine;
}

/** A connection whose file is mended, if its caller says how. */
export const createMendableDatabase = (name: string, mending: Mending | undefined, open: (name: string) => Engine) =>
  createDatabase(() => (mending ? createMendingEngine(name, open, mending) : open(name)));

import { reasonOf, type ContractCase } from '../test-case';
import type { Database, OpenDatabase, Statements } from './types';

let files = 0;

/** A case on a new file with one table. */
function onTable(
  title: string,
  run: (db: Database, names: () => Promise<string[]>, reopen: () => Database) => Promise<unknown>,
  expected: unknown,
): ContractCase<OpenDatabase> {
  return {
    title,
    expected,
    async run(open) {
      files += 1;
      const name = `kontrak-${files}.db`;
      const db = open(name);
      await db.run('CREATE TABLE gardu (nama TEXT UNIQUE, dibuat INTEGER, kva REAL)');
      const names = async () => (await db.all<{ nama: string }>('SELECT nama FROM gardu')).map(({ nama }) => nama);
      const result = await run(db, names, () => open(name));
      await db.close();
      return result;
    },
  };
}

const add = (on: Statements, nama: string) => on.run('INSERT INTO gardu (nama) VALUES (?)', [nama]);

export const databaseContract: ContractCase<OpenDatabase>[] = [
  onTable(
    'values come back as they were stored',
    async (db) => [
      await db.run('INSERT INTO gardu VALUES (?, ?, ?)', ["B'02", 1767225600000, 0.5]),
      await db.run('INSERT INTO gardu VALUES (?, ?, ?)', ['', null, -7]),
      await db.first('SELECT * FROM gardu WHERE nama = ?', ["B'02"]),
      await db.first('SELECT * FROM gardu WHERE nama = ?', ['tidak ada']),
      await db.all('SELECT * FROM gardu WHERE dibuat IS NULL'),
    ],
    [
      { changes: 1, insertId: 1 },
      { changes: 1, insertId: 2 },
      { nama: "B'02", dibuat: 1767225600000, kva: 0.5 },
      null,
      [{ nama: '', dibuat: null, kva: -7 }],
    ],
  ),
  onTable(
    "another caller's statement waits for an open transaction and isn't undone with it",
    async (db, names) => {
      let fromOutside: Promise<unknown> | undefined;
      const reason = await reasonOf(
        db.transaction(async (tx) => {
          await add(tx, 'di dalam');
          fromOutside = add(db, 'dari luar');
          await tx.all('SELECT * FROM gardu');
          throw new Error('batal');
        }),
      );
      await fromOutside;
      return [reason, await names()];
    },
    ['batal', ['dari luar']],
  ),
  onTable(
    'a transaction whose statement failed stores nothing, even when SQLite has ended it and the work goes on',
    async (db, names) => {
      await add(db, 'lama');
      const reason = await reasonOf(
        db.transaction(async (tx) => {
          await add(tx, 'sebelum');
          await reasonOf(tx.run("INSERT OR ROLLBACK INTO gardu (nama) VALUES ('lama')"));
          await reasonOf(add(tx, 'sesudah'));
        }),
      );
      await add(db, 'baru');
      return [/UNIQUE/.test(reason), await names()];
    },
    [true, ['baru', 'lama']],
  ),
  onTable(
    'a commit that fails leaves the connection usable',
    async (db, names) => {
      await db.run('PRAGMA foreign_keys = ON');
      await db.run('CREATE TABLE foto (gardu TEXT REFERENCES gardu (nama) DEFERRABLE INITIALLY DEFERRED, berkas TEXT)');
      const reason = await reasonOf(
        db.transaction((tx) => tx.run('INSERT INTO foto VALUES (?, ?)', ['tidak ada', 'a.jpg'])),
      );
      await db.transaction((tx) => add(tx, 'sesudah'));
      return [/FOREIGN KEY/.test(reason), await db.all('SELECT * FROM foto'), await names()];
    },
    [true, [], ['sesudah']],
  ),
  onTable(
    'a transaction waits for its own statements, and takes none after its end',
    async (db, names) => {
      let late: Statements | undefined;
      await db.transaction((tx) => {
        late = tx;
        void add(tx, 'tidak ditunggu');
        return Promise.resolve();
      });
      return [await reasonOf(add(late!, 'terlambat')), await names()];
    },
    ['This transaction has ended.', ['tidak ditunggu']],
  ),
  onTable(
    'a change is told once it is committed',
    async (db) => {
      const told: string[] = [];
      const stop = db.onChange((table) => told.push(table));
      await db.transaction(async (tx) => {
        await add(tx, 'a');
        await add(tx, 'b');
        told.push('commit');
      });
      await reasonOf(
        db.transaction(async (tx) => {
          await add(tx, 'c');
          throw new Error('batal');
        }),
      );
      await db.run('UPDATE OR IGNORE "gardu" SET nama = ? WHERE nama = ?', ['x', 'tidak ada']);
      told.push('delete');
      await db.run('WITH semua AS (SELECT nama FROM gardu) DELETE FROM gardu WHERE nama IN semua');
      stop();
      await add(db, 'd');
      return told;
    },
    ['commit', 'gardu', 'delete', 'gardu'],
  ),
  onTable(
    'what was stored is there when the file is opened again',
    async (db, _names, reopen) => {
      const last = add(db, 'disimpan');
      await db.close();
      await last;
      const again = reopen();
      const rows = await again.all('SELECT nama FROM gardu');
      await again.close();
      return [rows, await reasonOf(add(db, 'terlambat'))];
    },
    [[{ nama: 'disimpan' }], 'The database is closed.'],
  ),
];

import { and, asc, eq, getTableColumns, like, or, sql } from 'drizzle-orm';
import { getTableConfig } from 'drizzle-orm/sqlite-core';

import { queueMutation } from '@/testing/outbox-rows';

import { getDb, initDatabase, resetDbConnection } from './sqlite';
import { garduLocal, localDb } from './typed';

const gardu = (kodeGardu: string, more: Partial<typeof garduLocal.$inferInsert> = {}) => ({
  id: kodeGardu,
  kodeGardu,
  lastSyncAt: 1767225600000,
  createdAt: 0,
  updatedAt: 0,
  ...more,
});

beforeEach(async () => {
  await initDatabase();
  await localDb.delete(garduLocal);
});
afterAll(resetDbConnection);

test('the definition is that of the table', async () => {
  const { columns, indexes } = getTableConfig(garduLocal);
  const defined = columns.map((column) => [column.name, column.getSQLType().toUpperCase(), Number(column.notNull)]);
  const table = await getDb().all<Record<string, unknown>>('PRAGMA table_info(gardu_local)');
  expect(defined).toEqual(table.map(({ name, type, notnull }) => [name, type, notnull]));

  const stored = await getDb().all<{ name: string }>(
    "SELECT name FROM pragma_index_list('gardu_local') WHERE origin = 'c'",
  );
  expect(indexes.map(({ config }) => config.name).sort()).toEqual(stored.map(({ name }) => name).sort());
});

test('rows are found, ordered, counted and updated by id', async () => {
  await localDb
    .insert(garduLocal)
    .values([
      gardu('B02', { ulp: 'BATU', alamat: 'Jl. Melati' }),
      gardu('A01', { ulp: 'BATU', penyulang: 'MELATI', ssotNumber: 7.5 }),
      gardu('C03', { ulp: 'LAIN', alamat: 'Jl. Melati' }),
    ]);
  await localDb
    .insert(garduLocal)
    .values(gardu('A01', { alamat: 'Jl. Baru' }))
    .onConflictDoUpdate({ target: garduLocal.id, set: { alamat: sql`excluded.alamat` } });

  const cocok = or(like(garduLocal.alamat, '%melati%'), like(garduLocal.penyulang, '%melati%'));
  const found = await localDb
    .select()
    .from(garduLocal)
    .where(and(eq(garduLocal.ulp, 'BATU'), cocok))
    .orderBy(asc(garduLocal.kodeGardu))
    .limit(5);
  const empty = Object.fromEntries(Object.keys(getTableColumns(garduLocal)).map((name) => [name, null]));
  expect(found).toEqual([
    { ...empty, ...gardu('A01', { ulp: 'BATU', penyulang: 'MELATI', ssotNumber: 7.5, alamat: 'Jl. Baru' }) },
    { ...empty, ...gardu('B02', { ulp: 'BATU', alamat: 'Jl. Melati' }) },
  ]);
  expect(await localDb.$count(garduLocal)).toBe(3);
  expect(await localDb.select().from(garduLocal).where(eq(garduLocal.id, 'tidak ada')).get()).toBeUndefined();
});

test('work queued during a transaction outlives its failure', async () => {
  let queued: Promise<void> | undefined;
  const filling = localDb.transaction(async (tx) => {
    await tx.insert(garduLocal).values(gardu('A01'));
    queued = queueMutation('u1');
    await tx.insert(garduLocal).values(gardu('A01'));
  });
  await expect(filling).rejects.toThrow();
  await queued;
  expect(await localDb.$count(garduLocal)).toBe(0);
  expect(await getDb().first('SELECT user_id FROM mutation_queue')).toEqual({ user_id: 'u1' });
});

import { reasonOf } from '../test-case';
import { databaseFaults, openDatabase } from './index.node';
import type * as Ability from './index.node';
import { databaseContract } from './test-contract';

test.each(databaseContract)('$title', async ({ run, expected }) => {
  expect(await run(openDatabase)).toEqual(expected);
});

describe('a transaction in which nothing runs', () => {
  afterEach(() => jest.useRealTimers());

  test('is rolled back after some seconds, so that using the database itself inside is noticed', async () => {
    jest.useFakeTimers();
    await jest.isolateModulesAsync(async () => {
      const db = jest.requireActual<typeof Ability>('./index.node').openDatabase('macet.db');
      const stuck = reasonOf(db.transaction(() => db.run('CREATE TABLE dari_luar (id)')));
      await jest.advanceTimersByTimeAsync(3000);
      expect(await stuck).toMatch(/^Rolled back: .* use only its own "tx"/);
      expect(await db.all('SELECT * FROM dari_luar')).toEqual([]);
    });
  });

  test("isn't ended by a test that moves its clock", async () => {
    jest.useFakeTimers();
    const db = openDatabase('jam.db');
    const result = db.transaction(async (tx) => {
      await tx.run('CREATE TABLE jam (id)');
      jest.advanceTimersByTime(60_000);
      return tx.all('SELECT * FROM jam');
    });
    expect(await result).toEqual([]);
  });
});

test('a transaction that can be neither committed nor rolled back takes nothing else with it', async () => {
  const db = openDatabase('rusak.db');
  await db.run('CREATE TABLE t (id)');
  databaseFaults.add(/^(COMMIT|ROLLBACK)/, new Error('disk penuh'));
  await expect(db.transaction((tx) => tx.run('INSERT INTO t VALUES (1)'))).rejects.toThrow('disk penuh');
  await expect(db.run('INSERT INTO t VALUES (2)')).rejects.toThrow('disk penuh');
  databaseFaults.clear();
  await db.run('INSERT INTO t VALUES (3)');
  expect(await db.all('SELECT id FROM t')).toEqual([{ id: 3 }]);
});

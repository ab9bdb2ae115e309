/*
 * Exercises the outbox against a real SQLite database: changes go in through enqueueMutation, or
 * as ready-made rows through queueMutation where a test needs a certain status, time or id, and
 * are read back with the query functions. The clock stands still at NOW, so changes queued in one
 * test would all get the same time, and their order has to come from somewhere else. The signed-in
 * user matters throughout, since both the writes and the default filters of the reads depend on
 * it. A mock takes the place of the function that wakes the worker, so nothing is sent.
 */
import { copyFileSync } from 'node:fs';

import Sqlite from 'better-sqlite3';
import { v7 as uuidv7 } from 'uuid';

import { databaseFaults } from '@/platform/database/index.node';
import { testPhone } from '@/platform/test-phone';
import { getDb, initDatabase, resetDbConnection } from '@/shared/db/sqlite';
import { bacaSalinan } from '@/shared/offline/offline-cache';
import { HOUR_MS } from '@/shared/util/durasi';
import { queueMutation } from '@/testing/outbox-rows';
import { signIn } from '@/testing/sign-in';

import type { MutationStatus } from '../row';
import { getMutation, countPending, findPendingMutation, getMutations, hasUnsyncedCreate } from './baca';
import { _setKickFn, enqueueMutation, removeIfPending, retryNow, updatePendingPayload } from './enqueue';

const NOW = Date.UTC(2026, 0, 5, 8);

const kick = jest.fn();
/**
 * The action ends up in the type, from which urutan reads the order of the steps back.
 */
const antrekan = (aksi: string, resourceId = 't1', resourceType = 'temuan') =>
  enqueueMutation({ type: `${resourceType}.${aksi}`, resourceType, resourceId, payload: { aksi } });
const urutan = async () => (await getMutations()).map(({ type }) => type.split('.')[1]);

beforeEach(async () => {
  jest.useFakeTimers({ now: NOW });
  await initDatabase();
  await getDb().run('DELETE FROM mutation_queue');
  // Some tests end with another user or nobody signed in, so the user is set anew each time.
  signIn('u1');
  _setKickFn(kick);
  kick.mockClear();
});
// A fault that outlived its test would make later writes of copies fail as well.
afterEach(() => databaseFaults.clear());
afterAll(resetDbConnection);

test('a change is stored for its user, shown in the copies of its record, and the worker is woken', async () => {
  const snapshot = { laporan: { id: 't1', status: 'OPEN' } };
  const input = { type: 'temuan.create', resourceType: 'temuan', resourceId: 't1', payload: { a: 1 } };
  const id = await enqueueMutation({
    ...input,
    optimisticSnapshot: snapshot,
    draft: { b: 2 },
    clientActionAt: NOW - 5,
  });
  expect(await bacaSalinan('temuan', 't1')).toMatchObject({ data: snapshot });
  expect(kick).toHaveBeenCalledTimes(1);
  // The whole row is compared, so a new column has to be added here too. The time of the user's
  // action is kept apart from created_at, which is the time of queueing.
  expect(await getMutations()).toEqual([
    {
      put_off: 0,
      batch_limit: null,
      blame: null,
      seen: null,
      rest: null,
      draft: '{"b":2}',
      id,
      user_id: 'u1',
      type: 'temuan.create',
      resource_type: 'temuan',
      resource_id: 't1',
      payload: '{"a":1}',
      client_action_at: NOW - 5,
      status: 'pending',
      attempts: 0,
      conflict_attempts: 0,
      next_retry_at: null,
      last_error: null,
      error_category: null,
      created_at: NOW,
      updated_at: NOW,
      optimistic_applied: 1,
      optimistic_snapshot: JSON.stringify(snapshot),
    },
  ]);
});

test('a stored change outlasts a battery that dies right after it, which may take the latest part of the log', async () => {
  const id = await antrekan('create');
  const berkas = `${testPhone.folder}/documents/SQLite/dorirur.db`;
  // Only the main file is copied, to a name that has no log beside it. The row can be found there
  // only if it had reached the main file by the time enqueueMutation resolved.
  copyFileSync(berkas, `${berkas}.tanpa-log`);
  expect(new Sqlite(`${berkas}.tanpa-log`).prepare('SELECT id FROM mutation_queue').all()).toEqual([{ id }]);
});

test('nothing is queued for nobody, nor for who signs in while it waits for its turn', async () => {
  // This transaction is left open on purpose: the change queued next has to wait behind it while
  // the account switches. It must still belong to u1, who was signed in at the time of the call.
  const tertahan = getDb().transaction(async (tx) => void (await tx.first('SELECT 1')));
  const id = antrekan('create');
  signIn('u2');
  await tertahan;
  expect(await getMutation(await id)).toMatchObject({ user_id: 'u1' });
  signIn(null);
  await expect(antrekan('edit')).rejects.toThrow('enqueueMutation: user belum login');
});

test('a change whose copy can’t be written is not stored either, since the next offline edit would undo it', async () => {
  databaseFaults.add(/offline_downloads/);
  // Even an empty snapshot leads to a write of the copy, which is what fails here.
  const input = { type: 'temuan.create', resourceType: 'temuan', resourceId: 't1', payload: null };
  await expect(enqueueMutation({ ...input, optimisticSnapshot: {} })).rejects.toThrow();
  expect(await getMutations()).toEqual([]);
});

describe('the changes of a record keep their order', () => {
  const AKSI = Array.from({ length: 30 }, (_, nomor) => `langkah${nomor}`);

  test('within one millisecond', async () => {
    // All thirty are queued at once under a frozen clock. Reads sort by created_at and then by id,
    // so with equal times the ids alone must keep the order of the calls.
    await Promise.all(AKSI.map((aksi) => antrekan(aksi)));
    expect(await urutan()).toEqual(AKSI);
  });

  test('when the clock is set back in between, and the app started anew', async () => {
    // The ids of this process would rise by themselves.
    const id = uuidv7({ msecs: NOW + HOUR_MS, seq: 0xffffffff });
    // The stored row lies an hour ahead of the clock, and its id has the highest sequence number
    // for that millisecond. New rows must sort behind it all the same.
    const waktu = { created_at: NOW + HOUR_MS, updated_at: NOW + HOUR_MS };
    await queueMutation('u1', { id, type: 'temuan.create', ...waktu });
    await Promise.all(AKSI.map((aksi) => antrekan(aksi)));
    expect(await urutan()).toEqual(['create', ...AKSI]);
    // The new rows take over the later time of the row before them instead of the clock's, so it
    // is again their ids that order them.
    expect(new Set((await getMutations()).map((row) => row.created_at))).toEqual(new Set([NOW + HOUR_MS]));
  });

  test('which for patrols is that of all their results, and of no other record or user', async () => {
    const mulai = { type: 'inspeksi_rutin.mulai', resource_type: 'inspeksi_rutin', resource_id: 'sesi' };
    await queueMutation('u1', { id: uuidv7({ msecs: NOW + HOUR_MS }), ...mulai, created_at: NOW + HOUR_MS });
    const dibuat = async (id: Promise<string>) => (await getMutation(await id))?.created_at;
    // The result h1 is another record than the session, but shares its lane, and so takes over its
    // time. The temuan is in a different lane and the last result belongs to another user, so both
    // get the time of the clock.
    expect(await dibuat(antrekan('hasil', 'h1', 'inspeksi_rutin_hasil'))).toBe(NOW + HOUR_MS);
    expect(await dibuat(antrekan('create', 't1'))).toBe(NOW);
    signIn('u2');
    expect(await dibuat(antrekan('hasil', 'h2', 'inspeksi_rutin_hasil'))).toBe(NOW);
  });
});

describe('a waiting change', () => {
  // What counts is whether the server may already hold the change. A refusal rules that out, but a
  // transient failure doesn't, and then neither the payload nor the row may be touched.
  test.each([
    ['that was never sent', { status: 'pending' }, true],
    ['that the server refused', { status: 'pending', error_category: 'validation' }, true],
    ['whose answer got lost', { status: 'pending', error_category: 'transient' }, false],
    ['that is on its way', { status: 'in_flight' }, false],
  ])('%s can be replaced or taken back: %p → %p', async (_name, row, expected) => {
    await queueMutation('u1', { id: 'm', optimistic_applied: 1, ...row });
    expect(await updatePendingPayload('m', { baru: 1 })).toBe(expected);
    expect((await getMutation('m'))?.payload).toBe(expected ? '{"baru":1}' : '{}');
    // The worker is woken only if the payload was really replaced.
    expect(kick).toHaveBeenCalledTimes(expected ? 1 : 0);
    expect(await removeIfPending('m')).toBe(expected);
    // expect.anything() doesn't match null, so it proves that the row is still there.
    expect(await getMutation('m')).toEqual(expected ? null : expect.anything());
  });

  test('is found by its type, the newest first', async () => {
    // The newest row is neither the first nor the last to be inserted, so only sorting by
    // created_at finds it.
    for (const [id, created_at] of Object.entries({ lama: 1, baru: 3, tengah: 2 })) {
      await queueMutation('u1', { id, type: 'temuan.edit', created_at });
    }
    // This row is newer still, but it is already on its way and so must be passed over.
    await queueMutation('u1', { id: 'jalan', type: 'temuan.edit', created_at: 4, status: 'in_flight' });
    expect(await findPendingMutation('temuan.edit', 'temuan', 't1')).toEqual({ id: 'baru' });
    expect(await findPendingMutation('temuan.create', 'temuan', 't1')).toBeNull();
  });
});

// The category "transient" is the mark of a change that may have been applied. A retry sets or
// keeps it for rows that were sent without a refusal, and clears it only where the server's
// refusal has settled the matter.
test.each([
  ['failed_permanent', 'validation', null],
  ['pending', 'transient', 'transient'],
  ['in_flight', null, 'transient'],
  ['sync_scheduled', null, 'transient'],
])('a retry by hand starts a %s row (%s) anew, and remembers what the server may hold', async (status, lama, baru) => {
  // Each of these starts out different from its expected value, so a column that the retry forgot
  // would show.
  const gagal = { attempts: 3, conflict_attempts: 2, next_retry_at: NOW + 1, last_error: 'x' };
  await queueMutation('u1', { id: 'm', status, error_category: lama, ...gagal });
  await retryNow('m');
  expect(await getMutation('m')).toMatchObject({
    status: 'pending',
    attempts: 0,
    conflict_attempts: 0,
    next_retry_at: null,
    last_error: null,
    error_category: baru,
  });
  expect(kick).toHaveBeenCalledTimes(1);
});

// The two functions differ on sync_scheduled: such a change has been accepted, so its create is no
// longer on its way, but countPending still includes it.
test.each<[MutationStatus, number, boolean]>([
  ['pending', 1, true],
  ['in_flight', 1, true],
  ['conflict', 1, true],
  ['suspect', 1, true],
  ['sync_scheduled', 1, false],
  ['failed_permanent', 0, false],
  ['dropped', 0, false],
])('a %s create: unsettled %i, on its way %p', async (status, jumlah, dikirim) => {
  await queueMutation('u1', { type: 'temuan.create', status });
  // Another user's change of another record, which neither result may take in.
  await queueMutation('u2', { type: 'temuan.edit', resource_id: 't2' });
  expect(await countPending()).toBe(jumlah);
  expect(await hasUnsyncedCreate('temuan', 't1')).toBe(dikirim);
});

test('rows are read by user, status and record', async () => {
  await queueMutation('u1', { id: 'a', created_at: 2 });
  await queueMutation('u1', { id: 'b', created_at: 1, status: 'conflict' });
  await queueMutation('u1', { id: 'c', created_at: 3, status: 'dropped', resource_id: 't2' });
  await queueMutation('u2', { id: 'd', created_at: 4 });
  const ids = async (...filter: Parameters<typeof getMutations>) => (await getMutations(...filter)).map(({ id }) => id);
  // Without a filter only the signed-in user's rows come, sorted by created_at and not by
  // insertion, so "b" is ahead of "a".
  expect(await ids()).toEqual(['b', 'a', 'c']);
  expect(await ids({ limit: 1 })).toEqual(['b']);
  expect(await ids({ status: ['pending', 'dropped'] })).toEqual(['a', 'c']);
  expect(await ids({ userId: 'u2', resourceType: 'temuan', resourceId: 't1' })).toEqual(['d']);
  // With nobody signed in the condition on the user falls away, and the pending rows of both users
  // are returned.
  signIn(null);
  expect(await ids({ status: 'pending' })).toEqual(['a', 'd']);
});

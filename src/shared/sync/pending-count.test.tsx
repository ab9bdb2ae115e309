/*
 * Checks how the pending counts are put together and when they are counted again. One database,
 * filled once, serves all the tests, so each signs in as the user whose rows it needs and looks at
 * the counts through the hook. The first tests set exact numbers against those rows, and the last
 * ones move a fake clock to see when the queues are read.
 */
import { act, renderHook } from '@testing-library/react-native';

import { databaseFaults } from '@/platform/database/index.node';
import type { TestReplica } from '@/platform/replica/index.node';
import { getDb, initDatabase, resetDbConnection } from '@/shared/db/sqlite';
import { getPowerSync } from '@/shared/replica/powersync';
import { advance } from '@/testing/clock';
import { queueMutation, queuePhoto } from '@/testing/outbox-rows';
import { signIn } from '@/testing/sign-in';

import { bacaHitungan, useSyncPendingCount } from './pending-count';

beforeAll(async () => {
  await initDatabase();
  // One photo is given in each of four statuses. The ownerless one after them counts for whoever
  // is signed in, while the rows of `u2` must stay out of the counts of `u1`.
  for (const status of ['pending', 'in_progress', 'failed', 'success']) await queuePhoto('u1', { status });
  await queuePhoto(null);
  await queuePhoto('u2');
  const statuses = ['pending', 'in_flight', 'conflict', 'suspect', 'failed_permanent', 'dropped', 'sync_scheduled'];
  for (const status of statuses) await queueMutation('u1', { status });
  await queueMutation('u2');
});
afterAll(resetDbConnection);

test('the work of the signed-in user is counted, with the photos that nobody owns', async () => {
  signIn('u1');
  const { result } = renderHook(() => useSyncPendingCount());
  await act(bacaHitungan);
  // The three photos are the pending one, the one in progress and the ownerless one. One photo and
  // one change are in flight, and they aren't added again: 3 + 1 + 0 + 4 + 2 = 10.
  const own = { foto: 3, fotoFailed: 1, crud: 0, mutation: 4, mutationFailed: 2, inFlight: 2, total: 10, milik: 'u1' };
  expect(result.current).toEqual({ ...own, fotoHeld: 0 });

  // Equal counts must leave the very same object in the store, so identity is compared here.
  const before = result.current;
  expect(await bacaHitungan()).toBe(false);
  expect(result.current).toBe(before);

  for (const unreadable of [/mutation_queue/, /foto_upload_queue/]) {
    databaseFaults.add(unreadable);
    expect(await bacaHitungan()).toBe(false);
    expect(result.current).toBe(before);
    databaseFaults.clear();
  }

  // The stored counts still belong to `u1`, so the hook shows zeros until a count for the empty
  // user id has run.
  act(() => signIn(null));
  expect(result.current).toMatchObject({ foto: 0, total: 0, milik: null });
  await act(bacaHitungan);
  expect(result.current).toMatchObject({ foto: 1, total: 1, milik: '' });
});

test('what was just saved is counted at once, however seldom the counts are polled', async () => {
  jest.useFakeTimers();
  signIn('u3');
  const { result, unmount } = renderHook(() => useSyncPendingCount(60_000));
  const setelah = async (simpan: () => Promise<void>) => {
    await act(simpan);
    await advance(100);
    return [result.current.mutation, result.current.foto];
  };
  // The photo here is the ownerless one. The next poll is a minute away, so the new change can
  // only show up through the table listener, which waits 100 ms.
  expect(await setelah(() => queueMutation('u3'))).toEqual([1, 1]);
  expect(await setelah(() => queuePhoto('u3'))).toEqual([1, 2]);
  unmount();
  jest.useRealTimers();
});

test('changes in the replica count too, once it has been synced', async () => {
  const replica = getPowerSync() as TestReplica;
  signIn('u1');
  const { result } = renderHook(() => useSyncPendingCount());
  const count = async () => {
    await act(bacaHitungan);
    return [result.current.crud, result.current.total];
  };
  // Before the first sync the replica isn't asked, so its two writes stay uncounted.
  replica.writeLocally(['master_unit', 'master_unit']);
  expect(await count()).toEqual([0, 10]);
  replica.setStatus({ hasSynced: true });
  expect(await count()).toEqual([2, 12]);
  // A replica that can't be read counts as 0, unlike a queue, whose failure keeps all the last
  // counts.
  jest.spyOn(replica, 'countPendingWrites').mockRejectedValueOnce(new Error('disk I/O error'));
  expect(await count()).toEqual([0, 10]);
  replica.writeLocally([]);
});

test('one poller serves all screens, at the shortest interval that any of them wants', async () => {
  jest.useFakeTimers();
  const reads = jest.spyOn(getDb(), 'first');
  const countsWithin = async (ms: number) => {
    await advance(ms);
    const tablesRead = reads.mock.calls.length;
    reads.mockClear();
    // One count reads two tables through `first`, so half the calls is the number of counts.
    return tablesRead / 2;
  };
  const slow = renderHook(() => useSyncPendingCount(3000));
  expect(await countsWithin(2999)).toBe(1);
  const fast = renderHook(() => useSyncPendingCount(1500));
  expect(await countsWithin(1499)).toBe(1);
  expect(await countsWithin(1)).toBe(1);

  // Without the fast screen the poller starts anew at 3000 ms, and counts at once.
  fast.unmount();
  expect(await countsWithin(2999)).toBe(1);
  // The interval stays the same, so the poller runs on: the new screen gets a count of its own,
  // and the poll that was due still comes 1 ms later.
  const another = renderHook(() => useSyncPendingCount(3000));
  expect(await countsWithin(0)).toBe(1);
  expect(await countsWithin(1)).toBe(1);

  slow.unmount();
  another.unmount();
  expect(await countsWithin(60_000)).toBe(0);
  jest.useRealTimers();
});

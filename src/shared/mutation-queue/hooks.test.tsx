/*
 * Runs the outbox hooks against the app's database, with fake timers in the place of real waiting.
 * Rows are written behind the hooks' back or through `enqueueMutation`, and the hooks must pick
 * them up by polling. Advancing by 0 lets a due read finish, while 10,000 ms is the longest pause
 * that the polling may grow to with the default intervals. The tests share one table, so it is
 * emptied before each of them.
 */
import { act, renderHook } from '@testing-library/react-native';

import { getDb, initDatabase, resetDbConnection } from '@/shared/db/sqlite';
import { advance } from '@/testing/clock';
import { queueMutation } from '@/testing/outbox-rows';
import { signIn } from '@/testing/sign-in';

import { useEnqueueMutation, useMutationsForResource, useMutationStatus, usePendingMutationsCount } from './hooks';
import { enqueueMutation } from './queue/enqueue';

beforeEach(async () => {
  jest.useFakeTimers();
  await initDatabase();
  await getDb().run('DELETE FROM mutation_queue');
  signIn('u1');
});
afterAll(resetDbConnection);

test('a screen follows one change, and never shows that of another', async () => {
  await queueMutation('u1', { id: 'm', attempts: 1, error_category: 'rbac' });
  const { result, rerender } = renderHook(({ id }: { id: string }) => useMutationStatus(id), {
    initialProps: { id: 'm' },
  });
  expect(result.current).toBeNull();
  await advance(0);
  const ada = { status: 'pending', attempts: 1, errorCategory: 'rbac', lastError: null, nextRetryAt: null };
  expect(result.current).toEqual({ ...ada, optimisticApplied: false });
  // Later reads build a new object with the same fields. The old reference must survive them, or
  // screens would render again for nothing.
  const sama = result.current;
  await advance(10_000);
  expect(result.current).toBe(sama);

  // Another id is another key, so the value drops to null at once. A finished read without a row
  // gives a record whose status is null.
  rerender({ id: 'hilang' });
  expect(result.current).toBeNull();
  await advance(0);
  expect(result.current).toMatchObject({ status: null, attempts: 0 });
  rerender({ id: '' });
  expect(result.current).toBeNull();
});

test('the changes of a record and their number follow the outbox', async () => {
  const { result, rerender } = renderHook(
    ({ id }: { id: string }) => ({ rows: useMutationsForResource('temuan', id), jumlah: usePendingMutationsCount() }),
    { initialProps: { id: 't1' } },
  );
  const ids = () => result.current.rows.map(({ id }) => id);
  await advance(0);
  await queueMutation('u1', { id: 'b', created_at: 2 });
  // Written second but created first, and by another user: the list goes by creation time and
  // takes both users' rows, while the count takes only `b`.
  await queueMutation('u2', { id: 'a', created_at: 1 });
  await advance(10_000);
  expect(ids()).toEqual(['a', 'b']);
  expect(result.current.jumlah).toBe(1);
  const { rows } = result.current;
  await advance(10_000);
  expect(result.current.rows).toBe(rows);

  await getDb().run("UPDATE mutation_queue SET status = 'dropped'");
  await advance(10_000);
  expect(result.current).toMatchObject({ rows: [{ status: 'dropped' }, { status: 'dropped' }], jumlah: 0 });

  // Both rows are dropped by now, so the edit can't be folded into either and becomes a third row.
  await act(() => enqueueMutation({ type: 'temuan.edit', resourceType: 'temuan', resourceId: 't1', payload: {} }));
  await advance(0);
  expect(ids()).toHaveLength(3);

  rerender({ id: '' });
  expect(ids()).toEqual([]);
});

test('a screen that queues a change sees what became of it', async () => {
  const { result } = renderHook(() => useEnqueueMutation());
  const input = { type: 'temuan.edit', resourceType: 'temuan', resourceId: 't1', payload: {} };
  await act(() => result.current.mutate(input));
  expect(result.current).toMatchObject({ isPending: false, error: null, lastId: expect.any(String) as string });

  signIn(null);
  // The rejection is caught inside `act`, so the state set before the rethrow can be checked
  // afterwards.
  await act(() => expect(result.current.mutate(input)).rejects.toThrow('user belum login'));
  expect(result.current).toMatchObject({ isPending: false, error: expect.any(Error) as Error, lastId: null });
});

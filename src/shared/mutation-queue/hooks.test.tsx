import { renderHook } from '@testing-library/react-native';

import { getDb, initDatabase, resetDbConnection } from '@/shared/db/sqlite';
import { advance } from '@/testing/clock';
import { queueMutation } from '@/testing/outbox-rows';
import { signIn } from '@/testing/sign-in';

import { useMutationsForResource } from './hooks';

beforeEach(async () => {
  jest.useFakeTimers();
  await initDatabase();
  await getDb().run('DELETE FROM mutation_queue');
  signIn('u1');
});
afterAll(resetDbConnection);

test('the changes of a record follow the outbox', async () => {
  const { result, rerender } = renderHook(({ id }: { id: string }) => useMutationsForResource('temuan', id), {
    initialProps: { id: 't1' },
  });
  const ids = () => result.current.map(({ id }) => id);
  await advance(0);
  await queueMutation('u1', { id: 'b', created_at: 2 });
  await queueMutation('u2', { id: 'a', created_at: 1 });
  await advance(10_000);
  expect(ids()).toEqual(['a', 'b']);
  const rows = result.current;
  await advance(10_000);
  expect(result.current).toBe(rows);

  await getDb().run("UPDATE mutation_queue SET status = 'dropped'");
  await advance(10_000);
  expect(result.current).toMatchObject([{ status: 'dropped' }, { status: 'dropped' }]);
  rerender({ id: '' });
  expect(ids()).toEqual([]);
});

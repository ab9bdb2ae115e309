/*
 * Renders the hooks over a real database with a fake clock, so that they poll only when a test
 * moves the time. Records are saved and removed behind the hooks' backs, and the next poll has to
 * find the change. The table is emptied before each test, while the connection stays open until
 * the last one.
 */
import { act, renderHook } from '@testing-library/react-native';

import { getDb, initDatabase, resetDbConnection } from '@/shared/db/sqlite';
import { advance } from '@/testing/clock';
import { signIn } from '@/testing/sign-in';

import { downloadForOffline } from './download';
import { useDownloadOffline, useIsOfflineDownloaded, useOfflineList, useTouchOffline } from './hooks';
import { getOfflineData, unpinOffline } from './service';

const pin = (id: string, kind = 'temuan') => downloadForOffline(kind, id, { fetchDetail: () => ({ id }) });

beforeEach(async () => {
  jest.useFakeTimers();
  await initDatabase();
  await getDb().run('DELETE FROM offline_downloads');
  signIn('u1');
});
afterAll(resetDbConnection);

test('a screen sees when its record is kept, and when it no longer is', async () => {
  const { result, rerender } = renderHook(({ id }: { id: string }) => useIsOfflineDownloaded('temuan', id), {
    initialProps: { id: 't1' },
  });
  await advance(0);
  expect(result.current).toBe(false);
  await pin('t1');
  // Polling slows down while nothing changes, here to at most max(8 × 1000, 8000) ms, so a wait of
  // 8 seconds is sure to include a poll.
  await advance(8000);
  expect(result.current).toBe(true);

  rerender({ id: 't2' });
  // No time has passed: the hook still remembers t1, which doesn't match the new id, so the old
  // answer never shows for t2.
  expect(result.current).toBe(false);
  await advance(8000);
  rerender({ id: 't1' });
  await advance(0);
  expect(result.current).toBe(true);
  await unpinOffline('temuan', 't1');
  await advance(8000);
  expect(result.current).toBe(false);
  rerender({ id: '' });
  expect(result.current).toBe(false);
});

test('the list follows what is kept, and is the same list while nothing changes', async () => {
  await pin('t1');
  await pin('w1', 'work_order');
  const { result, rerender } = renderHook(({ kind }: { kind: string }) => useOfflineList({ kind }), {
    initialProps: { kind: 'temuan' },
  });
  const ids = () => result.current.map(({ resourceId }) => resourceId);
  await advance(0);
  expect(ids()).toEqual(['t1']);
  const first = result.current;
  await advance(16_000);
  // Polls have run meanwhile, but an equal fingerprint leaves the state alone, so even the array
  // is the same object.
  expect(result.current).toBe(first);

  await pin('t2');
  await advance(16_000);
  expect(ids()).toEqual(['t2', 't1']);
  rerender({ kind: 'work_order' });
  expect(ids()).toEqual([]);
  await advance(0);
  expect(ids()).toEqual(['w1']);
});

test('a download that fails tells the caller and the screen', async () => {
  const { result } = renderHook(() => useDownloadOffline());
  const failure = new Error('tidak ada sinyal');
  const failing = () => result.current.mutate('temuan', 't1', { fetchDetail: () => Promise.reject(failure) });
  await act(() => expect(failing()).rejects.toBe(failure));
  expect(result.current).toMatchObject({ isPending: false, error: failure });

  let running: Promise<unknown> | undefined;
  // `void` keeps this `act` synchronous. Given the promise, it would wait for the download, and
  // the pending state below would be over.
  act(() => void (running = result.current.mutate('temuan', 't1', { fetchDetail: () => ({}) })));
  expect(result.current).toMatchObject({ isPending: true, error: null });
  await act(() => running!);
  expect(result.current).toMatchObject({ isPending: false, error: null });
});

test('looking at a record is noted', async () => {
  await pin('t1');
  // Separates the time of looking from the time of saving; otherwise the expected value could be
  // the one that the download wrote.
  await advance(5000);
  renderHook(() => useTouchOffline('temuan', 't1'));
  await advance(0);
  expect(await getOfflineData('temuan', 't1')).toMatchObject({ lastAccessedAt: Date.now() });
});

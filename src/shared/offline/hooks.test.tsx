import { renderHook } from '@testing-library/react-native';

import { getDb, initDatabase, resetDbConnection } from '@/shared/db/sqlite';
import { advance } from '@/testing/clock';
import { signIn } from '@/testing/sign-in';

import { downloadForOffline, setRecordReader } from './download';
import { useIsOfflineDownloaded } from './hooks';
import { removeCached } from './offline-cache';

const pin = (id: string) => downloadForOffline('temuan', id);

beforeAll(() => setRecordReader((_, id) => Promise.resolve({ id })));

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
  await advance(8000);
  expect(result.current).toBe(true);

  rerender({ id: 't2' });
  expect(result.current).toBe(false);
  await advance(8000);
  rerender({ id: 't1' });
  await advance(0);
  expect(result.current).toBe(true);
  await removeCached('temuan', 't1');
  await advance(8000);
  expect(result.current).toBe(false);
  rerender({ id: '' });
  expect(result.current).toBe(false);
});

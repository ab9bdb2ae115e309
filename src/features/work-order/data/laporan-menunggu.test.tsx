import { renderHook } from '@testing-library/react-native';

import { getDb, initDatabase, resetDbConnection } from '@/shared/db/sqlite';
import type { MutationStatus } from '@/shared/mutation-queue/row';
import { advance } from '@/testing/clock';
import { queueMutation } from '@/testing/outbox-rows';
import { signIn } from '@/testing/sign-in';

import { normalisasiDetail } from '../rekaman';
import { useKoreksiMenunggu } from './laporan-menunggu';

beforeEach(async () => {
  jest.useFakeTimers();
  await initDatabase();
  await getDb().run('DELETE FROM mutation_queue');
  signIn('u1');
});
afterAll(resetDbConnection);

const WO = normalisasiDetail({
  id: 'w1',
  modul: 'pemeliharaan_gardu',
  status: 'REJECT',
  laporan: [{ id: 'l1', status: 'REJECT' }],
});

test.each<[userId: string, status: MutationStatus, menunggu: string]>([
  ['u1', 'pending', 'menunggu'],
  ['u1', 'conflict', 'gagal'],
  // It was accepted, and the report has come back since.
  ['u1', 'sync_scheduled', 'tidak-ada'],
  ['u2', 'pending', 'tidak-ada'],
])('a correction by %s that is "%s" in the outbox: %s', async (userId, status, menunggu) => {
  await queueMutation(userId, { resource_type: 'pemeliharaan_gardu', resource_id: 'l1', status });
  const { result } = renderHook(() => useKoreksiMenunggu(WO));
  await advance(0);
  expect(result.current).toBe(menunggu);
});

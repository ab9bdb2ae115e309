import { renderHook, screen } from '@testing-library/react-native';

import { getDb, initDatabase, resetDbConnection } from '@/shared/db/sqlite';
import { purgeAccepted } from '@/shared/mutation-queue/queue/perawatan';
import type { MutationStatus } from '@/shared/mutation-queue/row';
import { Text } from '@/shared/ui/Text';
import { MINUTE_MS } from '@/shared/util/durasi';
import { advance } from '@/testing/clock';
import { queueMutation } from '@/testing/outbox-rows';
import { renderScreen } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { normalisasiDetail } from '../rekaman';
import { useKoreksiMenunggu, useLaporanMenunggu } from './laporan-menunggu';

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

test('work whose report was deleted is offered again once the outbox has forgotten that report', async () => {
  const report = { type: 'eksekusi_row.create', resource_type: 'eksekusi_row', resource_id: 'l1' };
  const payload = JSON.stringify({ header: { temuanId: 't1' } });
  await queueMutation('u1', { ...report, payload, status: 'sync_scheduled', updated_at: Date.now() });
  const Keadaan = () => <Text>{useLaporanMenunggu()({ temuanId: 't1' })}</Text>;
  renderScreen(<Keadaan />);
  await advance(0);
  expect(screen.getByText('diterima')).toBeTruthy();

  jest.setSystemTime(Date.now() + 6 * MINUTE_MS);
  await purgeAccepted();
  await advance(10);
  expect(screen.getByText('tidak-ada')).toBeTruthy();
});

import { renderHook } from '@testing-library/react-native';

import { resetDbConnection } from '@/shared/db/sqlite';
import { advance, stopClock } from '@/testing/clock';
import { queueMutation, queuePhoto } from '@/testing/outbox-rows';
import { emptyPhone } from '@/testing/phone';

import { useLaporanSyncStatusBatch } from './hooks-laporan';

afterAll(resetDbConnection);

test('without ids, a list gets every report that has something undelivered, and each entry keeps its identity', async () => {
  stopClock();
  await emptyPhone();
  await queuePhoto('u1', { resource_client_id: 'foto', status: 'failed' });
  await queuePhoto('u1', { resource_client_id: 'sampai', status: 'success' });
  const { result } = renderHook(() => useLaporanSyncStatusBatch());
  await advance();
  const entry = result.current.get('foto');

  await queueMutation('u1', { resource_id: 'ajukan', type: 'temuan.workflow_transition' });
  await advance(12_000);
  expect([...result.current]).toMatchObject([
    ['foto', { failedFoto: 1, pendingWorkflow: 0 }],
    ['ajukan', { failedFoto: 0, pendingWorkflow: 1 }],
  ]);
  expect(result.current.get('foto')).toBe(entry);
});

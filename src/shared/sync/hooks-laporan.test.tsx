import { act, renderHook } from '@testing-library/react-native';

import { resetDbConnection } from '@/shared/db/sqlite';
import { emitRecordChanged } from '@/shared/mutation-queue/acara';
import { advance, stopClock } from '@/testing/clock';
import { queueMutation, queuePhoto } from '@/testing/outbox-rows';
import { emptyPhone } from '@/testing/phone';
import { signIn } from '@/testing/sign-in';

import { useLaporanSyncStatusBatch, useStatusTujuan } from './hooks-laporan';

afterAll(resetDbConnection);

test('without ids, a list gets every report that has something undelivered, and each entry keeps its identity', async () => {
  stopClock();
  await emptyPhone();
  signIn('u1');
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

test('the target of a status change shows as soon as it is queued, however slow the polling has become', async () => {
  stopClock();
  await emptyPhone();
  signIn('u1');
  const { result } = renderHook(() => useStatusTujuan('l1'));
  await advance(20_000);
  const optimistic_snapshot = JSON.stringify({ status: 'PENDING' });
  await queueMutation('u1', { resource_id: 'l1', type: 'kms_row.workflow_transition', optimistic_snapshot });
  act(() => emitRecordChanged({ resourceType: 'kms_row', resourceId: 'l1', where: 'outbox' }));
  await advance();
  expect(result.current).toBe('PENDING');
});

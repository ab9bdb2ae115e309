import { act, renderHook, waitFor } from '@testing-library/react-native';

import type { TestReplica } from '@/platform/replica/index.node';
import { NOT_OPEN } from '@/platform/replica/status';
import type { ReplicaStatus } from '@/platform/replica/types';

import { getPowerSync } from './powersync';
import { usePowerSyncStatus, usePowerSyncSyncFlags } from './status';

const setStatus = (changes: Partial<ReplicaStatus>) => act(() => (getPowerSync() as TestReplica).setStatus(changes));

test('the sync client is described in plain values', () => {
  const { result } = renderHook(usePowerSyncStatus);
  expect(Object.values(result.current).filter(Boolean)).toEqual([]);

  setStatus({
    connected: true,
    lastSyncedAt: new Date(1_767_225_600_000),
    downloadError: new Error('Tidak ada sinyal'),
    uploadError: new TypeError(),
    progress: { fraction: 0 / 0, done: 0, total: 0 },
  });
  expect(result.current).toEqual({
    connected: true,
    connecting: false,
    downloading: false,
    uploading: false,
    hasSynced: false,
    lastSyncedAt: 1_767_225_600_000,
    downloadError: 'Tidak ada sinyal',
    uploadError: 'TypeError',
    progress: null,
    progressCurrent: 0,
    progressTotal: 0,
  });
});

test('whoever shows the status learns of earlier syncs, also when nothing is connected', async () => {
  setStatus(NOT_OPEN);
  // As the sync client does with a file that it has filled before.
  jest.spyOn(getPowerSync(), 'ready').mockImplementationOnce(async () => {
    await Promise.resolve();
    setStatus({ hasSynced: true });
  });
  const { result } = renderHook(usePowerSyncSyncFlags);
  await waitFor(() => expect(result.current.hasSynced).toBe(true));
});

test('the progress of a download redraws only those who show it', () => {
  setStatus({ downloading: true, progress: { fraction: 0.1, done: 1, total: 10 } });
  const whole = renderHook(usePowerSyncStatus);
  const drawn = jest.fn(usePowerSyncSyncFlags);
  const flags = renderHook(drawn);

  setStatus({ progress: { fraction: 0.5, done: 5, total: 10 } });
  expect(whole.result.current.progress).toBe(0.5);
  const before = whole.result.current;
  setStatus({ progress: { fraction: 0.5, done: 5, total: 10 } });
  expect(whole.result.current).toBe(before);
  expect(drawn).toHaveBeenCalledTimes(1);

  setStatus({ downloading: false, hasSynced: true, progress: null });
  expect(flags.result.current).toEqual({ connected: false, hasSynced: true, downloading: false });
});

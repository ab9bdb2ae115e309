import { renderHook } from '@testing-library/react-native';

import type { TestReplica } from '@/platform/replica/index.node';
import { advance } from '@/testing/clock';

import { getPowerSync } from './powersync';
import { PS_TABLES, sumRowCounts, usePSTableStats } from './statistik';

test('every table is counted, also beside one that fails', async () => {
  jest.useFakeTimers();
  const replica = getPowerSync() as TestReplica;
  replica.put('aset_gardu', [
    { id: 'g1', updated_at: '2026-01-02T00:00:00Z' },
    { id: 'g2', updated_at: '2026-03-01T00:00:00Z' },
    { id: 'g3', updated_at: null },
  ]);
  replica.put('master_unit', [{ id: 'u1' }]);
  let drawings = 0;
  const { result } = renderHook(() => {
    drawings += 1;
    return usePSTableStats();
  });
  expect(result.current.isLoading).toBe(true);
  const find = (name: string) => result.current.stats.find(({ meta }) => meta.name === name);

  await advance(0);
  expect(result.current.isLoading).toBe(false);
  expect(result.current.stats.map(({ meta }) => meta)).toEqual(PS_TABLES);
  expect(find('aset_gardu')).toMatchObject({ count: 3, lastUpdatedAt: '2026-03-01T00:00:00Z', error: null });
  expect(find('master_unit')).toMatchObject({ count: 1, lastUpdatedAt: null, error: null });
  expect(sumRowCounts(result.current.stats)).toBe(4);

  const before = result.current.stats;
  const drawnBefore = drawings;
  await advance(5000);
  expect(result.current.stats).toBe(before);
  expect(drawings).toBeGreaterThan(drawnBefore);

  const read = replica.all.bind(replica);
  jest
    .spyOn(replica, 'all')
    .mockImplementation((sql) =>
      sql.endsWith(' aset_gardu') ? Promise.reject(new Error('disk I/O error')) : read(sql),
    );
  await advance(5000);
  expect(find('aset_gardu')).toMatchObject({ count: 0, lastUpdatedAt: null, error: 'disk I/O error' });
  expect(sumRowCounts(result.current.stats)).toBe(1);
});

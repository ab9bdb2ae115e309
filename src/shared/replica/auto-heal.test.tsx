import { renderHook } from '@testing-library/react-native';

import type { TestReplica } from '@/platform/replica/index.node';
import { useAuth } from '@/shared/auth/store';
import { MINUTE_MS } from '@/shared/util/durasi';
import { advance } from '@/testing/clock';

import { isRecoveryInProgress, usePSAutoHeal } from './auto-heal';
import { getPowerSync } from './powersync';
import { DorirurConnector } from './powersync-konektor';

const replica = getPowerSync() as TestReplica;
const clear = jest.spyOn(replica, 'disconnectAndClear');
const askServer = jest.spyOn(DorirurConnector.prototype, 'fetchCredentials');

type Pengamatan = Parameters<typeof usePSAutoHeal>[0];
const KOSONG: Pengamatan = {
  tableName: 'aset_gardu',
  isEmpty: true,
  isLoading: false,
  isOnline: true,
  hasSynced: true,
  downloading: false,
};

beforeEach(() => {
  jest.useFakeTimers({ now: Date.now() + 20 * MINUTE_MS });
  useAuth.setState({ sesiServer: true });
  clear.mockClear();
  askServer.mockResolvedValue({ endpoint: '', token: '', expiresAt: new Date() });
});

test('a table that stays empty is downloaded anew, once in ten minutes', async () => {
  const { rerender } = renderHook(usePSAutoHeal, { initialProps: KOSONG });
  await advance(44_000);
  rerender({ ...KOSONG, isLoading: true });
  rerender(KOSONG);
  await advance(44_999);
  expect(clear).not.toHaveBeenCalled();

  let finish = () => {};
  clear.mockReturnValueOnce(new Promise<void>((resolve) => (finish = resolve)));
  await advance(1);
  expect(clear).toHaveBeenCalledTimes(1);
  expect(isRecoveryInProgress()).toBe(true);
  finish();
  await advance(0);
  expect(isRecoveryInProgress()).toBe(false);

  const emptyAgain = () => {
    rerender({ ...KOSONG, isEmpty: false });
    rerender(KOSONG);
    return advance(MINUTE_MS);
  };
  await advance(5 * MINUTE_MS);
  await emptyAgain();
  expect(clear).toHaveBeenCalledTimes(1);
  await advance(4 * MINUTE_MS);
  // A table that can't be read holds nothing for anybody.
  jest.spyOn(replica, 'all').mockRejectedValueOnce(new Error('disk I/O error'));
  await emptyAgain();
  expect(clear).toHaveBeenCalledTimes(2);
});

test.each([
  ['offline', { isOnline: false }],
  ['loading', { isLoading: true }],
  ['not yet synced', { hasSynced: false }],
  ['downloading', { downloading: true }],
])('nothing is thrown away while %s', async (_, keadaan) => {
  renderHook(() => usePSAutoHeal({ ...KOSONG, ...keadaan }));
  await advance(20 * MINUTE_MS);
  expect(clear).not.toHaveBeenCalled();
});

test('nothing is thrown away without the server session that would bring it back', async () => {
  useAuth.setState({ sesiServer: false });
  renderHook(() => usePSAutoHeal(KOSONG));
  await advance(20 * MINUTE_MS);
  expect(clear).not.toHaveBeenCalled();
});

test('nothing is thrown away while the server can’t be reached', async () => {
  askServer.mockRejectedValue(new Error('no route'));
  renderHook(() => usePSAutoHeal(KOSONG));
  await advance(20 * MINUTE_MS);
  expect([askServer.mock.calls.length > 0, clear.mock.calls.length, isRecoveryInProgress()]).toEqual([true, 0, false]);
});

test('a search without a result throws nothing away', async () => {
  replica.put('aset_gardu', [{ id: 'g1' }]);
  renderHook(() => usePSAutoHeal(KOSONG));
  await advance(20 * MINUTE_MS);
  expect(clear).not.toHaveBeenCalled();
});

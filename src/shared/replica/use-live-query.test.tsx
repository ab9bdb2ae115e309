import { act, renderHook, waitFor } from '@testing-library/react-native';

import type { TestReplica } from '@/platform/replica/index.node';
import { testPhone } from '@/platform/test-phone';
import { advance } from '@/testing/clock';

import { getPowerSync, purgePowerSync } from './powersync';
import { DB_KEY_STORAGE } from './powersync-kunci';
import { useLiveQuery } from './use-live-query';

const SEMUA = 'SELECT id, nama FROM master_jenis_pohon ORDER BY nama';
const SATU = 'SELECT id, nama FROM master_jenis_pohon WHERE nama = ?';

const replica = () => getPowerSync() as TestReplica;
const put = (...rows: { id: string; nama: string }[]) =>
  act(async () => {
    replica().put('master_jenis_pohon', rows);
    await Promise.resolve();
  });

/** Also tells how often the screen was drawn. */
function renderQuery(sql: string, params?: string[]) {
  let draws = 0;
  const screen = renderHook(() => {
    draws += 1;
    return useLiveQuery<{ id: string; nama: string }>(sql, params);
  });
  return { ...screen, draws: () => draws };
}

test('a screen follows the replica, and is drawn again only for other rows', async () => {
  await put({ id: '1', nama: 'Kelapa' });
  const { result, draws, unmount } = renderQuery(SEMUA);
  expect(result.current).toEqual({ rows: [], isLoading: true });
  await waitFor(() => expect(result.current).toEqual({ rows: [{ id: '1', nama: 'Kelapa' }], isLoading: false }));

  const [{ rows }, drawn] = [result.current, draws()];
  await put({ id: '1', nama: 'Kelapa' });
  expect(result.current.rows).toBe(rows);
  expect(draws()).toBe(drawn);

  await put({ id: '2', nama: 'Jati' });
  expect(result.current.rows.map(({ nama }) => nama)).toEqual(['Jati', 'Kelapa']);

  await act(purgePowerSync);
  expect(result.current).toEqual({ rows: [], isLoading: false });
  await put({ id: '3', nama: 'Mahoni' });
  expect(result.current.rows).toEqual([{ id: '3', nama: 'Mahoni' }]);
  unmount();
});

test('screens with the same question share the answer, also one after the other until it changes', async () => {
  await put({ id: '1', nama: 'Kelapa' });
  const watch = jest.spyOn(replica(), 'watch');
  const first = renderQuery(SATU, ['Kelapa']);
  await waitFor(() => expect(first.result.current.isLoading).toBe(false));
  const second = renderQuery(SATU, ['Kelapa']);
  const other = renderQuery(SATU, ['Sagu']);
  expect(second.result.current.rows).toBe(first.result.current.rows);
  expect(other.result.current).toEqual({ rows: [], isLoading: true });
  expect(watch).toHaveBeenCalledTimes(2);
  await waitFor(() => expect(other.result.current.isLoading).toBe(false));

  first.unmount();
  await put({ id: '4', nama: 'Kelapa' });
  expect(second.result.current.rows).toHaveLength(2);
  second.unmount();
  const later = renderQuery(SATU, ['Kelapa']);
  expect(later.result.current.rows).toHaveLength(2);
  expect(later.draws()).toBe(1);
  later.unmount();

  await put({ id: '6', nama: 'Kelapa' });
  const last = renderQuery(SATU, ['Kelapa']);
  expect(last.result.current.isLoading).toBe(true);
  await waitFor(() => expect(last.result.current.rows).toHaveLength(3));
});

test('of many questions that were asked before, the oldest answers are forgotten', async () => {
  const search = async (id: number) => {
    const screen = renderQuery(SATU, [`Pohon ${id}`]);
    const { isLoading } = screen.result.current;
    await waitFor(() => expect(screen.result.current.isLoading).toBe(false));
    screen.unmount();
    return isLoading;
  };
  const ids = Array.from({ length: 11 }, (_, index) => index);
  await put(...ids.map((id) => ({ id: `p${id}`, nama: `Pohon ${id}` })));
  for (const id of ids) await search(id);
  expect([await search(10), await search(0)]).toEqual([false, true]);
});

test('a failure ends the loading, keeps what was there, and is tried again', async () => {
  jest.useFakeTimers();
  const all = jest.spyOn(replica(), 'all').mockRejectedValue(new Error('disk I/O error'));
  const { result } = renderQuery(SEMUA);
  await advance(0);
  expect(result.current).toEqual({ rows: [], isLoading: false });

  all.mockRestore();
  await advance(10_000);
  const { rows } = result.current;
  expect(rows.length).toBeGreaterThan(0);

  jest.spyOn(replica(), 'all').mockRejectedValue(new Error('disk I/O error'));
  await put({ id: '5', nama: 'Randu' });
  expect(result.current).toEqual({ rows, isLoading: false });
  jest.useRealTimers();
});

test('a damaged page has the replica made anew once the server can fill it, and a lack of memory doesn’t', async () => {
  await replica().ready();
  let asked = 0;
  const keptAfter = async (reason: string, connected: boolean) => {
    asked += 1;
    replica().setStatus({ connected });
    jest.spyOn(replica(), 'all').mockRejectedValueOnce(new Error(reason));
    const { result } = renderQuery(SATU, [`Rusak ${asked}`]);
    await waitFor(() => expect(result.current.isLoading).toBe(false));
    return testPhone.secrets.has(DB_KEY_STORAGE);
  };
  expect(await keptAfter('out of memory', true)).toBe(true);
  expect(await keptAfter('database disk image is malformed', false)).toBe(true);
  expect(await keptAfter('out of memory', true)).toBe(false);
});

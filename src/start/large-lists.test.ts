import { onlineManager, QueryClient, QueryObserver } from '@tanstack/react-query';

import { dropUnseenLargeLists } from './large-lists';

const client = new QueryClient({ defaultOptions: { queries: { staleTime: Infinity, gcTime: 300_000 } } });

/** Opens a list of so many rows. Returns the function that leaves it again. */
async function open(name: string, rows: number): Promise<() => void> {
  const queryKey = [name, { limit: 10_000 }];
  const queryFn = () => ({ total: rows, laporan: Array<string>(rows).fill('x') });
  const leave = new QueryObserver(client, { queryKey, queryFn }).subscribe(() => {});
  await jest.advanceTimersByTimeAsync(0);
  return leave;
}

const kept = () => client.getQueryCache().getAll().map(({ queryKey }) => queryKey[0]); // oxfmt-ignore

beforeEach(() => {
  jest.useFakeTimers();
  client.clear();
  onlineManager.setOnline(true);
});

test('a heavy list goes when the next one arrives, or soon after nobody looks at it; a small one stays', async () => {
  const stop = dropUnseenLargeLists(client);
  (await open('small', 100))();
  (await open('first', 9000))();
  const leave = await open('second', 9000);
  expect(kept()).toEqual(['small', 'second']);

  leave();
  await jest.advanceTimersByTimeAsync(10_000);
  (await open('second', 9000))();
  await jest.advanceTimersByTimeAsync(19_999);
  expect(kept()).toEqual(['small', 'second']);
  await jest.advanceTimersByTimeAsync(1);
  expect(kept()).toEqual(['small']);
  stop();
});

test('without a network a heavy list stays, since nothing could replace it', async () => {
  const stop = dropUnseenLargeLists(client);
  (await open('first', 9000))();
  onlineManager.setOnline(false);
  await jest.advanceTimersByTimeAsync(60_000);
  expect(kept()).toEqual(['first']);
  stop();
});

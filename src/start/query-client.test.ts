import { QueryObserver } from '@tanstack/react-query';

import { setAppState } from '@/platform/app-state/index.node';
import { until } from '@/testing/until';

import { mayRefetchOnFocus, queryClient } from './query-client';

const NOW = 1_000_000_000;
const query = (key: readonly unknown[], ageMs: number) =>
  ({ queryKey: key, state: { dataUpdatedAt: NOW - ageMs } }) as unknown as Parameters<typeof mayRefetchOnFocus>[0];

test.each([
  ['a small list', query(['gardu', { limit: 999 }], 1), true],
  ['a large list of five minutes', query(['gardu', { limit: 1000 }], 300_000), false],
  ['a large list older than that', query(['gardu', { limit: 1000 }], 300_001), true],
  ['a large list that never arrived', query(['gardu', { limit: 5000 }], NOW), true],
  ['a limit that is no number', query(['gardu', { limit: '5000' }], 1), true],
  ['a key without limits', query(['temuan', null, 'u1'], 1), true],
])('%s is fetched again on a return to the app, or not: %#', (_what, subject, allowed) => {
  expect(mayRefetchOnFocus(subject, NOW)).toBe(allowed);
});

test('what was read before the clock was set back is read again on a return to the app, and for the next screen', async () => {
  const clock = jest.spyOn(Date, 'now').mockReturnValue(NOW);
  const setBack = () => clock.mockReturnValue(Date.now() - 7_200_000);
  const queryFn = jest.fn(() => Promise.resolve('list'));
  const show = () => new QueryObserver(queryClient, { queryKey: ['tasks'], queryFn }).subscribe(() => {});
  const isRead = (times: number) => until(() => queryFn.mock.calls.length === times && queryClient.isFetching() === 0);
  queryClient.mount();
  const leave = [show()];
  await isRead(1);
  setBack();
  setAppState('background');
  setAppState('active');
  await isRead(2);
  setBack();
  leave.push(show());
  await isRead(3);

  leave.forEach((stop) => stop());
  queryClient.unmount();
  queryClient.clear();
  clock.mockRestore();
});

const outdate = () => void queryClient.invalidateQueries({ queryKey: ['temuan'] });
test.each<[string, () => void, Error | null]>([
  ['outdated during its first read', outdate, null],
  ['outdated while it was read again for the first time after a failure', outdate, new Error('Tanpa sinyal')],
  [
    'being read while the phone slept',
    () => {
      setAppState('background');
      jest.spyOn(Date, 'now').mockReturnValue(Date.now() + 600_000);
      setAppState('active');
    },
    null,
  ],
])(
  'a list that was %s is read once more, since somebody may have deleted a row of it',
  async (_name, happen, failure) => {
    const answers: ((rows: string[]) => void)[] = [];
    const queryFn = () => new Promise<string[]>((answer) => answers.push(answer));
    const queryKey = ['temuan', 'list'];
    queryClient.mount();
    if (failure) await queryClient.prefetchQuery({ queryKey, queryFn: () => Promise.reject(failure), retry: false });
    const leave = new QueryObserver(queryClient, { queryKey, queryFn }).subscribe(() => {});
    await until(() => answers.length === 1);
    happen();
    answers[0]!(['deleted meanwhile']);
    await until(() => answers.length === 2);
    answers[1]!([]);
    await until(() => queryClient.isFetching() === 0);
    expect(queryClient.getQueryData(queryKey)).toEqual([]);
    void queryClient.refetchQueries({ queryKey });
    outdate();
    answers[3]!([]);
    await until(() => queryClient.isFetching() === 0);
    expect(answers).toHaveLength(4);

    leave();
    queryClient.unmount();
    queryClient.clear();
    jest.restoreAllMocks();
  },
);

test('a large list that takes minutes is read once, also when its user looks at another app meanwhile', async () => {
  const queryKey = ['temuan', 'list', { limit: 10_000 }];
  let answer = (_rows: string[]) => {};
  const queryFn = jest.fn(() => new Promise<string[]>((resolve) => (answer = resolve)));
  queryClient.mount();
  const leave = new QueryObserver(queryClient, { queryKey, queryFn }).subscribe(() => {});
  setAppState('background');
  jest.spyOn(Date, 'now').mockReturnValue(Date.now() + 120_000);
  setAppState('active');
  answer(['a']);
  await until(() => queryClient.getQueryData(queryKey));
  expect(queryFn).toHaveBeenCalledTimes(1);

  leave();
  queryClient.unmount();
  queryClient.clear();
  jest.restoreAllMocks();
});

test('a list that is outdated stays so when the phone notes something in it', () => {
  queryClient.setQueryData(['temuan', 'list'], ['a', 'b']);
  void queryClient.invalidateQueries({ queryKey: ['temuan'] });
  queryClient.setQueryData(['temuan', 'list'], ['a'], { updatedAt: Date.now() });
  expect(queryClient.getQueryState(['temuan', 'list'])).toMatchObject({ data: ['a'], isInvalidated: true });
  queryClient.clear();
});

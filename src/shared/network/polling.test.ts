import { setAppState } from '@/platform/app-state/index.node';

import { startPolling } from './polling';

let runs: number[];
let stop: () => void;

/** Polls from now on and notes when each run began. */
function poll(answer: () => unknown, maxIntervalMs?: number): void {
  const startedAt = Date.now();
  runs = [];
  const run = () => {
    runs.push(Date.now() - startedAt);
    return answer();
  };
  stop = startPolling(run, 1500, { maxIntervalMs });
}

beforeEach(() => {
  jest.useFakeTimers();
  setAppState('active');
});
afterEach(() => stop());

test.each([
  ['a quiet queue is read less and less often', () => false, 15_000, [0, 1500, 7500, 19_500, 34_500]],
  ['one that changes at the first pace', () => true, 15_000, [0, 1500, 3000, 4500]],
  ['without an answer the pace stays', () => undefined, 15_000, [0, 1500, 3000]],
  ['without a limit the pace stays', () => false, undefined, [0, 1500, 3000]],
  ['a failure changes nothing', () => Promise.reject(new Error('terkunci')), 15_000, [0, 1500, 3000]],
])('%s', async (_name, answer, maxIntervalMs, expected) => {
  poll(answer, maxIntervalMs);
  await jest.advanceTimersByTimeAsync(expected.at(-1)!);
  expect(runs).toEqual(expected);
});

test('a change found by the way brings back the first pace', async () => {
  const answers = [false, false, true, false];
  poll(() => answers.shift(), 15_000);
  await jest.advanceTimersByTimeAsync(10_000);
  expect(runs).toEqual([0, 1500, 7500, 9000]);
});

test('a run that takes longer than the interval is never joined by a second one', async () => {
  let running = 0;
  let most = 0;
  poll(async () => {
    most = Math.max(most, ++running);
    await new Promise((done) => setTimeout(done, 5000));
    running--;
  });
  await jest.advanceTimersByTimeAsync(4000);
  setAppState('background');
  setAppState('active');
  await jest.advanceTimersByTimeAsync(30_000);
  expect(most).toBe(1);
  expect(runs.length).toBeGreaterThan(3);
});

test('in the background nothing runs; the return counts as a fresh start', async () => {
  setAppState('background');
  poll(() => false, 15_000);
  await jest.advanceTimersByTimeAsync(60_000);
  expect(runs).toEqual([]);

  setAppState('active');
  await jest.advanceTimersByTimeAsync(10_000);
  expect(runs).toEqual([60_000, 61_500, 67_500]);

  setAppState('inactive');
  setAppState('background');
  await jest.advanceTimersByTimeAsync(60_000);
  setAppState('active');
  await jest.advanceTimersByTimeAsync(1500);
  expect(runs.slice(3)).toEqual([130_000, 131_500]);

  stop();
  await jest.advanceTimersByTimeAsync(60_000);
  expect(runs).toHaveLength(5);
});

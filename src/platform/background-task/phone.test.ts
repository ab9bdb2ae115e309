import { Platform } from 'react-native';

import type * as Phone from './index';

type State = 'enqueued' | 'running' | 'succeeded';

/**
 * Android's list of runs, and what the library does with it. Finished runs stay in the list for a day, and it has no order: here the
 * oldest come first.
 */
const mockScheduler = {
  runs: [] as State[],
  task: null as (() => Promise<unknown>) | null,
  options: null as unknown,
  /** The app hears nothing more. */
  isSwipedAway: false,
};

function mockRegister(options: unknown): void {
  mockScheduler.options = options;
  if (mockScheduler.runs[0] === 'enqueued' || mockScheduler.runs[0] === 'running') return;
  mockScheduler.runs = ['enqueued'];
}

jest.mock('expo-task-manager', () => ({
  defineTask: (_name: string, task: () => Promise<unknown>) => (mockScheduler.task = task),
  isTaskRegisteredAsync: () => Promise.resolve(mockScheduler.options !== null),
}));
const mockNative = {
  registerTaskAsync: (_name: string, options: unknown) => Promise.resolve(mockRegister(options)),
  unregisterTaskAsync() {
    mockScheduler.options = null;
    if (mockScheduler.runs[0] !== 'succeeded') mockScheduler.runs = ['succeeded'];
    return mockScheduler.isSwipedAway ? new Promise(() => {}) : Promise.resolve();
  },
};
jest.mock('expo', () => ({ requireNativeModule: () => mockNative }));
jest.mock('expo-background-task', () => ({ BackgroundTaskResult: { Success: 1, Failed: 2 }, ...mockNative }));

/** Android starts the app for a run. The library registers the task once more, and enqueues the next run after this one. */
async function runInNewProcess(): Promise<boolean> {
  mockScheduler.runs = mockScheduler.runs.map((state) => (state === 'enqueued' ? 'running' : state));
  mockRegister(mockScheduler.options);
  const wentOn = mockScheduler.runs.includes('running');
  await mockScheduler.task!();
  if (mockScheduler.runs.includes('running'))
    mockScheduler.runs = [...mockScheduler.runs.map(() => 'succeeded' as const), 'enqueued'];
  return wentOn;
}

test('a run that starts the app isn’t ended by the start itself, whatever ran before', async () => {
  const tasks = jest.requireActual<typeof Phone>('./index.ts').loadBackgroundTasks()!;
  let signedOut = false;
  const interval = { minimumMinutes: 15 };
  async function run() {
    if (signedOut) await tasks.unregister('kirim');
    return 'success' as const;
  }
  tasks.define('kirim', run, interval);
  await tasks.register('kirim', interval);
  expect([await runInNewProcess(), await runInNewProcess(), await runInNewProcess()]).toEqual([true, true, true]);
  expect(mockScheduler).toMatchObject({ runs: ['enqueued'], options: { minimumInterval: 15 } });

  // One that came due while the app was in front did nothing, and is finished too.
  mockScheduler.runs.unshift('succeeded');
  await tasks.bringForward('kirim');
  expect(mockScheduler).toMatchObject({ runs: ['enqueued'], options: { minimumInterval: 1 } });
  expect(await runInNewProcess()).toBe(true);
  expect(mockScheduler).toMatchObject({ runs: ['enqueued'], options: { minimumInterval: 15 } });

  signedOut = true;
  await runInNewProcess();
  expect(mockScheduler.options).toBeNull();
});

test('whoever leaves the app and swipes it away at once still has a run before him', async () => {
  const tasks = jest.requireActual<typeof Phone>('./index.ts').loadBackgroundTasks()!;
  await tasks.register('kirim', { minimumMinutes: 15 });
  mockScheduler.isSwipedAway = true;
  void tasks.bringForward('kirim');
  await new Promise(setImmediate);
  expect(mockScheduler).toMatchObject({ runs: ['enqueued'], options: { minimumInterval: 1 } });
  mockScheduler.isSwipedAway = false;
});

test('on Android 7, where a task that is registered runs at once, a run isn’t followed by the next without a pause', async () => {
  jest.spyOn(Platform, 'Version', 'get').mockReturnValue(25);
  const tasks = jest.requireActual<typeof Phone>('./index.ts').loadBackgroundTasks()!;
  const interval = { minimumMinutes: 15 };
  tasks.define('kirim', () => Promise.resolve('success'), interval);
  await tasks.register('kirim', interval);
  const { runs } = mockScheduler;
  await mockScheduler.task!();
  expect(mockScheduler.runs).toBe(runs);
});

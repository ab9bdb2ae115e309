/* oxlint-disable typescript/no-require-imports --
   These libraries throw while they load if their native part is missing. An `import` would take the whole app down. */
import { requireNativeModule } from 'expo';
import type * as Scheduler from 'expo-background-task';
import type * as Registry from 'expo-task-manager';
import { Platform } from 'react-native';

import type { LoadBackgroundTasks } from './types';

export const loadBackgroundTasks: LoadBackgroundTasks = () => {
  const scheduler = require('expo-background-task') as typeof Scheduler;
  const registry = require('expo-task-manager') as typeof Registry;
  const { BackgroundTaskResult, BackgroundTaskStatus } = scheduler;
  const native =
    requireNativeModule<Pick<typeof Scheduler, 'registerTaskAsync' | 'unregisterTaskAsync'>>('ExpoBackgroundTask');

  /**
   * Registers the task anew, after which Android's scheduler has forgotten its finished runs. When a run starts the app, the
   * library may take one of those for the newest, and it then puts a new run in the place of the one that has just begun.
   *
   * Android 7 keeps no such list. It starts a task as soon as that is registered, and would never stop running it.
   */
  async function renew(name: string, minimumInterval: number): Promise<void> {
    if (Number(Platform.Version) < 26 || !(await registry.isTaskRegisteredAsync(name))) return;
    // Who leaves the app may swipe it away at once, and without a registered task nothing would be sent until it is opened again. So
    // both calls go out together. The library's own functions would ask the phone other things in between.
    await Promise.all([native.unregisterTaskAsync(name), native.registerTaskAsync(name, { minimumInterval })]);
  }

  return {
    define: (name, run, { minimumMinutes }) =>
      registry.defineTask(name, async () => {
        const outcome = await run();
        await renew(name, minimumMinutes);
        return outcome === 'success' ? BackgroundTaskResult.Success : BackgroundTaskResult.Failed;
      }),
    isRestricted: async () => (await scheduler.getStatusAsync()) === BackgroundTaskStatus.Restricted,
    isRegistered: (name) => registry.isTaskRegisteredAsync(name),
    register: (name, { minimumMinutes }) => scheduler.registerTaskAsync(name, { minimumInterval: minimumMinutes }),
    bringForward: (name) => renew(name, 1),
    unregister: (name) => scheduler.unregisterTaskAsync(name),
  };
};

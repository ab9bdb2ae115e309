/* oxlint-disable typescript/no-require-imports --
   These libraries throw while they load if their native part is missing. An `import` would take the whole app down. */
import type * as Scheduler from 'expo-background-task';
import type * as Registry from 'expo-task-manager';
import { Platform } from 'react-native';

import type { LoadBackgroundTasks } from './types';

export const loadBackgroundTasks: LoadBackgroundTasks = () => {
  const scheduler = require('expo-background-task') as typeof Scheduler;
  const registry = require('expo-task-manager') as typeof Registry;
  const { BackgroundTaskResult, BackgroundTaskStatus } = scheduler;

  /**
   * Registers the task anew, after which Android's scheduler has forgotten its finished runs. When a run starts the app, the
   * library may take one of those for the newest, and it then puts a new run in the place of the one that has just begun.
   *
   * Android 7 keeps no such list. It starts a task as soon as that is registered, and would never stop running it.
   */
  async function renew(name: string): Promise<void> {
    if (Number(Platform.Version) < 26) return;
    const options = await registry.getTaskOptionsAsync<Scheduler.BackgroundTaskOptions | null>(name);
    if (!options) return;
    await scheduler.unregisterTaskAsync(name);
    await scheduler.registerTaskAsync(name, options);
  }

  return {
    define: (name, run) =>
      registry.defineTask(name, async () => {
        const outcome = await run();
        await renew(name);
        return outcome === 'success' ? BackgroundTaskResult.Success : BackgroundTaskResult.Failed;
      }),
    isRestricted: async () => (await scheduler.getStatusAsync()) === BackgroundTaskStatus.Restricted,
    isRegistered: (name) => registry.isTaskRegisteredAsync(name),
    register: (name, { minimumMinutes }) => scheduler.registerTaskAsync(name, { minimumInterval: minimumMinutes }),
    unregister: (name) => scheduler.unregisterTaskAsync(name),
  };
};

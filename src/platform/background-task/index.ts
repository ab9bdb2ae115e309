/* oxlint-disable typescript/no-require-imports --
   These libraries throw while they load if their native part is missing. An `import` would take the whole app down. */
import type * as Scheduler from 'expo-background-task';
import type * as Registry from 'expo-task-manager';

import type { LoadBackgroundTasks } from './types';

export const loadBackgroundTasks: LoadBackgroundTasks = () => {
  const scheduler = require('expo-background-task') as typeof Scheduler;
  const registry = require('expo-task-manager') as typeof Registry;
  const { BackgroundTaskResult, BackgroundTaskStatus } = scheduler;

  return {
    define: (name, run) =>
      registry.defineTask(name, async () =>
        (await run()) === 'success' ? BackgroundTaskResult.Success : BackgroundTaskResult.Failed,
      ),
    isRestricted: async () => (await scheduler.getStatusAsync()) === BackgroundTaskStatus.Restricted,
    isRegistered: (name) => registry.isTaskRegisteredAsync(name),
    register: (name, { minimumMinutes }) => scheduler.registerTaskAsync(name, { minimumInterval: minimumMinutes }),
    unregister: (name) => scheduler.unregisterTaskAsync(name),
  };
};

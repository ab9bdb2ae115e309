import type { BackgroundTasks, LoadBackgroundTasks } from './types';

/** The state of the phone's scheduler. Tests change it with `jest.replaceProperty`. */
export const scheduler = { isInstalled: true, isRestricted: false };

/** The minimum interval in minutes, by task name. */
export const registered = new Map<string, number>();

const tasks = new Map<string, Parameters<BackgroundTasks['define']>[1]>();

export const loadBackgroundTasks: LoadBackgroundTasks = () => {
  if (!scheduler.isInstalled) throw new Error("Cannot find native module 'ExpoBackgroundTask'");
  return {
    define: (name, run) => void tasks.set(name, run),
    isRestricted: () => Promise.resolve(scheduler.isRestricted),
    isRegistered: (name) => Promise.resolve(registered.has(name)),
    register: (name, { minimumMinutes }) => Promise.resolve(void registered.set(name, minimumMinutes)),
    bringForward: (name) => Promise.resolve(void (registered.has(name) && registered.set(name, 1))),
    unregister: (name) => Promise.resolve(void registered.delete(name)),
  };
};

/** Starts a run, as the phone does. */
export const runTask = (name: string) => tasks.get(name)?.();

import { setTimeout as sleep } from 'node:timers/promises';

import { PATIENCE_MS } from '../../support/time-limit';
import { TASK_EVENT } from '../native/expo';
import type { Device } from '../native/fake';
import { installNative } from '../native/install';
import { networkState } from '../native/network';
import { Views } from '../native/views';
import { bundle, moduleFiles } from './bundle';
import { Engine, type Callback } from './engine';
import { screenOf, type Until } from './screen';
import { installTimers } from './timers';

const LEVELS = ['debug', 'info', 'warn', 'error'];
const TASK_SUCCEEDED = 1;
/** The app catches most failures and only warns of them. These say that something is missing on Android. */
const MISSING = /is not defined|is not a function|is not a constructor/;

export interface Transcript {
  /** What the app wrote to its console. */
  log: string[];
  /** Each of these fails the journey. */
  problems: string[];
}

export type App = ReturnType<typeof startApp>;

/** Starts a process of the app, without screens, as Android does for a background task. `open` shows them. */
export function startApp(device: Device, { log, problems }: Transcript) {
  const engine = new Engine((problem) => void (problems.includes(problem) || problems.push(problem)));
  const callable = new Map<string, () => Record<string, Callback>>();
  let state: 'active' | 'background' = 'background';
  let task: { result?: unknown } | null = null;
  let window = 11;

  const releaseTimers = installTimers(engine, () => state === 'background' && task === null);
  const views = new Views(engine);
  const emit = (event: string, payload: unknown) =>
    engine.callLater((...args) => callable.get('RCTDeviceEventEmitter')!().emit!(...args), event, payload);
  const expoModules = installNative({
    engine,
    device,
    emit,
    appState: () => state,
    onTaskFinished: (result) => void (task = { result }),
  });
  Object.assign(engine.global, {
    RN$registerCallableModule: callable.set.bind(callable),
    nativeLoggingHook(line: string, level: number) {
      log.push(`${LEVELS[level]}: ${line}`);
      // A failed request is no fault of the app: journeys take the signal away.
      const isError = LEVELS[level] === 'error' && !line.includes('HttpError');
      if (isError || MISSING.test(line)) engine.report(line);
    },
  });
  engine.run(bundle);

  const until: Until = async (what, find) => {
    const deadline = performance.now() + PATIENCE_MS;
    do {
      await sleep(20);
      if (problems.length > 0) throw new Error(problems.join('\n\n'));
      const found = find();
      if (found) return found;
    } while (performance.now() < deadline);
    throw new Error(`Waited in vain for ${what}. The screen shows: ${screen.texts().join(' | ')}`);
  };
  const screen = screenOf(views, until);

  function setState(next: typeof state): void {
    state = next;
    emit('appStateDidChange', { app_state: next });
    releaseTimers();
  }

  function openWindow(): void {
    const registry = engine.global.RN$AppRegistry as { runApplication: Callback };
    engine.callLater(registry.runApplication, 'main', { rootTag: window, initialProps: {}, fabric: true });
  }

  /** The exports of one of the bundle's files, for what a journey can't reach through a screen. */
  function load<Exports>(file: string): Exports {
    if (!moduleFiles.includes(file)) throw new Error(`The bundle holds no ${file}.`);
    return (engine.global.__r as (id: number) => Exports)(moduleFiles.indexOf(file));
  }

  return {
    ...screen,
    until,
    load,
    kill: () => engine.kill(),
    screenOff: () => setState('background'),
    /** Presses the phone's own back button. */
    back: () => emit('hardwareBackPress', {}),

    open(): void {
      setState('active');
      openWindow();
    },

    /** Android makes the window anew, as after a change of its font size. The old one goes only when the new one is there. */
    async renewWindow(): Promise<void> {
      setState('background');
      const old = window;
      window += 10;
      openWindow();
      await sleep(300);
      engine.callLater(engine.global.RN$stopSurface as Callback, old);
      setState('active');
    },

    setSignal(hasSignal: boolean): void {
      device.hasSignal = hasSignal;
      emit('netInfo.networkStatusDidChange', networkState(device));
    },

    /** Runs what the app has registered. Timers go on meanwhile. Answers whether it reported success. */
    async runBackgroundTask(): Promise<boolean> {
      const [taskName] = device.backgroundTasks;
      task = {};
      releaseTimers();
      const { emit } = expoModules.ExpoTaskManager as { emit: Callback };
      engine.callLater(emit, TASK_EVENT, { data: null, error: null, executionInfo: { eventId: '1', taskName } });
      const result = await until('the end of the background task', () => task?.result);
      task = null;
      return result === TASK_SUCCEEDED;
    },
  };
}

import type { Callback, Engine } from '../support/engine';

export interface Notice {
  title: string;
  body: string;
}

/** What a phone keeps while the app is closed, and what it has shown. */
export interface Device {
  /** The app's own folder. */
  home: string;
  serverUrl: string;
  hasSignal: boolean;
  /** Each under the names of its key and of itself. */
  secrets: Map<string, string>;
  /** The keys that Android refuses. */
  lostKeys: Set<string>;
  backgroundTasks: Set<string>;
  notices: Notice[];
  /** The notices that are to be shown later, by their ids. */
  scheduled: Map<string, Notice & { at: number; data?: object }>;
  /** The id of a scheduled notice that somebody has tapped, until the app has heard of it. */
  tapped: string | null;
  /** The link with which another app starts this one. */
  link: string | null;
  /** How often a press of the back button was left to Android, which then closes the app's window. */
  timesLeft: number;
  /** What follows the position at the moment. */
  positionWatches: Set<number>;
}

/** What the fakes of one process of the app stand on. */
export interface Native {
  engine: Engine;
  device: Device;
  appState: () => 'active' | 'background';
  /** Sends an event of React Native's own kind. */
  emit: (event: string, payload: unknown) => void;
  onTaskFinished: (result: unknown) => void;
}

/** Native modules by the name that the app asks for. Each holds the members that the app uses. */
export type Fakes = Record<string, object>;

export const nothing = (): void => {};
export const done = (): Promise<void> => Promise.resolve();
export const answers =
  <Value>(value: Value) =>
  (): Promise<Value> =>
    Promise.resolve(value);
export const constants = (values: object = {}) => ({ getConstants: () => values });

/** Functions that do nothing, by their names with blanks between them. */
export const ignoring = (names: string) => Object.fromEntries(names.split(/\s+/).map((name) => [name, nothing]));
export const listeners = ignoring('addListener removeListeners');

/** A function that the phone runs on another thread, so that its result and its failure come as a promise. */
export const inBackground =
  <Args extends unknown[], Result>(work: (...args: Args) => Result) =>
  (...args: Args): Promise<Result> =>
    new Promise((resolve) => resolve(work(...args)));

/** Stands for a camera or a graphics engine: it accepts every call, and as a promise it never settles. */
export const inert: Callback = new Proxy(function () {}, {
  get: (_, name) => (name === Symbol.toPrimitive ? () => 0 : inert),
  set: () => true,
  has: () => true,
  apply: () => inert,
  construct: () => inert,
});

/** Makes a module of a fake. Calling a function that the fake lacks fails the journey, even if the app catches it. */
export function nativeModule(engine: Engine, name: string, fake: object): object {
  return new Proxy(engine.adopt(fake), {
    get(members, member) {
      const isFunctionName = typeof member === 'string' && /^[a-z]/.test(member) && member !== 'then';
      if (member in members || !isFunctionName) return Reflect.get(members, member) as unknown;
      return () => engine.report(`${name}.${member} has no fake in e2e/android/native.`);
    },
  });
}

/** The table in which the app looks its modules up. Asking for one that is neither faked nor `absent` fails the journey. */
export function moduleTable(engine: Engine, fakes: Fakes, absent: readonly string[]): Record<string, object> {
  const modules = Object.entries(fakes).map(([name, fake]) => [name, nativeModule(engine, name, fake)]);
  return new Proxy(Object.fromEntries(modules) as Record<string, object>, {
    get(table, name) {
      if (typeof name === 'string' && !(name in table) && !absent.includes(name)) {
        engine.report(`The native module ${name} is unknown. If the build has it, add its fake in e2e/android/native.`);
      }
      return Reflect.get(table, name) as unknown;
    },
  });
}

import { randomUUID } from 'node:crypto';

import type { Callback } from '../support/engine';
import { moduleTable, type Fakes, type Native } from './fake';

class EventEmitter {
  readonly #listeners = new Map<string, Set<Callback>>();

  addListener(event: string, listener: Callback) {
    this.#listeners.set(event, new Set(this.#listeners.get(event)).add(listener));
    return { remove: () => this.removeListener(event, listener) };
  }
  removeListener(event: string, listener: Callback): void {
    this.#listeners.get(event)?.delete(listener);
  }
  removeAllListeners(event: string): void {
    this.#listeners.delete(event);
  }
  emit(event: string, ...args: unknown[]): void {
    this.#listeners.get(event)?.forEach((listener) => listener(...args));
  }
}

/** The base of the native objects that an Expo module hands to the app. */
export class SharedObject extends EventEmitter {
  release(): void {}
}

/** Every Expo module is also an emitter of its own events. */
function withEvents(name: string, fake: object): object {
  const events = new EventEmitter();
  return {
    __expo_module_name__: name,
    addListener: events.addListener.bind(events),
    removeListener: events.removeListener.bind(events),
    removeAllListeners: events.removeAllListeners.bind(events),
    emit: events.emit.bind(events),
    ...fake,
  };
}

/** The global `expo`, through which Expo's libraries reach their native parts. */
export function expoGlobal({ engine }: Native, fakes: Fakes, absent: readonly string[]) {
  const modules = Object.entries(fakes).map(([name, fake]) => [name, withEvents(name, fake)]);
  return {
    EventEmitter,
    NativeModule: EventEmitter,
    SharedObject,
    SharedRef: SharedObject,
    modules: moduleTable(engine, Object.fromEntries(modules) as Fakes, absent),
    uuidv4: () => randomUUID(),
    getViewConfig: () => ({ validAttributes: {}, directEventTypes: {} }),
  };
}

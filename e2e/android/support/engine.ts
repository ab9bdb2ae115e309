import { types } from 'node:util';
import { createContext, runInContext, type Script } from 'node:vm';

export type Callback = (...args: unknown[]) => unknown;

/** Takes away what Node has and Hermes lacks. A new context has the language's own globals only. */
const LIKE_HERMES = `
  for (const name of ['console', 'Atomics', 'FinalizationRegistry', 'SharedArrayBuffer', 'WebAssembly']) delete globalThis[name];
  for (const name of ['DisplayNames', 'ListFormat', 'Locale', 'PluralRules', 'RelativeTimeFormat', 'Segmenter']) delete Intl[name];
  for (const [owner, names] of [
    [globalThis, ['Iterator']],
    [Object, ['groupBy']],
    [Map, ['groupBy']],
    [Array, ['fromAsync']],
    [Array.prototype, ['toSorted']],
    [Object.getPrototypeOf(Int8Array.prototype), ['toSorted', 'toReversed', 'with']],
  ]) for (const name of names) delete owner[name];
  globalThis;
`;

function isPlain(value: object): boolean {
  const prototype = Object.getPrototypeOf(value) as object | null;
  return prototype === null || Object.getPrototypeOf(prototype) === null;
}

const isClass = (value: object) => Object.getOwnPropertyDescriptor(value, 'prototype')?.writable === false;

/** The JavaScript engine of one process of the app. Nothing of it runs any more once it is killed. */
export class Engine {
  readonly #context = createContext({});
  readonly global = runInContext(LIKE_HERMES, this.#context) as typeof globalThis & Record<string, unknown>;
  readonly #atExit: (() => void)[] = [];
  #alive = true;

  /** `report` hears of whatever would crash the app, or shows that a fake is missing. */
  constructor(readonly report: (problem: string) => void) {}

  get isAlive(): boolean {
    return this.#alive;
  }

  run(script: Script): void {
    this.call(() => void script.runInContext(this.#context));
  }

  /** Calls into the app, as the native side does. */
  call(callback: Callback, ...args: unknown[]): void {
    if (!this.#alive) return;
    try {
      callback(...args.map((value) => this.adopt(value)));
    } catch (failure) {
      this.report(`Uncaught: ${(failure as Error).stack}`);
    }
  }

  /** Calls into the app in a later turn, as work on another thread does. */
  callLater(callback: Callback, ...args: unknown[]): void {
    setImmediate(() => this.call(callback, ...args));
  }

  /**
   * Rebuilds a value from the app's own `Object`, `Array`, `Promise` and so on. With ours, `instanceof` fails in the app,
   * and Worklets says "Cannot copy value of type Object". Classes and their instances pass as they are.
   */
  adopt<Value>(value: Value): Value {
    return this.#rebuild(value) as Value;
  }

  #rebuild(value: unknown): unknown {
    const app = this.global;
    if (Object(value) !== value || types.isProxy(value) || value instanceof app.Object) return value;
    if (typeof value === 'function') return isClass(value) ? value : this.#wrap(value as Callback);
    if (Array.isArray(value)) return app.Array.from(value, (item) => this.#rebuild(item));
    if (types.isUint8Array(value)) return new app.Uint8Array(value);
    if (types.isNativeError(value)) return new app.Error(value.message);
    if (types.isPromise(value)) {
      return new app.Promise((resolve, reject) => {
        value.then(
          (result) => this.callLater(resolve, result),
          (failure) => this.callLater(reject, failure),
        );
      });
    }
    if (!isPlain(value as object)) return value;
    return app.Object.fromEntries(Object.entries(value as object).map(([key, item]) => [key, this.#rebuild(item)]));
  }

  #wrap(native: Callback): Callback {
    return (...args) => {
      try {
        return this.adopt(native(...args));
      } catch (failure) {
        throw this.adopt(failure as Error);
      }
    };
  }

  /** Promises that were settled before the kill still run on, so something may be opened after it. */
  atExit(release: () => void): void {
    if (this.#alive) this.#atExit.push(release);
    else release();
  }

  kill(): void {
    this.#alive = false;
    this.#atExit.splice(0).forEach((release) => release());
  }
}

import type { Callback, Engine } from './engine';

const FRAME_MS = 16;

/**
 * Gives the app its timers. As on Android, one that is due while `isHeld` waits. Returns the function that lets the waiting
 * ones run.
 */
export function installTimers(engine: Engine, isHeld: () => boolean): () => void {
  const running = new Map<number, number>();
  const due = new Map<number, () => void>();
  let lastId = 0;

  function clear(id: number): void {
    clearInterval(running.get(id));
    running.delete(id);
    due.delete(id);
  }

  function start(callback: Callback, ms: number, { repeats = false, args = [] as unknown[] } = {}): number {
    const id = ++lastId;
    function fire(): void {
      if (isHeld()) return void due.set(id, fire);
      due.delete(id);
      if (!repeats) clear(id);
      engine.call(() => callback(...args));
    }
    // The patient timers recognise a request's limit by its text.
    fire.toString = () => String(callback);
    const begin = repeats ? setInterval : setTimeout;
    if (engine.isAlive) running.set(id, Number(begin(fire, Math.min(ms, 2 ** 31 - 1))));
    return id;
  }

  Object.assign(engine.global, {
    setTimeout: (callback: Callback, ms = 0, ...args: unknown[]) => start(callback, ms, { args }),
    setInterval: (callback: Callback, ms = 0, ...args: unknown[]) => start(callback, ms, { repeats: true, args }),
    requestAnimationFrame: (callback: Callback) => start(() => callback(performance.now()), FRAME_MS),
    clearTimeout: clear,
    clearInterval: clear,
    cancelAnimationFrame: clear,
  });
  engine.atExit(() => running.forEach((timer) => clearInterval(timer)));
  return () => [...due.keys()].forEach((id) => due.get(id)?.());
}

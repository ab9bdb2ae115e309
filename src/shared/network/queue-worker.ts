import { appState } from '@/platform/app-state';
import type { AppStateName } from '@/platform/app-state/types';

interface Work {
  /** How often it looks for something to deliver while the app is in front, and while it isn't. */
  foregroundMs: number;
  backgroundMs: number;
  /** False leaves out a turn that only the clock has brought. */
  isWorthATurn?: () => boolean;
  onKick?: () => void;
  /** Delivers all that is due, for as long as `goesOn` says yes: the worker may be stopped meanwhile. Never fails. */
  deliver: (goesOn: () => boolean) => Promise<void>;
}

/** Delivers a queue, one turn at a time. */
export interface QueueWorker {
  /** Begins at once. Returns the function that ends it. Not to be called again before that. */
  start: () => () => void;
  /** Delivers now what is due. Does nothing while the worker is stopped. */
  kick: () => void;
  /** Delivers all that is due for the background task, also while the worker is stopped. Never fails. */
  tickSekali: () => Promise<void>;
  isTicking: () => boolean;
}

const inBackground = (state: AppStateName) => state === 'background' || state === 'inactive';

export function createQueueWorker(work: Work): QueueWorker {
  let isStarted = false;
  let running: Promise<void> | null = null;
  /** Somebody asked for a turn while one was running. In the background no timer would bring the next one. */
  let again = false;

  /** A caller during a turn gets that turn's promise. */
  function turn({ once = false } = {}): Promise<void> {
    const deliver = () => {
      again = false;
      return work.deliver(() => isStarted || once);
    };
    running ??= deliver().finally(() => {
      running = null;
      if (again) kick();
    });
    return running;
  }

  function kick(): void {
    if (!isStarted) return;
    work.onKick?.();
    if (running) again = true;
    else void turn();
  }

  function start(): () => void {
    isStarted = true;
    const onTick = () => {
      if (work.isWorthATurn?.() ?? true) void turn();
    };
    let previous = appState.current();
    const startTimer = () => setInterval(onTick, inBackground(previous) ? work.backgroundMs : work.foregroundMs);
    let timer = startTimer();
    const unsubscribe = appState.subscribe((state) => {
      const moved = inBackground(state) !== inBackground(previous);
      const returned = state === 'active' && previous !== 'active';
      previous = state;
      if (moved) {
        clearInterval(timer);
        timer = startTimer();
      }
      if (returned) kick();
    });
    kick();
    return () => {
      isStarted = false;
      unsubscribe();
      clearInterval(timer);
    };
  }

  /** Also waits for the turn that was asked for during another one: after the task the phone may have no network. */
  async function tickSekali(): Promise<void> {
    await turn({ once: true });
    await running;
  }

  return { start, kick, tickSekali, isTicking: () => running !== null };
}
